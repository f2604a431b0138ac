/*
 * Draws one collapsible section with a round badge, a title and a description in its header and
 * the children as its body. An empty section is disabled, loses its description and gets a cross
 * in its badge unless another glyph is given. Whether it is open is left to the Accordion, which
 * the caller can steer through panelProps.
 */
import { Accordion, AccordionDetails, type AccordionProps, AccordionSummary, Typography } from '@mui/material'
import { type ReactNode, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { showOpened } from './show-opened.ts'

/**
 * Only Up changes anything: Down and a missing value both show the arrow that points down.
 */
export enum TimelineArrowDirection {
  Up = 'up',
  Down = 'down',
}

interface TimelineAccordionProps {
  title?: string | undefined
  description?: string | undefined
  /** There is nothing to open. */
  isEmpty?: boolean | undefined
  /**
   * Takes away the dividing line for a last section that isn't the last child of its parent and so
   * escapes the rule for that.
   */
  islast?: boolean | undefined
  minimalView?: boolean | undefined
  arrowState?: TimelineArrowDirection
  /** The name of a glyph in place of the tick. */
  overrideIcon?: string | undefined
  additionalClassName?: string | undefined
  /**
   * Spread first, so what is set below wins. Its slotProps are replaced as a whole, not merged,
   * and disabled comes from isEmpty alone; expanded, defaultExpanded and onChange get through.
   */
  panelProps?: Omit<AccordionProps, 'children'> | undefined
  children?: ReactNode
}

/** A section of a session, as a step on its way. */
export function TimelineAccordion(props: TimelineAccordionProps) {
  const { title, description, isEmpty, islast, minimalView, arrowState, overrideIcon, panelProps, children } = props
  const { classes, cx } = useStyles()
  const id = useId()
  // With unmountOnExit the children lose their state once the section has closed, and start afresh
  // when it opens again.
  return (
    <Accordion
      {...panelProps}
      disableGutters
      elevation={0}
      disabled={isEmpty ?? false}
      slotProps={{ heading: { component: 'h4' }, transition: { onEntered: showOpened, unmountOnExit: true } }}
      className={cx(classes.panel, islast && classes.last, props.additionalClassName)}
    >
      <AccordionSummary
        id={`${id}-header`}
        aria-controls={`${id}-content`}
        expandIcon={<MaterialIcon icon={arrowState === TimelineArrowDirection.Up ? 'expand_less' : 'expand_more'} />}
        className={classes.header}
        classes={{ content: cx(classes.content, minimalView && classes.minimal) }}
      >
        <span className={classes.badge}>
          <MaterialIcon icon={overrideIcon ?? (isEmpty ? 'close' : 'done')} fontSize="inherit" />
        </span>
        <span className={classes.texts}>
          <Typography component="span" variant={minimalView ? 'h4' : 'body1'} className={classes.title}>
            <Markup html={title} />
          </Typography>
          {!isEmpty && <Markup className={classes.description} html={description} />}
        </span>
      </AccordionSummary>
      <AccordionDetails className={classes.body}>{children}</AccordionDetails>
    </Accordion>
  )
}

/**
 * In pixels. The body's indent is built from it and the gap after the badge, so that the body
 * lines up with the title: with a spacing unit of 8 it is 20 + 16 = 36.
 */
const badge = 20

/**
 * The disabled rules undo MUI's grey background and fading, so an empty section is told apart by
 * the colours of its text and badge.
 */
const useStyles = makeStyles({ name: 'TimelineAccordion' })(({ palette, spacing, typography }) => ({
  panel: {
    scrollMarginBottom: spacing(4),
    borderBottom: `1px solid ${palette.divider}`,
    '&:last-child': { borderBottom: 0 },
    '&, &:first-of-type, &:last-of-type': { borderRadius: 0 },
    '&::before': { display: 'none' },
    '&.Mui-disabled': { background: 'none' },
  },
  last: { borderBottom: 0 },
  header: { padding: 0, '&.Mui-disabled': { color: palette.text.disabled, opacity: 1 } },
  content: { gap: spacing(2), alignItems: 'center', minWidth: 0, margin: spacing(1.5, 0) },
  minimal: { alignItems: 'flex-start' },
  badge: {
    display: 'grid',
    placeContent: 'center',
    flex: 'none',
    width: badge,
    height: badge,
    borderRadius: '50%',
    background: palette.primary.main,
    color: palette.primary.contrastText,
    fontSize: 14,
    '.Mui-disabled &': { background: palette.background.paper, color: palette.text.disabled },
  },
  texts: { display: 'grid', flex: 1, minWidth: 0 },
  title: { fontWeight: typography.fontWeightBold, overflowWrap: 'anywhere' },
  description: { color: palette.text.secondary },
  body: { padding: 0, paddingBottom: spacing(2), paddingInlineStart: `calc(${badge}px + ${spacing(2)})` },
}))
