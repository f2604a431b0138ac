/*
 * Draws a recommendation with its text, which opens and closes on a press, and a button for each
 * action that has a caption. Whether the text is open is the only state, and each card keeps its
 * own. The action buttons sit beside the pressable text and not inside it, so pressing one doesn't
 * toggle the card; it only reports its id.
 */
import { Button, ButtonBase, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { HealthRecommendation } from '#contracts/health'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { pickSeverityStyle } from '../../widgets/icons/severity-style.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { plainText } from '../../widgets/text/plain-text.ts'

interface RecommendationProps {
  item: HealthRecommendation
  /**
   * Both words are needed. If either is missing, the card uses arrows for both states instead of
   * switching between a word and an icon.
   */
  toggleLabels: { expand: string | undefined; collapse: string | undefined }
  onClickEvent(actionId: string): void
}

/** How much of the text there is to see at first. */
const shortLength = 50

/** A recommendation on a card. A press shows all of its text. */
export function Recommendation({ item, toggleLabels, onClickEvent }: RecommendationProps) {
  const { classes, cx } = useStyles()
  const [isExpanded, setExpanded] = useState(false)
  const { icon, severity, strings, actions } = item
  // Length is measured and cut on text without markup, so tags don't count and none can be cut in
  // half.
  const text = plainText(strings.body)
  // A text of exactly 50 characters is shown whole. Shorter ones can't be pressed and stay plain
  // text, so their markup is never rendered.
  const isLong = text.length > shortLength
  const label = isExpanded ? toggleLabels.collapse : toggleLabels.expand
  // A closed card shows the first 50 characters, even if that splits a word: the sample body ends
  // in 'your battery la…'. trimEnd drops a space that would otherwise stand before the ellipsis. A
  // busy action shows a loading button, which can't be pressed meanwhile.
  return (
    <div className={classes.card}>
      <ButtonBase className={classes.content} disabled={!isLong} onClick={() => setExpanded(!isExpanded)}>
        <Icon icon={icon} classesIcon={cx(classes.icon, pickSeverityStyle(severity, classes))} />
        <span className={classes.texts}>
          <Markup variant="body1" className={classes.title} html={strings.title} />
          <Typography component="span" variant="body2">
            {isExpanded ? <Markup html={strings.body} /> : isLong ? `${text.slice(0, shortLength).trimEnd()}…` : text}{' '}
            {isLong && (
              <span className={classes.toggle}>
                {(toggleLabels.expand && toggleLabels.collapse && label) || (
                  <MaterialIcon icon={isExpanded ? 'expand_less' : 'expand_more'} fontSize="inherit" />
                )}
              </span>
            )}
          </Typography>
        </span>
      </ButtonBase>
      {actions.map(
        ({ id, strings: { caption }, isBusy = false }) =>
          caption && (
            <Button key={id} variant="contained" loading={isBusy} onClick={() => onClickEvent(id)}>
              <Markup html={caption} />
            </Button>
          ),
      )}
    </div>
  )
}

/**
 * The text asks for 180px and takes what is left over; an action that no longer fits beside it
 * wraps to the next line.
 */
const useStyles = makeStyles({ name: 'Recommendation' })(({ palette, shape, spacing }) => ({
  card: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing(1),
    padding: spacing(1.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  content: { flex: '1 1 180px', gap: spacing(1.5), minWidth: 0, minHeight: 44, font: 'inherit', textAlign: 'start' },
  icon: { flex: 'none', maxWidth: 30 },
  texts: { display: 'grid', flex: 1, minWidth: 0 },
  title: { fontWeight: 600 },
  toggle: { color: palette.primary.main, fontWeight: 600 },
  error: { color: palette.error.main },
  warning: { color: palette.warning.main },
  success: { color: palette.success.main },
}))
