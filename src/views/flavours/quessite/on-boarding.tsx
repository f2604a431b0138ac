/*
 * Draws the opening page of a journey in one of two forms. A welcome has its title in the picture
 * and a plain description; otherwise the card shows the phone's worth, the quotes and the terms.
 * The main component holds the two states of the terms, whether they are open and whether they are
 * agreed to, and its button goes on through `useConfirmation`. The parts below it get the same
 * props and answer through `done`, with an `IntroAction` where the flow has to know which way to
 * go.
 */
import { Checkbox, Collapse, Divider, FormControlLabel, LinearProgress, Link } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction, inOrder, QuoteState } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { DeviceInfo } from '../../home/on-boarding/device-info.tsx'
import { Banners, IntroSteps, NoQuotes } from '../../home/on-boarding/on-boarding-parts.tsx'
import { PromotionBanner } from '../../home/on-boarding/promotion-banner.tsx'
import { Terms } from '../../home/on-boarding/terms.tsx'
import { useConfirmation } from '../../home/on-boarding/use-confirmation.tsx'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Animation } from '../../widgets/icons/animation.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { lowScreen, pageMargin } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { useTimeout } from '../../widgets/use-timeout.ts'
import { Explanation } from './explanation.tsx'
import { ground } from './ground.ts'
import { QuessiteTradeinQuotes } from './tradein-quotes.tsx'

type OnBoardingProps = ViewProps<OnBoardingView>

/** Opens a journey with a picture, and a card over it that says what the phone is worth and how it goes on. */
export function QuessiteOnBoarding(props: OnBoardingProps) {
  const { strings, image, loadingQuote = false, event } = props
  const { classes, cx } = useStyles()
  // `goOn` belongs to the main button, and `confirmation` is what the hook wants drawn. It has to
  // be rendered for the hook to show anything, and stands beside the page and not within it.
  const { goOn, confirmation } = useConfirmation(props, CustomMuiButton)
  // While the terms are open the page stays mounted and is only made inert, so that a tick and the
  // place on the page are still there on return.
  const [showTnC, setShowTnC] = useState(false)
  // Lives only as long as this view: a new mount starts unticked. The tick unlocks the button and
  // is not itself part of an event sent here.
  const [agreedTnC, setAgreedTnC] = useState(false)
  // The page can be seen once it has been drawn.
  useTimeout(() => event('finishSplash', null), 0)

  // Without an image this is false, so the page takes the form with quotes and terms.
  const isWelcome = image?.showTitleInImage ?? false
  const { terms_and_conditions_disclaimer: disclaimer, terms_and_conditions_i_agree: agreement } = strings
  // The words for loading apply only if configured; otherwise the usual caption stays, on a button
  // that is disabled all the same. With neither there is no button.
  const caption = (loadingQuote && strings.on_boarding_quote_button_caption_disabled) || strings.button_caption
  // Agreement is asked for only outside a welcome and only if its text is configured. With the
  // text 'I agree' the button waits for the tick; without it, `Terms` is shown in the card and
  // nothing has to be ticked. The divider's test ends in null because a bare `length` of 0 would
  // be drawn as the digit 0.
  return (
    <>
      <div inert={showTnC}>
        <Page
          classes={{ root: classes.container, content: classes.wrapper, actions: classes.actions }}
          actions={
            <>
              {!isWelcome && disclaimer && (
                <Link component="button" className={classes.disclaimer} onClick={() => setShowTnC(true)}>
                  <Markup html={disclaimer} />
                </Link>
              )}
              {!isWelcome && agreement && (
                <FormControlLabel
                  className={classes.iAgree}
                  label={<Markup html={agreement} />}
                  control={<Checkbox checked={agreedTnC} onChange={(_, isTicked) => setAgreedTnC(isTicked)} />}
                />
              )}
              {caption && (
                <CustomMuiButton
                  fullWidth
                  variant="contained"
                  disabled={loadingQuote || (!isWelcome && Boolean(agreement) && !agreedTnC)}
                  onClick={goOn}
                >
                  <Markup html={caption} />
                </CustomMuiButton>
              )}
            </>
          }
        >
          <Header {...props} isWelcome={isWelcome} />
          <div className={cx(classes.holder, !isWelcome && classes.completeWrapper)}>
            {isWelcome ? (
              <Markup component="p" className={classes.listDescription} html={strings.description} />
            ) : (
              <Worth {...props} />
            )}
            <IntroSteps {...props} />
            {isWelcome && props.banners?.length ? <Divider /> : null}
            <Banners {...props} classes={{ bannerBackground: classes.bannerBackground }} />
            {!isWelcome && !agreement && <Terms {...props} className={classes.termsAndConditions} />}
            <Phone {...props} />
          </div>
        </Page>
      </div>
      {showTnC && (
        <Explanation
          content={{ description: strings.terms_and_conditions, icon: { icon: 'arrow_back' } }}
          onClose={() => setShowTnC(false)}
          onLink={address => event('openLink', address)}
        />
      )}
      {confirmation}
    </>
  )
}

/** The picture at the top, which a welcome bears its title on. */
function Header(props: OnBoardingProps & { isWelcome: boolean }) {
  const { image, imageUri, strings, button, showCloseButton, isWelcome, done } = props
  const { classes, cx } = useStyles()
  // `imageUri` wins over `image`, even if both are given. The `as const` keeps the type at the
  // literal 'uri' instead of any string.
  const picture = imageUri ? { icon: imageUri, iconType: 'uri' as const } : image
  // The header becomes thin when neither source yields an icon. The two close buttons answer
  // differently: the one from `button` adds `IntroAction.Continue` to the close, so that the flow
  // is told to go on, while the one for `showCloseButton` reports the close alone.
  return (
    <header className={cx(classes.header, !picture?.icon && classes.thin, !isWelcome && classes.headerTradeIn)}>
      {picture?.icon && (
        <Icon icon={{ ...picture, accessibilityOptions: { alt: 'Header' } }} classesIcon={classes.img} />
      )}
      {isWelcome && <Markup component="h1" variant="h1" className={classes.headerTitle} html={strings.title} />}
      {isWelcome && button?.icon && (
        <CloseButton
          icon={button.icon}
          className={classes.closeBtn}
          onClick={() => done({ closeClicked: true, action: IntroAction.Continue })}
        />
      )}
      {showCloseButton && <CloseButton className={classes.closeBtn} onClick={() => done({ closeClicked: true })} />}
    </header>
  )
}

/** What the customer was or would be offered for the phone, as soon as that is known. */
function Worth(props: OnBoardingProps) {
  const { strings, quotes = [], loadingQuote = false, loadingAnimation, bonusPerOffer, hideExpiredQuote, done } = props
  const { classes } = useStyles()
  const words = useOwnWords()
  // Replaces `done` in both lists of quotes below, where it stands after the spread. Opening any
  // quote therefore gives the same answer, without saying which one it was.
  const openOffer = () => done({ action: IntroAction.Summary })
  // The quotes are split by state, with the expired ones last. For one active and one expired
  // quote, the first list gets the active one, the description is left out, and the second list
  // gets the expired one unless `hideExpiredQuote` is set. With no quotes at all the description
  // shows. The box around the progress bar stays when loading ends, and its fixed height keeps the
  // title from jumping; a configured animation takes the place of both.
  return (
    <>
      {!loadingAnimation && (
        <div className={classes.linearProgress}>{loadingQuote && <LinearProgress aria-label={words.loading} />}</div>
      )}
      <div>
        <Markup component="h1" variant="h1" className={classes.quoteGeneralTitle} html={strings.title} />
        {loadingAnimation && (
          <Collapse in={loadingQuote}>
            <Animation source={loadingAnimation} className={classes.animation} />
          </Collapse>
        )}
      </div>
      <NoQuotes {...props} />
      <QuessiteTradeinQuotes
        {...props}
        quotes={quotes.filter(({ type }) => type !== QuoteState.Expired)}
        done={openOffer}
      />
      {bonusPerOffer && <PromotionBanner content={bonusPerOffer} />}
      {!quotes.some(({ type }) => type === QuoteState.Active) && (
        <Markup component="div" className={classes.offerDescriptionContainer} html={strings.description} />
      )}
      {!hideExpiredQuote && (
        <QuessiteTradeinQuotes
          {...props}
          quotes={quotes.filter(({ type }) => type === QuoteState.Expired)}
          done={openOffer}
        />
      )}
    </>
  )
}

/** What the app knows of the phone, without the number that tells it from all others. */
function Phone({ strings: { onboarding_device_details_title: title }, deviceInfo }: OnBoardingProps) {
  // Goes by the type of a detail, not by its caption, which may be translated. Missing device info
  // counts as an empty list.
  const details = (deviceInfo?.details ?? []).filter(({ type }) => type !== 'IMEI')
  // The title is the switch for the whole block: without it the details stay hidden, even if there
  // are some.
  return title ? <DeviceInfo details={inOrder(details)} title={title} /> : null
}

const useStyles = makeStyles({ name: 'OnBoarding' })(theme => {
  const { palette, spacing } = theme
  // The tripled `&` in `wrapper` raises its specificity above the padding that the page sets
  // itself. `holder` moves up by 20px to lie over the header, and both are positioned, so the
  // later one is painted on top. The title's bottom padding has to stay larger than that overlap:
  // at a spacing of 8px it is 36px, which leaves 16px clear. Its gradient ends in the header's own
  // colour, so that the words stay readable on a bright picture.
  return {
    container: { background: palette.background.paper },
    wrapper: { '&&&': { padding: 0 } },
    actions: {},
    header: {
      ...ground(theme),
      position: 'relative',
      display: 'flex',
      height: 234,
      [lowScreen]: { height: 96 },
    },
    /** Without a picture there is only its colour to see. */
    thin: { height: 72 },
    headerTradeIn: {},
    img: { width: '100%', height: '100%', margin: 'auto', objectFit: 'cover', fontSize: 96, textAlign: 'center' },
    closeBtn: { position: 'absolute', top: 4, insetInlineStart: 8, color: 'inherit' },
    headerTitle: {
      position: 'absolute',
      inset: 'auto 0 0',
      padding: `${spacing(6)} ${pageMargin('text')} ${spacing(4.5)}`,
      background: `linear-gradient(transparent, ${ground(theme).backgroundColor})`,
      fontWeight: 700,
    },
    holder: {
      position: 'relative',
      display: 'flex',
      flexDirection: 'column',
      flexGrow: 1,
      gap: spacing(3),
      marginTop: -20,
      padding: `${spacing(3)} ${pageMargin('text')}`,
      borderRadius: '24px 24px 0 0',
      background: palette.background.paper,
    },
    completeWrapper: {},
    listDescription: { color: palette.text.secondary },
    linearProgress: { height: 4, marginTop: spacing(-1) },
    quoteGeneralTitle: {},
    animation: { height: 81 },
    offerDescriptionContainer: { color: palette.text.secondary },
    bannerBackground: { background: palette.background.default },
    termsAndConditions: { color: palette.text.secondary, textAlign: 'center' },
    disclaimer: { minHeight: 44, textAlign: 'start' },
    iAgree: { margin: 0, textAlign: 'start', '& .MuiCheckbox-root': { padding: 10 } },
  }
})
