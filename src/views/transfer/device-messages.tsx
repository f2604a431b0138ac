/*
 * Draws full-page instructions for things to do on a phone. Four exported views share one private
 * component and differ in their style name and in the glyph or picture they pass. Each calls its
 * own style hook and hands the classes down, so a theme can style one view without touching the
 * others.
 */
import { makeStyles } from 'tss-react/mui'
import type { DeviceMessageView } from '#contracts/transfer'
import type { ViewProps } from '../display/view-props.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

const trustPicture = './images/AppleTrustApprovePendingImage.png'

/** The styles of one of these views. Each has a name of its own in the theme. */
const messageStyles = (name: string) => makeStyles({ name })({ container: {}, instructions: {} })

/**
 * Created once, at module level; building a style hook during a render would make a new one each
 * time.
 */
const useToggleStyles = messageStyles('AndroidToggleUSBDebugging')
const useLaunchStyles = messageStyles('AppleLaunchAgent')
const useTrustStyles = messageStyles('AppleTrustMessage')
const useConnectStyles = messageStyles('ConnectDeviceMessage')

type Props = ViewProps<DeviceMessageView>

export function AndroidToggleUSBDebugging(props: Props) {
  // The classes come after the spread, so they win over any in the props.
  return <DeviceMessage {...props} classes={useToggleStyles().classes} glyph="phonelink_setup" />
}

export function AppleLaunchAgent(props: Props) {
  return <DeviceMessage {...props} classes={useLaunchStyles().classes} glyph="touch_app" />
}

export function AppleTrustMessage(props: Props) {
  return <DeviceMessage {...props} classes={useTrustStyles().classes} picture={trustPicture} />
}

export function ConnectDeviceMessage(props: Props) {
  return <DeviceMessage {...props} classes={useConnectStyles().classes} glyph="usb" />
}

/**
 * Callers here pass either a glyph or a picture; both are optional, and with neither the text
 * stands alone.
 */
interface DeviceMessageProps extends Props {
  classes: Record<'container' | 'instructions', string>
  glyph?: string
  picture?: string
}

/** One thing to do on the phone, in the middle of the screen. */
function DeviceMessage({ instruction, classes, glyph, picture }: DeviceMessageProps) {
  // A glyph goes above the instruction, a picture below it. The empty alt marks the picture as
  // decoration, so the instruction must make sense without it.
  return (
    <Page isCentred classes={{ root: classes.container }}>
      {glyph && <MaterialIcon icon={glyph} color="primary" style={{ fontSize: 72 }} />}
      <Markup component="h2" variant="h2" className={classes.instructions} html={instruction} />
      {picture && <img src={picture} alt="" style={{ width: 280, maxWidth: '100%' }} />}
    </Page>
  )
}
