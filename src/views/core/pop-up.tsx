/*
 * Shows a dialog that is open from the first render, with a title, a picture, scrolling content
 * and a button for each action. A press on a button and a click on a marked element both run
 * `select`, which sends `actionSelected` with the card's id. The dialog has no close handler and
 * `done` is not called, so Escape or a click beside the card changes nothing.
 */
import { Button, Dialog } from '@mui/material'
import { useEffect, useEffectEvent, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PopUpView } from '#contracts'
import type { ViewProps } from '../view-props.ts'
import { Icon } from '../widgets/icon.tsx'
import { Markup } from '../widgets/markup.tsx'

/** A card over the page. Only its actions lead on, and the flow then takes it away. */
export function PopUp({ id, cardHeader, cardMedia, cardContent, cardActions = [], event }: ViewProps<PopUpView>) {
  const { classes } = useStyles()
  const titleId = useId()
  const select = (actionId: string) => event('actionSelected', { cardId: id, actionId, logData: {} })
  useMarkedActions(select)
  return (
    <Dialog open disableEnforceFocus classes={{ paper: classes.paper }} aria-labelledby={titleId}>
      <Markup id={titleId} component="h2" variant="h3" className={classes.title} html={cardHeader?.title} />
      <Icon
        icon={cardMedia?.image}
        classesIcon={classes.image}
        materialProps={{ color: 'primary', fontSize: 'inherit' }}
      />
      <Markup component="div" className={classes.content} html={cardContent} tabIndex={0} />
      <div className={classes.actions}>
        {cardActions.map((action, index) => (
          <Button key={action.id} variant={index === 0 ? 'contained' : 'text'} onClick={() => select(action.id)}>
            <Markup html={action.label} />
          </Button>
        ))}
      </div>
    </Dialog>
  )
}

/** Lets any element of the page act as a button of the card: configured texts name the action in `data-action`. */
function useMarkedActions(select: (actionId: string) => void): void {
  // An effect event sees the latest `select`, although the listener is attached only once. A plain
  // function would go on reporting the card id of the first render.
  const follow = useEffectEvent(({ target }: MouseEvent) => {
    // The attribute is read from the clicked element itself, not from its parents. A missing or
    // empty one fails the check below, so ordinary clicks pass unnoticed.
    const action = target instanceof HTMLElement && target.dataset.action
    if (action) select(action)
  })
  // The removal matters: a listener left on the document would keep sending events for a card that
  // is gone.
  useEffect(() => {
    document.addEventListener('click', follow)
    return () => document.removeEventListener('click', follow)
  }, [])
}

const useStyles = makeStyles({ name: 'PopUp' })(({ palette, spacing }) => ({
  paper: {
    alignItems: 'center',
    gap: spacing(2),
    width: 360,
    minWidth: 300,
    margin: spacing(2),
    padding: spacing(3),
    textAlign: 'center',
  },
  title: {},
  image: { maxWidth: '100%', maxHeight: 160, fontSize: 64 },
  content: { overflowY: 'auto', color: palette.text.secondary, '& ul, & ol': { textAlign: 'start' } },
  actions: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    gap: spacing(1),
    width: '90%',
    marginTop: spacing(1),
  },
}))
