/*
 * Puts two phones in touch by a code, with one panel for each way to show or take it. The panels
 * are sorted, and a switch on the panel type picks the widget for each. Typed codes go through a
 * length check and leave as an event. Scanned codes either take that same route or finish the view
 * at once, depending on dismissOnCodeDetected.
 */
import { makeStyles } from 'tss-react/mui'
import type { PairingExecuteView, PairingPanel } from '#contracts/transfer'
import { inOrder, PairingMethod } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CodeScanner } from '../trade-in/code-scanner.tsx'
import { codeLength, MaskInput } from '../widgets/codes/mask-input.tsx'
import { QrCode } from '../widgets/codes/qr-code.tsx'
import { SpokenCode } from '../widgets/codes/spoken-code.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type Props = ViewProps<PairingExecuteView>

/** Shows this phone's code or takes the other one's, each way in a panel of its own. */
export function PairingExecute({ pairingMethods, strings, dismissOnCodeDetected, done, event }: Props) {
  const { classes } = useStyles()
  // Text of any other length is dropped without a word, so a half-typed code sends no event.
  const check = (code: string, type: PairingMethod) => {
    if (code.length === codeLength) event('codeReceived', { code, type })
  }
  // Only an explicit false keeps the view open and sends an event. Left undefined, the first scan
  // calls done, and the length check doesn't apply on that route.
  const scan = (code: string) => {
    if (dismissOnCodeDetected === false) check(code, PairingMethod.ScanQR)
    else done({ code, type: PairingMethod.ScanQR })
  }
  // Position is counted after sorting, so the first panel on the page has no "or" above it,
  // whatever its order value. Two panels give one "or", on the second.
  return (
    <Page classes={{ root: classes.container, content: classes.panels }}>
      {inOrder(pairingMethods).map((panel, position) => (
        <section key={panel.id} className={classes.panel}>
          {position > 0 && <Markup variant="body2" className={classes.or} html={strings.orCaption} />}
          <Markup component="h2" variant="h3" html={panel.caption} />
          <Method panel={panel} onTyped={code => check(code, PairingMethod.EnterCode)} onScanned={scan} />
        </section>
      ))}
    </Page>
  )
}

interface MethodProps {
  panel: PairingPanel
  onTyped(code: string): void
  onScanned(code: string): void
}

/**
 * Switching on the type narrows panel.data to the shape for that method. The two cases that show a
 * code ignore the callbacks.
 */
function Method({ panel: { data: panel }, onTyped, onScanned }: MethodProps) {
  switch (panel.type) {
    case PairingMethod.EnterCode:
      return <MaskInput {...panel.data} eventHandler={onTyped} />
    case PairingMethod.ScanQR:
      return <Camera {...panel.data} onScanned={onScanned} />
    case PairingMethod.ShowQR:
      return <QrCode value={panel.data.code} size={134} />
    case PairingMethod.ShowCode:
      return <SpokenCode code={panel.data.code} />
    default:
      // A type not listed here leaves the panel with its caption and nothing below.
      return null
  }
}

/**
 * Picks the scanning member out of the union of panel data, so these props follow the contract.
 */
type CameraProps = Extract<PairingPanel['data'], { type: PairingMethod.ScanQR }>['data'] &
  Pick<MethodProps, 'onScanned'>

function Camera({ disabled = false, errorCaption, qrOverlayImage, onScanned }: CameraProps) {
  const { classes } = useStyles()
  // When disabled, the scanner isn't mounted at all, but the dark frame and the overlay stay, and
  // the layout doesn't jump.
  return (
    <div className={classes.camera}>
      {!disabled && <CodeScanner errorCaption={errorCaption} onScan={onScanned} />}
      {qrOverlayImage && <img src={qrOverlayImage} alt="" className={classes.overlay} />}
    </div>
  )
}

/**
 * The camera is a square half as high as the window, at least 240 pixels, but no wider than its
 * panel: a window 800 high gives 400, one 400 high gives 240, and a panel of 360 caps the first at
 * 360. Panels grow to share the height and don't shrink below their content.
 */
const useStyles = makeStyles({ name: 'PairingExecute' })(({ palette, shape, spacing }) => ({
  container: {},
  /** They share the height; where that is low, the page scrolls. */
  panels: { paddingBlock: 0 },
  panel: {
    position: 'relative',
    flex: '1 0 auto',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(2.5),
    padding: spacing(5, 0),
    textAlign: 'center',
    '& + &': { borderTop: `1px solid ${palette.divider}` },
  },
  camera: {
    position: 'relative',
    display: 'flex',
    width: 'min(100%, max(50vh, 240px))',
    aspectRatio: '1',
    borderRadius: shape.borderRadius,
    overflow: 'hidden',
    background: palette.grey[900],
  },
  overlay: { position: 'absolute', inset: 0, width: '100%' },
  /** Sits on the line between two panels. */
  or: {
    position: 'absolute',
    top: 0,
    padding: spacing(0.75, 1.5),
    borderRadius: 20,
    background: palette.background.paper,
    color: palette.text.secondary,
    transform: 'translateY(-50%)',
  },
}))
