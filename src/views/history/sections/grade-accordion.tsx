import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { ResultLine, ResultLines } from '../parts/category-list.tsx'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

/** How good the phone was found to be. */
export function GradeAccordion({
  timelineViewables,
  icons,
  minimalView,
  defaultExpanded = false,
}: Pick<TimelineSectionProps, 'timelineViewables' | 'icons' | 'minimalView' | 'defaultExpanded'>) {
  const grade = timelineViewables?.grade
  if (!grade) return null
  const [resolution, level, authorization] = grade.gradeResolutions ?? []
  const lines = [
    [icons.gradeResolutionIcon, grade.gradeResolutionCaption, resolution],
    [icons.gradeIcon, grade.gradeCaption, level],
    [icons.authorizationIcon, grade.authorizationNumberCaption, authorization],
  ] as const
  return (
    <TimelineAccordion title={grade.sectionTitle} islast minimalView={minimalView} panelProps={{ defaultExpanded }}>
      <ResultLines>
        {lines.map(([icon, caption, value]) => (
          <ResultLine key={caption} result={<Value>{value}</Value>}>
            <WithIcon icon={icon} html={caption} />
          </ResultLine>
        ))}
      </ResultLines>
      <WithIcon icon={icons.gradeNoteIcon} html={grade.gradeNote} />
    </TimelineAccordion>
  )
}

function Value({ children }: { children: string | undefined }) {
  const { classes } = useStyles()
  return <span className={classes.value}>{children}</span>
}

function WithIcon({ icon, html }: { icon: IconDescriptor | undefined; html: string | undefined }) {
  const { classes } = useStyles()
  return (
    <span className={classes.caption}>
      <Icon icon={icon} materialProps={{ fontSize: 'small' }} />
      <Markup html={html} />
    </span>
  )
}

const useStyles = makeStyles({ name: 'GradeAccordion' })(({ palette, spacing }) => ({
  caption: { display: 'inline-flex', alignItems: 'center', gap: spacing(1) },
  value: { color: palette.primary.main },
}))
