/*
 * Lists the advice given in a session, grouped by category, under an accordion whose description
 * counts it by severity. The session supplies the id, the severity and the actions taken; the
 * words come from the viewables, joined by id in Suggestion. Without a category to show, the whole
 * accordion is left out.
 */
import { makeStyles } from 'tss-react/mui'
import type { TriggeredSuggestion } from '#contracts/history'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { byCategory, CategorySection, ResultLine, ResultLines } from '../parts/category-list.tsx'
import { TimelineSeverity } from '../parts/severity-badges.tsx'
import { TimelineAccordion, TimelineArrowDirection } from '../parts/timeline-accordion.tsx'

type SuggestionsAccordionProps = Pick<
  TimelineSectionProps,
  'session' | 'timelineViewables' | 'strings' | 'icons' | 'minimalView' | 'defaultExpanded'
>

/** What the customer was advised to do, and whether they did. */
export function SuggestionsAccordion(props: SuggestionsAccordionProps) {
  const { session, timelineViewables, strings, minimalView, defaultExpanded = false } = props
  const suggestions = session.suggestions ?? []
  const shown = byCategory(timelineViewables?.categories, suggestions)
  if (shown.length === 0) return null
  // Mapping to a string or an empty array drops levels that nobody hit, and the fixed list sets
  // the order from worst to mildest. Two Critical and one Minor give "(2 Urgent | 1 Good to know)"
  // if the strings name them so. Suggestions of another severity are not counted, and with no
  // count the description is left out.
  const counts = (['Critical', 'Major', 'Minor'] as const).flatMap(level => {
    const { length } = suggestions.filter(({ severity }) => severity === level)
    return length > 0 ? `${length} ${strings.severity[level]}` : []
  })
  return (
    <TimelineAccordion
      title={timelineViewables?.sectionFriendlyName?.smartSuggestions}
      description={counts.length > 0 ? `(${counts.join(' | ')})` : undefined}
      minimalView={minimalView}
      arrowState={TimelineArrowDirection.Down}
      panelProps={{ defaultExpanded }}
    >
      {shown.map(({ category, own }) => (
        <CategorySection key={category.id} category={category}>
          <ResultLines>
            {own.map(suggestion => (
              <Suggestion key={suggestion.id} suggestion={suggestion} {...props} />
            ))}
          </ResultLines>
        </CategorySection>
      ))}
    </TimelineAccordion>
  )
}

function Suggestion({
  suggestion: { id, action, severity },
  timelineViewables,
  icons,
  strings,
  minimalView,
}: SuggestionsAccordionProps & { suggestion: TriggeredSuggestion }) {
  const { classes, cx } = useStyles()
  // Stays undefined for an id the viewables don't know; the line is then drawn with its badge and
  // icon but without a title or caption.
  const texts = timelineViewables?.suggestions?.find(each => each.id === id)?.strings
  // One recorded action is enough. An empty, null or missing list means the advice was not
  // followed.
  const isPerformed = Boolean(action?.length)
  const status = (
    <span className={classes.status}>
      <Icon icon={icons.suggestionIndication?.[isPerformed ? 'performed' : 'not_performed']} />
      <Markup html={isPerformed ? texts?.performed_caption : texts?.not_performed_caption} />
    </span>
  )
  // A suggestion without a severity is labelled as None.
  const severityBadge = (
    <TimelineSeverity size={minimalView ? 28 : 20} severity={severity}>
      {strings.severity[severity ?? 'None']}
    </TimelineSeverity>
  )
  // The badge and the status swap places: the minimal view puts the status first, the full view
  // the badge. Both are built above so that the two orders share the same elements.
  return (
    <ResultLine
      result={
        <>
          {minimalView && status}
          {severityBadge}
          {!minimalView && status}
        </>
      }
    >
      <Markup className={cx(minimalView && classes.bold)} html={texts?.title} />
    </ResultLine>
  )
}

const useStyles = makeStyles({ name: 'SuggestionsAccordion' })(({ palette, spacing, typography }) => ({
  status: { display: 'inline-flex', alignItems: 'center', gap: spacing(0.5), color: palette.text.secondary },
  bold: { fontWeight: typography.fontWeightBold },
}))
