import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ConnectFromDeviceView } from '#contracts/transfer'
import { RemoteConnectionInputKind as Kind, RemoteConnectionState as State } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { ConnectionNotice } from '../../transfer/connection-notice.tsx'
import { codeLength, MaskInput } from '../../widgets/codes/mask-input.tsx'
import { SpokenCode } from '../../widgets/codes/spoken-code.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { CustomLoader } from '../../widgets/layout/custom-loader.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'

type Props = ViewProps<ConnectFromDeviceView>

/** Shows or takes the code of a session with somebody who helps, and how the connection is doing. */
export function TessalineConnectFromDevice(props: Props) {
  const { connectionState = State.Pending, logo } = props
  const { classes } = useStyles()
  const Stage = stages[connectionState] ?? WayToConnect
  return (
    // Each stage is a page of its own, for those who hear it.
    <Page
      key={Stage.name}
      classes={{ root: classes.container, content: classes.wrapper }}
      actions={<WayOut {...props} />}
    >
      <Stage {...props} />
      <Icon icon={logo} classesIcon={classes.logo} />
    </Page>
  )
}

const stages: Partial<Record<string, typeof WayToConnect>> = {
  [State.Connecting]: Connecting,
  [State.Connected]: Connected,
  [State.Disconnected]: Disconnected,
}

function WayToConnect({ connectionState, title, description, data, strings = {}, icons, event }: Props) {
  const { classes, cx } = useStyles()
  const { code, errorCaption, input, showQrButton, type } = data ?? {}
  return (
    <>
      <div>
        <Markup
          component="h2"
          className={cx(classes.largeTitle, isAppleDevice() && classes.iosLargeTitle)}
          html={title}
        />
        <Markup component="p" className={classes.description} html={description} />
      </div>
      {connectionState === State.ConnectionError && (
        <ConnectionNotice icon={{ icon: 'link_off' }} text={strings.connection_lost_caption} />
      )}
      {connectionState === 'noInternet' ? (
        <ConnectionNotice icon={icons?.noInternet} text={strings.remote_connection_no_internet_caption} />
      ) : type === Kind.Code ? (
        <>
          <div className={classes.codeContainer}>
            {code ? <SpokenCode code={code} className={classes.code} /> : <CustomLoader size={24} color="inherit" />}
          </div>
          {showQrButton && (
            <Button
              variant="contained"
              disabled={!code}
              startIcon={<MaterialIcon icon="qr_code" />}
              className={classes.scanQrButton}
              onClick={() => event('scanQR')}
            >
              <Markup html={strings.scan_qr_caption} />
            </Button>
          )}
        </>
      ) : (
        type === Kind.TextField && (
          <MaskInput
            input={input}
            errorCaption={errorCaption}
            eventHandler={entry => entry.length === codeLength && event('enterCode', entry)}
          />
        )
      )}
    </>
  )
}

function Connecting({ strings = {} }: Props) {
  const { classes } = useStyles()
  return (
    <div role="status" className={classes.status}>
      <CustomLoader size={60} color="primary" />
      <Markup component="h2" variant="h2" html={strings.connection_status_title} />
      <Markup component="p" className={classes.description} html={strings.connection_status_description} />
    </div>
  )
}

function Connected({ connectedState = {}, showTimeline, children }: Props) {
  const { classes } = useStyles()
  const { image, connectedCaption, title, description } = connectedState
  return (
    <>
      <div role="status" className={classes.status}>
        <Icon icon={image} classesIcon={classes.connectedIcon} />
        <Markup component="p" variant="h5" html={connectedCaption} />
        {!showTimeline && (
          <>
            <Markup component="h2" variant="h2" html={title} />
            <Markup component="p" className={classes.description} html={description} />
          </>
        )}
      </div>
      {showTimeline && <div className={classes.childrenWrapper}>{children}</div>}
    </>
  )
}

function Disconnected({ connectedState = {}, strings = {} }: Props) {
  const { classes } = useStyles()
  return (
    <div role="status" className={classes.status}>
      <Icon icon={connectedState.image} classesIcon={classes.disconnectedIcon} />
      <Markup component="h2" variant="h2" html={strings.connection_status_title} />
      <Markup component="p" className={classes.description} html={strings.connection_status_description} />
    </div>
  )
}

function WayOut({ connectionState, connectedState, strings, event, done }: Props) {
  const isConnected = connectionState === State.Connected
  const caption = isConnected ? connectedState?.disconnectButtonCaption : strings?.exit_button_caption
  if (!caption || (!isConnected && connectionState !== State.Disconnected)) return null
  return (
    <Button fullWidth variant="outlined" onClick={() => (isConnected ? event('disconnect') : done())}>
      <Markup html={caption} />
    </Button>
  )
}

const useStyles = makeStyles({ name: 'ConnectFromDevice' })(({ palette, shape, spacing }) => ({
  container: {},
  wrapper: { gap: spacing(3) },
  largeTitle: { fontSize: '1.25rem', fontWeight: 700 },
  iosLargeTitle: { fontSize: '1.125rem' },
  description: { marginTop: spacing(1), color: palette.text.secondary },
  codeContainer: {
    display: 'grid',
    placeItems: 'center',
    minHeight: 88,
    borderRadius: shape.borderRadius,
    background: palette.secondary.main,
    color: palette.secondary.contrastText,
  },
  code: { color: 'inherit' },
  scanQrButton: { alignSelf: 'center' },
  status: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    marginTop: spacing(4),
    textAlign: 'center',
  },
  connectedIcon: { maxWidth: 60, color: palette.success.main, 'span&': { fontSize: 60 } },
  disconnectedIcon: { maxWidth: 60, color: palette.text.secondary, 'span&': { fontSize: 60 } },
  childrenWrapper: { position: 'relative', flex: '1 0 320px' },
  logo: {
    alignSelf: 'center',
    maxWidth: 96,
    marginTop: 'auto',
    color: palette.primary.main,
    'span&': { fontSize: 64 },
  },
}))
