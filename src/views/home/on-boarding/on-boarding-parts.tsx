/*
 * Holds the parts of the introduction page that depend on its input alone: the steps, the word of
 * a missing quote and the banners. They keep no state, and each returns null when it has nothing
 * to show, so the page can place them without asking first. What a customer does inside a step
 * leaves through done or event.
 */
import { Grow, Paper } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import type { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { Markup, type MarkupLink } from '../../widgets/text/markup.tsx'
import { Step } from './step.tsx'

type OnBoardingProps = ViewProps<OnBoardingView>

/** How it goes on, step by step. Links of the steps may end the introduction. */
export function IntroSteps({ strings, introList = [], hideStepsCircles, done, event }: OnBoardingProps) {
  const { classes } = useStyles()
  if (introList.length === 0) return null
  // A link of kind 'done' carries the action in its target: with 'close' the page ends as done({
  // action: 'close' }). Other links leave the page open and send their target with 'openLink'.
  const follow = ({ kind, target }: MarkupLink) => {
    if (kind === 'done') done({ action: target as IntroAction })
    else event('openLink', target)
  }
  // A single step is first and last at once, as its index 0 equals length - 1. Steps without an id
  // are told apart by their titles, which must then differ.
  return (
    <section className={classes.section}>
      <Markup component="h2" variant="h3" className={classes.stepsTitle} html={strings.intro_steps_title} />
      <ol className={classes.steps}>
        {introList.map((step, index) => (
          <Step
            key={step.id ?? step.title}
            isFirst={index === 0}
            isLast={index === introList.length - 1}
            icon={slideIcon(step)}
            hideCircle={hideStepsCircles}
          >
            <Markup component="h3" variant="h5" html={step.title} />
            <Markup component="p" className={classes.listDescription} html={step.description} onLink={follow} />
          </Step>
        ))}
      </ol>
    </section>
  )
}

/** Word that there is no quote for this phone, once that is known. */
export function NoQuotes({ strings, quotes, loadingQuote, loadingAnimation }: OnBoardingProps) {
  const { classes } = useStyles()
  // Four things must hold together: no quotes, no loading under way, an animation in the input and
  // a caption to show. While loadingQuote is true the answer is still open, so nothing is said
  // yet.
  if (quotes || loadingQuote || !(loadingAnimation && strings.on_boarding_ineligible_caption)) return null
  return (
    <Grow in timeout={1000}>
      <div className={classes.ineligibleCaption}>
        <Markup html={strings.on_boarding_ineligible_caption} />
      </div>
    </Grow>
  )
}

interface BannersProps extends Pick<OnBoardingProps, 'strings' | 'banners'> {
  /** Another look's class names, by rule name. */
  classes?: { bannerBackground?: string }
}

/** What is good to know besides. */
export function Banners({ strings, banners = [], classes: given }: BannersProps) {
  // Given classes are merged with the own rules of the same name. That is how bannerBackground,
  // empty below, gets its look from the caller.
  const { classes, cx } = useStyles(undefined, { props: { classes: given } })
  if (banners.length === 0) return null
  return (
    <section className={classes.section}>
      <Markup component="h2" variant="h3" html={strings.on_boarding_banner_title} />
      {banners.map(({ icon, html, background }) => (
        <Paper
          key={html}
          elevation={0}
          className={cx(classes.banner, background ? classes.bannerBackground : classes.plainBanner)}
        >
          <Icon icon={icon} classesIcon={classes.bannerIcon} materialProps={{ color: 'primary' }} />
          <Markup component="div" className={classes.bannerText} html={html} />
        </Paper>
      ))}
    </section>
  )
}

/**
 * In cx the later class wins, so plainBanner has to come after banner to take away the side
 * padding that banner sets.
 */
const useStyles = makeStyles({ name: 'OnBoarding' })(({ palette, spacing }) => ({
  section: { display: 'flex', flexDirection: 'column', gap: spacing(1) },
  stepsTitle: {},
  steps: { margin: 0, padding: 0, listStyle: 'none' },
  listDescription: { marginTop: spacing(0.5), color: palette.text.secondary },
  banner: { display: 'flex', alignItems: 'center', gap: spacing(2), padding: spacing(2) },
  bannerBackground: {},
  plainBanner: { paddingInline: 0, background: 'none' },
  bannerIcon: { maxWidth: 40 },
  bannerText: { flex: 1, minWidth: 0 },
  ineligibleCaption: {
    padding: spacing(2),
    border: `1px solid ${palette.divider}`,
    borderRadius: 16,
    fontWeight: 700,
    textAlign: 'center',
  },
}))
