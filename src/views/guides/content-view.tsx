import { CircularProgress } from '@mui/material'
import { type MouseEvent, useEffect } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ContentView as ContentViewContract } from '#contracts/guides'
import { ActionControlKind } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Action } from '../widgets/buttons/action.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { RatingInStars } from './rating-in-stars.tsx'

type ArticleProps = ViewProps<ContentViewContract>

/** An article, with what can be done about it in sight below. */
export function ContentView(props: ArticleProps) {
  const { isLoading, strings, availableActions = [], externalContent, starRating, event } = props
  const { classes } = useStyles()
  const words = useOwnWords()
  useEffect(letReadersZoom, [])
  if (isLoading) {
    return (
      <Page isCentred>
        <CircularProgress aria-label={words.loading} />
      </Page>
    )
  }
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
      <Markup
        component="article"
        html={strings.body}
        className={classes.article}
        onClick={press => togglePicture(press, strings)}
        onLink={({ target }) => event('contentLink', { link: target })}
      />
      {externalContent && (
        <aside className={classes.note}>
          <Icon icon={externalContent.icon} />
          <Markup component="div" html={externalContent.html} />
        </aside>
      )}
      {starRating && <RatingInStars {...starRating} event={event} />}
    </Page>
  )
}

/** Articles bring buttons of their own, each before the picture that it hides and shows. */
function togglePicture({ target }: MouseEvent<HTMLElement>, strings: ArticleProps['strings']): void {
  const button = (target as HTMLElement).closest('button.qorImageToggler')
  if (!button) return
  const picture = button.nextElementSibling as HTMLElement | null
  const isHidden = picture?.style.display === 'none'
  if (picture) picture.style.display = isHidden ? 'block' : 'none'
  button.textContent = isHidden ? strings.hide_image_button : strings.show_image_button
}

/** Pictures and tables may be small. Elsewhere in the app a page keeps its size. */
function letReadersZoom(): () => void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  const usual = viewport?.content ?? ''
  if (viewport) viewport.content = 'width=device-width, initial-scale=1.0, maximum-scale=10.0, user-scalable=yes'
  return () => {
    if (viewport) viewport.content = usual
  }
}

const useStyles = makeStyles({ name: 'ContentView' })(({ palette, spacing }) => ({
  article: {
    '& > :first-of-type': { marginTop: 0 },
    '& img, & video': { maxWidth: '100%', height: 'auto' },
    '& a': { color: palette.primary.main, overflowWrap: 'anywhere' },
    '& .qorImageToggler': {
      display: 'block',
      minHeight: 44,
      padding: 0,
      border: 0,
      background: 'none',
      color: palette.primary.main,
      font: 'inherit',
      cursor: 'pointer',
    },
  },
  note: {
    display: 'flex',
    gap: spacing(1.5),
    marginTop: spacing(3),
    paddingTop: spacing(2),
    borderTop: `1px solid ${palette.divider}`,
  },
}))
