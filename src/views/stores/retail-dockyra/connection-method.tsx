import { Link, Typography } from '@mui/material'
import type { ConnectionType, StoreConnectionMethod, StoreDevice } from '#contracts/stores'
import { PairingDisplay } from '#shared'
import { CustomHoverButton } from '../../widgets/buttons/custom-hover-button.tsx'
import { QrCode } from '../../widgets/codes/qr-code.tsx'
import { CodeField } from '../code-field.tsx'
import { UsbConnectionIcon } from './connection-icons.tsx'
import { formatCode } from './format-code.ts'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

interface MethodProps {
  method: StoreConnectionMethod
  device: StoreDevice
}

/** How each way to connect names the phone that comes by it. */
const connectionTypes: { [Type in PairingDisplay]?: ConnectionType } = {
  [PairingDisplay.ShowQR]: 'qr',
  [PairingDisplay.USB]: 'usb',
  [PairingDisplay.ShowCode]: 'code',
}

/** One way to connect a phone: what to plug in, to scan, to read out or to enter. */
export function ConnectionMethod({ method, device }: MethodProps) {
  const { classes, cx } = useRetailDockyraStyles()
  const { type, caption, image, code, input } = method
  const isWaiting =
    (connectionTypes[type] !== undefined && device.connectionType === connectionTypes[type]) ||
    (type === PairingDisplay.ShowQR && !image) ||
    (type === PairingDisplay.ShowCode && !code) ||
    (type === PairingDisplay.EnterCode && Boolean(input?.input?.disabled))
  return (
    <section className={classes.connectionMethod}>
      <div className={cx(classes.circle, isWaiting && classes.connectionLoader)}>
        <Picture method={method} device={device} />
      </div>
      <Typography className={classes.codeCaption}>{caption}</Typography>
      {type === PairingDisplay.USB && <UsbHelp />}
    </section>
  )
}

function Picture({ method }: MethodProps) {
  const { classes, theme } = useRetailDockyraStyles()
  const { type, image, code, timeoutDuration, codeResetCaption } = method
  switch (type) {
    case PairingDisplay.ShowQR:
      return image ? (
        <QrCode value={JSON.stringify({ id: image.id })} size={132} className={classes.qrBackground} />
      ) : null
    case PairingDisplay.USB:
      return <UsbConnectionIcon palette={theme.palette} svgProps={{ width: 64, height: 64 }} />
    case PairingDisplay.ShowCode:
      return code ? (
        <>
          <span className={classes.code}>{formatCode(code)}</span>
          {timeoutDuration && codeResetCaption && <Typography variant="caption">{codeResetCaption}</Typography>}
        </>
      ) : null
    case PairingDisplay.EnterCode:
      return <CodeEntry method={method} />
    default:
      return null
  }
}

function CodeEntry({ method }: { method: StoreConnectionMethod }) {
  const { classes } = useRetailDockyraStyles()
  const { props, tab, activeRole, code, typeCode } = useStore()
  const { id, connectButtonCaption = '', input } = method
  if (!input?.input) return null
  const connect = () =>
    props.event('connectionMethodEnterCode', {
      id,
      tabId: tab.id,
      activeRole,
      connectButtonSelected: connectButtonCaption,
      enteredCode: code,
    })
  return (
    <form
      className={classes.codeInputContainer}
      onSubmit={event => {
        event.preventDefault()
        connect()
      }}
    >
      <CodeField size="small" field={input.input} code={code} onCode={typeCode} className={classes.codeInput} />
      <CustomHoverButton type="submit" variant="outlined" className={classes.enterCodeBtn} disabled={!code}>
        {connectButtonCaption}
      </CustomHoverButton>
    </form>
  )
}

function UsbHelp() {
  const { classes } = useRetailDockyraStyles()
  const { props, tab } = useStore()
  const { usb_connection_help_caption: caption } = props.strings
  if (!caption) return null
  return (
    <Link
      component="button"
      className={classes.usbConnectionHelpButtonText}
      onClick={() => props.event('usbConnectionHelp', { tabId: tab.id })}
    >
      {caption}
    </Link>
  )
}
