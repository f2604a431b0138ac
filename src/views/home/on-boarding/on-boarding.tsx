/*
 * Puts the introduction page together and decides from the input at hand which parts can be seen.
 * Quotes may come after the first drawing, so the same page passes from loading to an offer, or to
 * word that there is none, by rendering again with new input. The main button leads through
 * useConfirmation, which gives both the handler and the prompt to draw. The page ends through
 * done: by that way, by a quote, by a link in a step, by closing or by time.
 */
import { Collapse, LinearProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Animation } from '../../widgets/icons/animation.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { IntroLayout } from '../../widgets/layout/intro-layout.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { useTimeout } from '../../widgets/use-timeout.ts'
import { DeviceInfo } from './device-info.tsx'
import { Banners, IntroSteps, NoQuotes } from './on-boarding-parts.tsx'
import { PromotionBanner } from './promotion-banner.tsx'
import { Terms } from './terms.tsx'
import { TradeinQuotes } from './tradein-quotes.tsx'
import { useConfirmation } from './use-confirmation.tsx'

type OnBoardingProps = ViewProps<OnBoardingView>

/** Welcomes a new customer on one page, and shows their quotes as soon as the flow has them. */
export function OnBoarding(props: OnBoardingProps) {
  // The default hides a difference that matters below: props.loadingQuote is undefined when no
  // quote is looked for, and false when the search is over. The layout asks props for it, the rest
  // uses the plain boolean.
  const { strings, image, loadingQuote = false, loadingAnimation, deviceInfo, autoDismiss, done, event } = props
  const { classes } = useStyles()
  const words = useOwnWords()
  const { goOn, confirmation } = useConfirmation(props)
  // A page that passes by itself shows no terms either, and calls done without a result when its
  // interval is over.
  const isPassing = autoDismiss?.active ?? false
  // The page can be seen once it has been drawn.
  useTimeout(() => event('finishSplash', null), 0)
  useTimeout(() => done(), isPassing ? autoDismiss?.interval : undefined)

  // Waiting for a quote disables the button and changes its caption. A missing caption becomes an
  // empty text, so the layout gets a string in either case.
  const mainButton = {
    caption: (loadingQuote ? strings.on_boarding_quote_button_caption_disabled : strings.button_caption) ?? '',
    primary: true,
    secondary: props.useSecondaryColor ?? false,
    disabled: loadingQuote,
    onClick: goOn,
  }
  // The animation stays mounted when the loading ends, so that Collapse can close the gap
  // smoothly. It turns invisible at once, while its height still shrinks.
  const animation = loadingAnimation && (
    <Collapse in={loadingQuote} className={loadingQuote ? undefined : classes.animationFinished}>
      <Animation source={loadingAnimation} className={classes.animation} />
    </Collapse>
  )
  // The animation has two possible places: at the top it shares a grid cell with the quotes,
  // otherwise it comes last. Without one, a thin bar stands in while a quote loads, and its box of
  // 4px stays afterwards so that the parts below do not move.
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
        {animation && props.loadingAnimationLocationTop ? (
          <div className={classes.quotes}>
            {animation}
            <Quotes {...props} />
          </div>
        ) : (
          <Quotes {...props} />
        )}
        {props.bonusPerOffer && <PromotionBanner content={props.bonusPerOffer} />}
        <IntroSteps {...props} />
        <Banners {...props} />
        {props.loadingQuote !== undefined && !loadingAnimation && (
          <div className={classes.linearProgress}>{loadingQuote && <LinearProgress aria-label={words.loading} />}</div>
        )}
        {deviceInfo?.details && (
          <DeviceInfo details={deviceInfo.details} title={strings.onboarding_device_details_title} />
        )}
        {!isPassing && <Terms {...props} className={classes.tAndC} />}
        {!props.loadingAnimationLocationTop && animation}
      </div>
      {confirmation}
    </IntroLayout>
  )
}

/** The quotes, or word that there are none for this phone. */
function Quotes(props: OnBoardingProps) {
  const { quotes, done } = props
  // The quotes get a done of their own: whatever they call it with, the page ends with the summary
  // action.
  if (quotes?.length) {
    return <TradeinQuotes {...props} quotes={quotes} done={() => done({ action: IntroAction.Summary })} />
  }
  return <NoQuotes {...props} />
}

/**
 * The children of quotes all lie in the cell '1 / 1', so a quote appears on top of the closing
 * animation and not beneath it.
 */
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
  /** As high as an estimate, which comes where the animation was: nothing below it moves. */
  quotes: { display: 'grid', alignItems: 'center', minHeight: '9.75rem', '& > *': { gridArea: '1 / 1' } },
  linearProgress: { height: 4 },
  animation: { height: 81 },
  animationFinished: { visibility: 'hidden' },
  tAndC: { color: palette.text.secondary, textAlign: 'center' },
}))
