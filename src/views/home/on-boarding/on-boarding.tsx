import { Collapse, Grow, LinearProgress, Paper } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Animation } from '../../widgets/icons/animation.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { IntroLayout } from '../../widgets/layout/intro-layout.tsx'
import { Markup, type MarkupLink } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { useTimeout } from '../../widgets/use-timeout.ts'
import { Confirmation, confirmationOpened } from './confirmation.tsx'
import { DeviceInfo } from './device-info.tsx'
import { PromotionBanner } from './promotion-banner.tsx'
import { Step } from './step.tsx'
import { TradeinQuotes } from './tradein-quotes.tsx'

type OnBoardingProps = ViewProps<OnBoardingView>

/** Welcomes a new customer on one page, and shows their quotes as soon as the flow has them. */
export function OnBoarding(props: OnBoardingProps) {
  const { strings, image, loadingQuote = false, loadingAnimation, deviceInfo, prompt, autoDismiss, done, event } = props
  const { classes } = useStyles()
  const words = useOwnWords()
  const [showPrompt, setShowPrompt] = useState(false)
  const isPassing = autoDismiss?.active ?? false
  // The page can be seen once it has been drawn.
  useTimeout(() => event('finishSplash', null), 0)
  useTimeout(() => done(), isPassing ? autoDismiss?.interval : undefined)

  const goOn = () => {
    if (!prompt) return done({ action: IntroAction.Continue })
    setShowPrompt(true)
    event('confirmationPromptOpen', confirmationOpened(prompt))
  }
  const mainButton = {
    caption: (loadingQuote ? strings.on_boarding_quote_button_caption_disabled : strings.button_caption) ?? '',
    primary: true,
    secondary: props.useSecondaryColor ?? false,
    disabled: loadingQuote,
    onClick: goOn,
  }
  const animation = loadingAnimation && (
    <Collapse in={loadingQuote} className={loadingQuote ? undefined : classes.animationFinished}>
      <Animation source={loadingAnimation} className={classes.animation} />
    </Collapse>
  )
  return (
    <IntroLayout
      title={strings.title}
      subtitle={strings.description}
      autoDismissEnabled={isPassing}
      // What is read about the phone comes late, and must not push the way on out of sight.
      stickyActions={props.loadingQuote !== undefined}
      onClose={props.showCloseButton ? () => done({ closeClicked: true }) : undefined}
      buttons={[mainButton]}
      classes={{ title: classes.title, subtitle: classes.description }}
    >
      <div className={classes.wrapper}>
        {image?.icon && (
          <div className={classes.imageWrapper}>
            <Icon icon={image} materialProps={{ fontSize: 'inherit' }} />
          </div>
        )}
        {props.loadingAnimationLocationTop && animation}
        <Quotes {...props} />
        {props.bonusPerOffer && <PromotionBanner content={props.bonusPerOffer} />}
        <IntroSteps {...props} />
        <Banners {...props} />
        {props.loadingQuote !== undefined && !loadingAnimation && (
          <div className={classes.linearProgress}>{loadingQuote && <LinearProgress aria-label={words.loading} />}</div>
        )}
        {deviceInfo?.details && (
          <DeviceInfo details={deviceInfo.details} strings={{ title: strings.onboarding_device_details_title }} />
        )}
        {!isPassing && (
          <Markup
            component="p"
            variant="body2"
            className={classes.tAndC}
            html={strings.terms_and_conditions}
            onLink={({ target }) => event('openLink', target)}
          />
        )}
        {!props.loadingAnimationLocationTop && animation}
      </div>
      {showPrompt && prompt && (
        <Confirmation prompt={prompt} event={event} done={done} onClose={() => setShowPrompt(false)} />
      )}
    </IntroLayout>
  )
}

/** The quotes, or word that there are none for this phone. */
function Quotes(props: OnBoardingProps) {
  const { strings, quotes, loadingQuote, loadingAnimation, done } = props
  const { classes } = useStyles()
  if (quotes?.length) {
    return (
      <TradeinQuotes
        {...props}
        quotes={quotes}
        strings={{
          title: strings.on_boarding_quote_title,
          button_caption: strings.on_boarding_quote_button_caption,
          unique_code_caption: strings.on_boarding_quote_unique_code_caption,
          expired_title: strings.on_boarding_expired_quote_title,
          expired_quote_caption: strings.on_boarding_expired_quote_caption,
        }}
        done={() => done({ action: IntroAction.Summary })}
      />
    )
  }
  if (quotes || loadingQuote || !(loadingAnimation && strings.on_boarding_ineligible_caption)) return null
  return (
    <Grow in timeout={1000}>
      <div className={classes.ineligibleCaption}>
        <Markup html={strings.on_boarding_ineligible_caption} />
      </div>
    </Grow>
  )
}

function IntroSteps({ strings, introList = [], hideStepsCircles, done, event }: OnBoardingProps) {
  const { classes } = useStyles()
  if (introList.length === 0) return null
  const follow = ({ kind, target }: MarkupLink) => {
    if (kind === 'done') done({ action: target as IntroAction })
    else event('openLink', target)
  }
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

function Banners({ strings, banners = [] }: OnBoardingProps) {
  const { classes, cx } = useStyles()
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

const useStyles = makeStyles({ name: 'OnBoarding' })(({ palette, spacing }) => ({
  wrapper: { display: 'flex', flexDirection: 'column', gap: spacing(3), marginTop: spacing(3) },
  title: { textAlign: 'center' },
  description: { textAlign: 'center' },
  imageWrapper: {
    color: palette.primary.main,
    fontSize: 96,
    textAlign: 'center',
    '& img': { display: 'block', maxWidth: '100%', maxHeight: 240, margin: '0 auto' },
  },
  section: { display: 'flex', flexDirection: 'column', gap: spacing(1) },
  stepsTitle: {},
  steps: { margin: 0, padding: 0, listStyle: 'none' },
  listDescription: { marginTop: spacing(0.5), color: palette.text.secondary, '& a': { color: palette.primary.main } },
  banner: { display: 'flex', alignItems: 'center', gap: spacing(2), padding: spacing(2) },
  bannerBackground: {},
  plainBanner: { paddingInline: 0, background: 'none' },
  bannerIcon: { maxWidth: 40 },
  bannerText: { flex: 1, minWidth: 0 },
  linearProgress: { height: 4 },
  animation: { height: 81 },
  animationFinished: {},
  ineligibleCaption: {
    padding: spacing(2),
    border: `1px solid ${palette.divider}`,
    borderRadius: 16,
    fontWeight: 700,
    textAlign: 'center',
  },
  tAndC: { color: palette.text.secondary, textAlign: 'center', '& a': { color: palette.primary.main } },
}))
