/*
 * Shows a quote in a framed box with up to two answers, each drawn only if the quote has a label
 * for it. The first click on either hands the answer to onAction and disables both.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { ConsentAnswer } from '#shared'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

interface QuoteContainerProps {
  quote?: { title?: string; description?: string; accept?: string; deny?: string }
  onAction(answer: ConsentAnswer): void
}

/** What a repair costs. It is accepted or denied once, where it still waits for that. */
export function QuoteContainer({ quote, onAction }: QuoteContainerProps) {
  const { classes } = useStyles()
  // Shared by both buttons, so an accepted quote can't be denied afterwards. It lasts only as long
  // as the component is mounted, so the parent has to know whether a quote still needs an answer.
  const [clicked, setClicked] = useState(false)
  if (!quote) return null
  // Called while rendering, it returns the click handler for the given answer; nothing is sent
  // until that runs.
  const answer = (given: ConsentAnswer) => () => {
    setClicked(true)
    onAction(given)
  }
  return (
    <div className={classes.root}>
      <Markup className={classes.title} html={quote.title} />
      <Markup component="p" className={classes.description} html={quote.description} />
      <div className={classes.answers}>
        {quote.accept && (
          <CustomMuiButton variant="contained" disabled={clicked} onClick={answer(ConsentAnswer.Accept)}>
            {quote.accept}
          </CustomMuiButton>
        )}
        {quote.deny && (
          <CustomMuiButton
            variant="contained"
            className={classes.deny}
            disabled={clicked}
            onClick={answer(ConsentAnswer.Deny)}
          >
            {quote.deny}
          </CustomMuiButton>
        )}
      </div>
    </div>
  )
}

/**
 * Without answers their row is hidden, so that the grid adds no gap for it. The hover colour of
 * deny replaces the one that a contained button brings along.
 */
const useStyles = makeStyles({ name: 'QuoteContainer' })(({ palette, spacing, typography }) => ({
  root: {
    display: 'grid',
    justifyItems: 'center',
    gap: spacing(1),
    maxWidth: 360,
    padding: spacing(2),
    border: `2px solid ${palette.primary.main}`,
    borderRadius: 15,
    textAlign: 'center',
  },
  title: { fontWeight: typography.fontWeightBold },
  description: { margin: 0, color: palette.primary.main },
  answers: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: spacing(1),
    '&:empty': { display: 'none' },
  },
  deny: {
    background: palette.action.selected,
    color: palette.text.primary,
    '&:hover': { background: palette.action.focus },
  },
}))
