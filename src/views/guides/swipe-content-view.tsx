import { Button } from '@mui/material'
import { useEffect, useMemo } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { SwipeContentView as SwipeContentViewContract } from '#contracts/guides'
import { ActionControlKind } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Action } from '../widgets/buttons/action.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen, pageMargin } from '../widgets/layout/page-width.ts'
import { SlideDots } from '../widgets/slides/slide-dots.tsx'
import { useCarousel } from '../widgets/slides/use-carousel.ts'
import { heardAlone } from '../widgets/text/heard-alone.ts'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { ArticleNote, ArticleText, letReadersZoom } from './article-text.tsx'
import { ArticleComing } from './content-view.tsx'
import { cutIntoSlides } from './cut-into-slides.ts'
import { RatingInStars } from './rating-in-stars.tsx'

type ArticleProps = ViewProps<SwipeContentViewContract>

/** An article to swipe through, a section at a time. */
export function SwipeContentView(props: ArticleProps) {
  return props.isLoading ? <ArticleComing /> : <Slides {...props} />
}

function Slides(props: ArticleProps) {
  const { strings, availableActions = [], externalContent, icons = {}, starRating, toggleView, event } = props
  const { classes, cx } = useStyles()
  const words = useOwnWords()
  const slides = useMemo(() => cutIntoSlides(strings.body), [strings.body])
  const { carousel, current, move } = useCarousel(() => {})
  const openLink = (link: string) => event('contentLink', { link })
  const last = slides.length - 1
  useEffect(letReadersZoom, [])
  return (
    <Page
      // It comes back as it was left.
      style={toggleView ? { display: 'none' } : undefined}
      classes={{ root: classes.root, content: classes.content, actions: classes.navigation }}
      actions={
        <>
          {current === 0 &&
            availableActions.map(({ id, icon, strings, type }) => (
              <Action
                key={id}
                id={id}
                icon={icon}
                strings={strings}
                type={ActionControlKind.Secondary}
                onAction={id => event('action', { id, type })}
              />
            ))}
          {last > 0 && (
            <div className={classes.steps}>
              <Button
                className={cx(classes.step, current === 0 && classes.noStep)}
                startIcon={<Icon icon={icons.back_icon_slider ?? { icon: 'chevron_left' }} />}
                onClick={() => move(current - 1)}
              >
                {words.back}
              </Button>
              <SlideDots isHidden count={slides.length} current={current} onSelect={move} />
              <Button
                className={cx(classes.step, current === last && classes.noStep)}
                endIcon={<Icon icon={icons.next_icon_slider ?? { icon: 'chevron_right' }} />}
                onClick={() => move(current + 1)}
              >
                {words.next}
              </Button>
            </div>
          )}
        </>
      }
    >
      {strings.title && <h2 className={classes.title}>{strings.title}</h2>}
      <div ref={carousel} className={classes.carousel}>
        <div className={classes.slides}>
          {slides.map((html, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a slide is its place
            <div key={index} className={classes.slide} inert={index !== current}>
              <ArticleText html={html} strings={strings} className={classes.article} onLink={openLink} />
              {index === last && externalContent && <ArticleNote {...externalContent} onLink={openLink} />}
              {index === last && starRating && <RatingInStars {...starRating} event={event} />}
            </div>
          ))}
        </div>
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'SwipeContentView' })(({ spacing }) => ({
  root: {},
  content: { paddingBlock: 0, overflow: 'hidden' },
  /** The home screen shows it above the article. */
  title: heardAlone,
  carousel: {
    flex: '1 1 0 !important',
    minHeight: 0,
    marginInline: `calc(-1 * ${pageMargin('text')})`,
    overflow: 'hidden',
  },
  slides: { display: 'flex', height: '100%', touchAction: 'pan-y pinch-zoom' },
  slide: {
    flex: '0 0 100%',
    minWidth: 0,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    padding: `${spacing(1)} ${pageMargin('text')} ${spacing(4)}`,
  },
  article: { '& hr': { display: 'none' } },
  navigation: { [lowScreen]: { flexWrap: 'nowrap' } },
  steps: { display: 'flex', alignItems: 'center', justifyContent: 'space-between' },
  step: { minWidth: 88 },
  noStep: { visibility: 'hidden' },
}))
