/*
 * Shows an article with its note, its rating and the actions that go with it. Nothing is decided
 * here: links, actions and ratings all go out through the one event function. While isLoading is
 * set, a spinner takes the place of the whole page, actions included.
 */
import { CircularProgress } from '@mui/material'
import { useEffect } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ContentView as ContentViewContract } from '#contracts/guides'
import { ActionControlKind } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Action } from '../widgets/buttons/action.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { ArticleNote, ArticleText, letReadersZoom } from './article-text.tsx'
import { RatingInStars } from './rating-in-stars.tsx'

/** An article, with what can be done about it in sight below. */
export function ContentView(props: ViewProps<ContentViewContract>) {
  const { isLoading, strings, availableActions = [], externalContent, starRating, event } = props
  const { classes } = useStyles()
  // Shared by the text and the note, so a link from either arrives as the same contentLink event.
  const openLink = (link: string) => event('contentLink', { link })
  // Must stay above the early return, since React needs the same hooks at every render and
  // isLoading can change. The empty list runs it once on mounting, and the function it returns
  // puts the viewport back when the view goes.
  useEffect(letReadersZoom, [])
  if (isLoading) return <ArticleComing />
  // The first action is the primary one, so the order of availableActions matters. The strings
  // inside the map are those of the action and hide the article's.
  return (
    <Page
      actions={
        availableActions.length > 0 &&
        availableActions.map(({ id, icon, strings }, index) => (
          <Action
            key={id}
            id={id}
            icon={icon}
            strings={strings}
            type={index === 0 ? ActionControlKind.Primary : ActionControlKind.Secondary}
            onAction={id => event('action', { id })}
          />
        ))
      }
    >
      <ArticleText html={strings.body} strings={strings} className={classes.article} onLink={openLink} />
      {externalContent && <ArticleNote {...externalContent} onLink={openLink} />}
      {starRating && <RatingInStars {...starRating} event={event} />}
    </Page>
  )
}

/** The place of an article that is on its way. */
export function ArticleComing() {
  const words = useOwnWords()
  // The spinner has no text, so its label is what a screen reader can say.
  return (
    <Page isCentred>
      <CircularProgress aria-label={words.loading} />
    </Page>
  )
}

const useStyles = makeStyles({ name: 'ContentView' })({ article: {} })
