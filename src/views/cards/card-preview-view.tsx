/*
 * Shows what a card is about, with its ways on as buttons in the page's action area. It keeps no
 * state and never finishes by itself, which is why `done` is left out of its props: a press only
 * sends an event, and the parent decides what follows.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { CardPreviewViewView } from '#contracts/cards'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** What there is to know about a card, and the ways on from there. Pages of cards draw it in their own place. */
export function CardPreviewView({ preview, event }: Omit<ViewProps<CardPreviewViewView>, 'done'>) {
  const { classes, cx } = useStyles()
  // Comes after `useStyles`, because hooks have to run in the same order on each render, with or
  // without a preview.
  if (!preview) return null
  // The default makes a missing list the same as an empty one: both lead to the single button with
  // `buttonTitle`, which sends `cardMultipleActions`.
  const { title, cardContent, description, buttonTitle, icon, categoryToShow, actions = [] } = preview
  // An entry with an `action` sends `cardAction`; one without, such as { id: 'later', title: 'Not
  // now' }, sends `toggleCard` with `shouldToggle: false` and its id. Buttons are keyed by title,
  // so the titles of one card have to differ.
  return (
    <Page
      classes={{ content: cx(classes.content, categoryToShow && classes.categoryToShow) }}
      actions={
        actions.length > 0 ? (
          actions.map(({ id, title, action }) => (
            <Button
              key={title}
              variant="outlined"
              onClick={() =>
                action ? event('cardAction', { action, id }) : event('toggleCard', { shouldToggle: false, id })
              }
            >
              <Markup html={title} />
            </Button>
          ))
        ) : (
          <Button variant="contained" disableElevation onClick={() => event('cardMultipleActions', true)}>
            <Markup html={buttonTitle} />
          </Button>
        )
      }
    >
      <Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'inherit' }} />
      <Markup component="h1" variant="h2" html={title} />
      <Markup component="p" className={classes.text} html={cardContent} />
      <Markup component="div" className={classes.description} html={description} />
    </Page>
  )
}

const useStyles = makeStyles({ name: 'CardPreviewView' })(({ palette, spacing }) => ({
  content: { gap: spacing(2.5) },
  /** For themes: the preview leads on to a category. */
  categoryToShow: {},
  icon: { maxWidth: 40, maxHeight: 40, fontSize: 40, color: palette.primary.main },
  text: { margin: 0 },
  description: { '& ul, & ol': { margin: 0, paddingInlineStart: spacing(2.5) }, '& li': { marginBottom: 5 } },
}))
