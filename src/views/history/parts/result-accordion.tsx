/*
 * Lays out one expandable panel: a header with a title and, outside the minimal view, a date, a
 * time, a description and a result, and the children as its body. The same header goes either into
 * a summary that can be clicked or into a plain span, so both kinds of panel look alike. The
 * component keeps no open state itself; a caller that wants to steer it passes expanded through
 * panelProps and hears of clicks through onChange.
 */
import { Accordion, AccordionDetails, type AccordionProps, AccordionSummary, Typography } from '@mui/material'
import { type ReactNode, type SyntheticEvent, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

interface ResultAccordionProps {
  id?: string | undefined
  title?: string | undefined
  description?: string | undefined
  date?: string | undefined
  time?: string | undefined
  /** What came of it, as a chip. */
  resultnode?: ReactNode
  /**
   * Spread first, so the settings made here win: a className, elevation or disableGutters passed
   * in has no effect. Of slotProps only the heading is replaced, and a transition passed in stays.
   */
  panelProps?: Omit<AccordionProps, 'children' | 'onChange'> | undefined
  onChange?(event: SyntheticEvent, isOpen: boolean): void
  /** Nothing but the title stands above the body. */
  minimalView?: boolean | undefined
  /** There is nothing to open or close. */
  singleResult?: boolean | undefined
  children?: ReactNode
}

/** The panel of one session. */
export function ResultAccordion(props: ResultAccordionProps) {
  const { title, description, date, time, resultnode, panelProps, onChange, minimalView, singleResult, children } =
    props
  const { classes, cx } = useStyles()
  const ownId = useId()
  const id = props.id ?? ownId
  // MUI's Accordion reads these two from its first child to label the body's region and give it
  // its id, which is why the plain span gets them as well as the summary.
  const labels = { id: `${id}-header`, 'aria-controls': `${id}-content` }
  const header = (
    <>
      <Typography component="span" variant="h4" className={classes.title}>
        <Markup html={title} />
      </Typography>
      {!minimalView && (
        <>
          <span className={classes.moment}>
            <bdi>{date}</bdi>
            {time && (
              <span className={classes.time}>
                <bdi>{time}</bdi>
              </span>
            )}
          </span>
          <Markup className={classes.description} html={description} />
          <span className={classes.result}>{resultnode}</span>
        </>
      )}
    </>
  )
  // Accordion takes its first child for the summary and the rest for the body, so the header has
  // to come first in either form.
  return (
    <Accordion
      {...panelProps}
      slotProps={{ ...panelProps?.slotProps, heading: { component: minimalView ? 'h2' : 'h3' } }}
      disableGutters
      elevation={0}
      className={classes.panel}
      onChange={(event, isOpen) => onChange?.(event, isOpen)}
    >
      {singleResult ? (
        <span {...labels} className={cx(classes.content, classes.still)}>
          {header}
        </span>
      ) : (
        <AccordionSummary
          {...labels}
          expandIcon={<MaterialIcon icon="expand_more" />}
          className={classes.header}
          classes={{ content: classes.content }}
        >
          {header}
        </AccordionSummary>
      )}
      <AccordionDetails className={classes.body}>{children}</AccordionDetails>
    </Accordion>
  )
}

/** Beside a store's panel, or with large text, there may be less room than the screen has. */
const isWide = '@container (min-width: 34rem)'

/**
 * The panel is the container that isWide measures. Narrow, the title (order -2) and the result
 * (-1) share the first line if they fit, and moment and description take a full line each. Wide,
 * the result goes back to its place in the markup, and gridColumn -2 keeps it in the last of the
 * four columns even if an item before it is missing.
 */
const useStyles = makeStyles({ name: 'ResultAccordion' })(({ palette, shape, spacing }) => ({
  panel: {
    /** The page fades out above the ways on. */
    scrollMarginBottom: spacing(4),
    overflow: 'hidden',
    containerType: 'inline-size',
    border: `1px solid ${palette.divider}`,
    '&, &:first-of-type, &:last-of-type': { borderRadius: shape.borderRadius },
    '&::before': { display: 'none' },
  },
  header: { padding: spacing(0.5, 2), '&:focus-visible': { outlineOffset: -3 } },
  /** The result stands beside the title where both have room, and below them whatever else there is to say. */
  content: {
    display: 'flex',
    flexWrap: 'wrap',
    gap: spacing(0.25, 2),
    minWidth: 0,
    [isWide]: {
      display: 'grid',
      gridTemplateColumns: 'minmax(0, 1.3fr) auto minmax(0, 1fr) auto',
      alignItems: 'center',
    },
  },
  still: { padding: spacing(2) },
  title: { flex: '1 1 6em', order: -2, color: palette.primary.main, overflowWrap: 'anywhere' },
  moment: { flexBasis: '100%', color: palette.text.secondary },
  time: {
    marginInlineStart: spacing(1),
    paddingInlineStart: spacing(1),
    borderInlineStart: `1px solid ${palette.divider}`,
  },
  description: { flexBasis: '100%', color: palette.text.secondary },
  result: { order: -1, [isWide]: { order: 0, gridColumn: -2 } },
  body: { padding: spacing(0, 2, 2) },
}))
