/*
 * Renders a section of a repair inside a TimelineAccordion: buttons for reports at the top, then a
 * line for each fact that has a value, then the children. A value is a plain text or an address;
 * FactLine tells them apart by type and turns an address into up to three lines. A click on a
 * report only calls the caller's onShare, as nothing is sent from here.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { NamedFact, TimelineAddress, TimelineReportOption } from '#contracts/history'
import { CustomButton } from '../../widgets/buttons/custom-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { ResultLine, ResultLines } from '../parts/category-list.tsx'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

/** One thing that is known of a repair. What isn't known is left out. */
export interface Fact {
  /**
   * Its caption is also the React key of the line, so captions within one section have to differ.
   */
  fact: NamedFact
  /** A text, or an address. */
  value: string | TimelineAddress | null | undefined
  mark?: IconDescriptor | undefined
}

interface FactsSectionProps extends Pick<TimelineSectionProps, 'minimalView' | 'defaultExpanded'> {
  title: string
  description: string
  facts: Fact[]
  /** Reports that the customer can have sent. */
  reports?: TimelineReportOption[] | undefined
  onShare?(option: TimelineReportOption): void
  className?: string
  children?: ReactNode
}

/** A section of a repair: what is known, line by line. */
export function FactsSection(props: FactsSectionProps) {
  const { title, description, facts, reports = [], onShare, children } = props
  const { classes } = useStyles()
  // defaultExpanded only sets how the section starts; after that the accordion keeps its own
  // state.
  return (
    <TimelineAccordion
      title={title}
      description={description}
      minimalView={props.minimalView}
      additionalClassName={props.className}
      panelProps={{ defaultExpanded: props.defaultExpanded ?? false }}
    >
      {reports.length > 0 && (
        <div className={classes.options}>
          {reports.map(option => (
            <CustomButton
              key={option.id}
              disabled={option.disableReportOption ?? false}
              onClick={() => onShare?.(option)}
            >
              <Markup html={option.caption} />
            </CustomButton>
          ))}
        </div>
      )}
      <ResultLines>
        {facts.map(each => (
          <FactLine key={each.fact.caption} {...each} />
        ))}
        {children}
      </ResultLines>
    </TimelineAccordion>
  )
}

function FactLine({ fact: { caption, icon }, value, mark }: Fact) {
  const { classes } = useStyles()
  // A missing value takes the address path and yields three empty lines, an empty text yields one.
  // Either way the check below drops the whole fact, caption included.
  const lines = typeof value === 'string' ? [value] : addressLines(value)
  if (!lines.some(Boolean)) return null
  // Missing values are gone by now, so what isn't a text is an address with at least one filled
  // line.
  const isAddress = typeof value !== 'string'
  return (
    <ResultLine result={mark && <Icon icon={mark} classesIcon={classes.mark} />}>
      <span className={classes.fact}>
        <span className={classes.icon}>
          <Icon icon={icon} materialProps={{ fontSize: 'inherit' }} />
        </span>
        <span className={classes.bold}>
          <Markup html={caption} />
          {isAddress ? ':' : ': '}
          {isAddress ? (
            lines.filter(Boolean).map(line => (
              <span key={line} className={classes.line}>
                <bdi>{line}</bdi>
              </span>
            ))
          ) : (
            <bdi>{value}</bdi>
          )}
        </span>
      </span>
    </ResultLine>
  )
}

/**
 * Gives three lines, with absent parts skipped. The street parts 'Mill Lane 4' and 'Flat 2', the
 * city 'Leeds' without a state and the postal code 'LS1' without a country give 'Mill Lane 4, Flat
 * 2', 'Leeds' and 'LS1'. Without an address all three are empty.
 */
function addressLines(address: TimelineAddress | null | undefined): string[] {
  const { street, city, stateOrProvinceCode, postalCode, country } = address ?? {}
  return [street ?? [], [city, stateOrProvinceCode], [postalCode, country]].map(parts =>
    parts.filter(Boolean).join(', '),
  )
}

/**
 * An icon holder with nothing in it is hidden, so that it leaves no gap before the text.
 */
const useStyles = makeStyles({ name: 'FactsSection' })(({ palette, spacing, typography }) => ({
  options: { display: 'flex', flexWrap: 'wrap', justifyContent: 'flex-end' },
  fact: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  icon: { display: 'flex', flex: 'none', color: palette.primary.main, fontSize: 28, '&:empty': { display: 'none' } },
  bold: { fontWeight: typography.fontWeightBold },
  line: { display: 'block', fontWeight: typography.fontWeightRegular },
  mark: { color: palette.primary.main },
}))
