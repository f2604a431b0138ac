import { alpha, Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ConnectFromDeviceView, ConnectionData, ConnectionStrings } from '#contracts/transfer'
import { RemoteConnectionInputKind as Kind, RemoteConnectionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { codeLength, MaskInput } from '../widgets/codes/mask-input.tsx'
import { QrCode } from '../widgets/codes/qr-code.tsx'
import { SpokenCode } from '../widgets/codes/spoken-code.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { CustomLoader } from '../widgets/layout/custom-loader.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { useArrival } from '../widgets/layout/use-arrival.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { ConnectionNotice } from './connection-notice.tsx'

type Props = ViewProps<ConnectFromDeviceView>

/** Shows or takes a code until the other side is there, and then that it is. */
export function ConnectFromDevice(props: Props) {
  const isConnected = props.connectionState === RemoteConnectionState.Connected
  return isConnected ? <OpenConnection key="open" {...props} /> : <WayToConnect key="way" {...props} />
}

function WayToConnect({ connectionState, title, description, data, strings = {}, icons, logo, event }: Props) {
  const { classes } = useStyles()
  const isOffline = connectionState === 'noInternet'
  const wasLost = connectionState === RemoteConnectionState.ConnectionError
  return (
    <Page isCentred classes={{ root: classes.container }}>
      <Icon icon={logo} classesIcon={classes.logo} />
      <div>
        <Markup component="h2" variant="h2" className={classes.title} html={title} />
        <Markup component="p" className={classes.description} html={description} />
      </div>
      {wasLost && <ConnectionNotice icon={{ icon: 'link_off' }} text={strings.connection_lost_caption} />}
      {isOffline ? (
        <ConnectionNotice icon={icons?.noInternet} text={strings.remote_connection_no_internet_caption} />
      ) : (
        data && <Method data={data} strings={strings} event={event} />
      )}
    </Page>
  )
}

interface MethodProps {
  data: ConnectionData
  strings: ConnectionStrings
  event: Props['event']
}

function Method({ data, strings, event }: MethodProps) {
  const { classes } = useStyles()
  const { type, qr, input, errorCaption, code, codeResetCaption, showQrButton } = data
  const scan = (
    <Button variant={type === Kind.Camera ? 'contained' : 'text'} onClick={() => event('scanQR')}>
      <Markup html={strings.scan_qr_caption} />
    </Button>
  )
  if (type === Kind.TextField) {
    return (
      <MaskInput
        input={input}
        errorCaption={errorCaption}
        eventHandler={entry => entry.length === codeLength && event('enterCode', entry)}
      />
    )
  }
  if (type === Kind.Camera) {
    return (
      <>
        <ConnectionNotice icon={{ icon: 'error_outline' }} text={errorCaption} />
        {scan}
      </>
    )
  }
  const isReady = type === Kind.QR ? qr?.id : code
  return (
    <>
      <div className={classes.code} aria-live="polite">
        {!isReady && <CustomLoader size={24} color="primary" />}
        {isReady && (type === Kind.QR ? <QrCode value={isReady} size={180} /> : <SpokenCode code={isReady} />)}
      </div>
      <div className={classes.resetTime}>
        <Markup variant="body2" className={classes.description} html={codeResetCaption} />
      </div>
      {showQrButton && scan}
    </>
  )
}

function OpenConnection({ connectedState = {}, showTimeline, children, event, done }: Props) {
  const { classes } = useStyles()
  const { logoIcon, title, description, connectedIllustration, image } = connectedState
  const disconnect = () => {
    event('disconnect')
    done()
  }
  return (
    <div ref={useArrival()} className={classes.connected}>
      {showTimeline ? (
        <div className={classes.timeline}>{children}</div>
      ) : (
        <div className={classes.picture}>
          <Icon icon={logoIcon} classesIcon={classes.logo} />
          <div>
            <Markup component="h2" variant="h2" className={classes.title} html={title} />
            <Markup component="p" className={classes.description} html={description} />
          </div>
          {connectedIllustration && <img src={connectedIllustration} alt="" className={classes.illustration} />}
        </div>
      )}
      <div className={classes.bar}>
        <Icon icon={image} classesIcon={classes.barIcon} />
        <Markup
          component="p"
          role="status"
          variant="h5"
          className={classes.barText}
          html={connectedState.connectedCaption}
        />
        <Button onClick={disconnect}>
          <Markup html={connectedState.disconnectButtonCaption} />
        </Button>
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'ConnectFromDevice' })(({ palette, spacing }) => ({
  container: {},
  logo: { maxWidth: 96, color: palette.primary.main, 'span&': { fontSize: 64 } },
  title: {},
  description: { marginTop: spacing(1), color: palette.text.secondary },
  /** Keeps its height while a new code is on its way. */
  code: { display: 'grid', placeItems: 'center', minHeight: 72 },
  /** Comes after the code, which stays where it is. */
  resetTime: { minHeight: '1.5rem' },
  connected: { position: 'absolute', inset: 0, display: 'flex', flexDirection: 'column' },
  timeline: { position: 'relative', flex: 1, overflow: 'hidden auto' },
  picture: {
    flex: 1,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'safe center',
    gap: spacing(3),
    overflow: 'hidden auto',
    padding: spacing(4, 3),
    background: palette.background.default,
    textAlign: 'center',
  },
  illustration: { width: 250, maxWidth: '80%' },
  bar: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing(1),
    padding: spacing(1, 1, 1, 2.5),
    borderTop: `1px solid ${palette.success.light}`,
    background: `linear-gradient(${alpha(palette.success.main, 0.12)} 0 100%), ${palette.background.paper}`,
  },
  barIcon: { color: palette.success.main },
  barText: { flex: '1 0 auto', color: palette.success.main },
}))
