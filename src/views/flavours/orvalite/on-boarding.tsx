/*
 * Renders the welcome page and reports back through event and done. A picture, if there is one,
 * comes first, with the heading laid over it or set below it; then follow the intro items, the
 * quotes and the device details. An active autoDismiss makes it a passing page, which shows no
 * actions and calls done after its interval. The button answers with IntroAction.Continue, the
 * quotes with IntroAction.Summary.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { DeviceInfo } from '../../home/on-boarding/device-info.tsx'
import { Terms } from '../../home/on-boarding/terms.tsx'
import { TradeinQuotes } from '../../home/on-boarding/tradein-quotes.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useTimeout } from '../../widgets/use-timeout.ts'

/** Welcomes a new customer on one page: a picture, what there is to expect, and one way on. */
export function OrvaliteOnBoarding(props: ViewProps<OnBoardingView>) {
  const { strings, image, logoIcon, introList = [], quotes, deviceInfo, autoDismiss, done, event } = props
  const { classes, cx } = useStyles()
  const isPassing = autoDismiss?.active ?? false
  // Told through a timer of 0 and not while rendering, when a parent must not be made to change
  // its state.
  useTimeout(() => event('finishSplash', null), 0)
  // Hooks must run in every render, so the case is put into the delay, which is undefined unless
  // autoDismiss is active. This done carries no action, which sets it apart from a press.
  useTimeout(() => done(), isPassing ? autoDismiss?.interval : undefined)

  const isInImage = image?.showTitleInImage === true
  // Built once and placed in one of two spots: inside the picture's box if isInImage, else after
  // it. Without an image isInImage is false, so the heading is still shown, but without the logo.
  const heading = (
    <div className={cx(classes.heading, isInImage && classes.inImage)}>
      {image && <Icon icon={logoIcon} classesIcon={classes.logo} />}
      <Markup component="h2" variant="h1" className={classes.title} html={strings.title} />
      <Markup component="p" className={classes.description} html={strings.description} />
    </div>
  )
  return (
    <Page
      classes={{ content: classes.content }}
      actions={
        !isPassing && (
          <>
            <Button variant="contained" onClick={() => done({ action: IntroAction.Continue })}>
              <Markup html={strings.button_caption} />
            </Button>
            <Terms {...props} className={classes.terms} />
          </>
        )
      }
    >
      {image && (
        <div className={cx(classes.image, isInImage ? classes.behindTitle : classes.aboveTitle)}>
          <Icon icon={image} materialProps={{ fontSize: 'inherit' }} />
          {isInImage && heading}
        </div>
      )}
      {!isInImage && heading}
      <ul className={classes.introList}>
        {introList.map((item, index) => (
          <li key={item.id ?? `${index}`}>
            <Icon icon={slideIcon(item)} classesIcon={classes.icon} />
            <Markup component="p" variant="h4" className={classes.intro} html={item.title ?? item.description} />
            <Markup
              component="p"
              className={classes.secondary}
              html={item.title ? item.description : item.secondaryDescription}
            />
          </li>
        ))}
      </ul>
      {quotes && <TradeinQuotes {...props} quotes={quotes} done={() => done({ action: IntroAction.Summary })} />}
      {deviceInfo?.details && (
        <DeviceInfo details={deviceInfo.details} title={strings.onboarding_device_details_title} />
      )}
    </Page>
  )
}

/**
 * For a title in the picture, the shared grid area 1 / 1 lays picture and heading over each other.
 * The picture's height of 0 adds nothing to the row, so the heading alone sets it, at 200 or more,
 * and minHeight stretches the picture to fill that.
 */
const useStyles = makeStyles({ name: 'OnBoarding' })(({ palette, shape, spacing }) => ({
  content: { gap: spacing(2), paddingTop: spacing(2.5) },
  image: {
    display: 'grid',
    overflow: 'hidden',
    borderRadius: shape.borderRadius,
    color: palette.primary.main,
    fontSize: 96,
    textAlign: 'center',
    '& > *': { gridArea: '1 / 1' },
  },
  aboveTitle: { '& > img': { width: '100%', maxHeight: 260, objectFit: 'contain' } },
  /** As high as the texts need. */
  behindTitle: { '& > img': { width: '100%', height: 0, minHeight: '100%', objectFit: 'cover' } },
  heading: { textAlign: 'center' },
  /** The shade keeps the texts readable, whatever the picture. */
  inImage: {
    minHeight: 200,
    padding: spacing(3.25, 3),
    background: 'rgb(0 0 0 / 60%)',
    color: palette.common.white,
    fontSize: 16,
  },
  logo: { maxWidth: 120, maxHeight: 40 },
  title: { color: 'inherit' },
  description: { marginTop: 14 },
  introList: {
    display: 'grid',
    flex: '1 0 auto',
    gap: spacing(3),
    margin: 0,
    padding: 0,
    listStyle: 'none',
    textAlign: 'center',
  },
  icon: { maxWidth: 24, maxHeight: 24, color: palette.primary.main },
  intro: { color: palette.primary.main },
  secondary: { color: palette.text.secondary },
  terms: { color: palette.text.secondary },
}))
