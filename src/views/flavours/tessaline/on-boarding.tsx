import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { DeviceInfo } from '../../home/on-boarding/device-info.tsx'
import { Terms } from '../../home/on-boarding/terms.tsx'
import { TradeinQuotes } from '../../home/on-boarding/tradein-quotes.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { slideIcon } from '../../widgets/icons/slide-icon.ts'
import { IntroLayout } from '../../widgets/layout/intro-layout.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useTimeout } from '../../widgets/use-timeout.ts'

/** A short introduction: a picture, a few points and one way on. */
export function TessalineOnBoarding(props: ViewProps<OnBoardingView>) {
  const { strings, image, introList = [], quotes, deviceInfo, autoDismiss, done } = props
  const { classes } = useStyles()
  const isPassing = autoDismiss?.active ?? false
  useTimeout(() => done(), isPassing ? autoDismiss?.interval : undefined)
  return (
    <IntroLayout
      autoDismissEnabled={isPassing}
      stickyActions
      buttons={[
        {
          caption: strings.button_caption ?? '',
          primary: true,
          onClick: () => done({ action: IntroAction.Continue }),
        },
      ]}
    >
      <div className={classes.wrapper}>
        <Markup component="h1" variant="h1" className={classes.title} html={strings.title} />
        {image?.icon && (
          <div className={classes.imageWrapper}>
            <Icon icon={image} classesIcon={classes.img} />
          </div>
        )}
        {introList.length > 0 && (
          <ul className={classes.list}>
            {introList.map(point => (
              <li key={point.id ?? point.description} className={classes.listItem}>
                <Icon icon={slideIcon(point)} classesIcon={classes.icon} />
                <Markup className={classes.text} html={point.description} />
              </li>
            ))}
          </ul>
        )}
        {quotes && <TradeinQuotes {...props} quotes={quotes} done={() => done({ action: IntroAction.Summary })} />}
        {deviceInfo?.details && (
          <DeviceInfo details={deviceInfo.details} title={strings.onboarding_device_details_title} />
        )}
        {!isPassing && <Terms {...props} className={classes.description} />}
      </div>
    </IntroLayout>
  )
}

const useStyles = makeStyles({ name: 'OnBoarding' })(({ palette, spacing }) => ({
  wrapper: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(3),
    width: 'min(360px, 100%)',
    minHeight: 160,
    margin: '0 auto',
  },
  title: { marginTop: spacing(2), textAlign: 'center' },
  imageWrapper: { display: 'flex', justifyContent: 'center', minHeight: 50 },
  img: { maxWidth: '100%', maxHeight: 220, color: palette.primary.main, 'span&': { fontSize: 96 } },
  list: { display: 'grid', gap: spacing(1.5), margin: 0, padding: 0, listStyle: 'none' },
  listItem: { display: 'grid', gridTemplateColumns: '24px 1fr', gap: spacing(2) },
  icon: { flexShrink: 0, maxWidth: 24, maxHeight: 24, color: palette.primary.main },
  text: { gridColumn: 2, minWidth: 0 },
  description: { color: palette.text.secondary, textAlign: 'center' },
}))
