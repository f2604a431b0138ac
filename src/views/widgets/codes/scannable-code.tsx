import { QRCodeSVG } from 'qrcode.react'
import { lazy, Suspense } from 'react'
import { makeStyles } from 'tss-react/mui'
import { loadPatiently } from '../load-patiently.ts'
import { Markup } from '../text/markup.tsx'

export interface ScannableCodeProps {
  code: string | number
  caption?: string | undefined
  /** "qr", "barcode", "barcode128" or "value". */
  presentationMethod?: string | undefined
  /** Writes the code out, too. */
  showCode?: boolean | undefined
}

const BarCode = lazy(async () => ({ default: (await loadPatiently(() => import('./bar-code.tsx'))).BarCode }))

/** A code for another device to read, or for people. */
export function ScannableCode({ code, caption, presentationMethod, showCode }: ScannableCodeProps) {
  const { classes, theme } = useStyles()
  const text = String(code)
  const dark = theme.palette.mode === 'light' ? theme.palette.primary.dark : theme.palette.text.primary
  return (
    <div className={classes.row}>
      <Markup className={classes.caption} html={caption} />
      {showCode && <span className={classes.code}>{text}</span>}
      {presentationMethod === 'qr' && <QRCodeSVG value={text} fgColor={dark} bgColor="transparent" title={text} />}
      {(presentationMethod === 'barcode' || presentationMethod === 'barcode128') && (
        <Suspense fallback={<span className={classes.bars} />}>
          <BarCode text={text} isCode39={presentationMethod === 'barcode'} color={dark} className={classes.bars} />
        </Suspense>
      )}
      {presentationMethod === 'value' && <span>{text}</span>}
    </div>
  )
}

const useStyles = makeStyles({ name: 'ScannableCode' })(({ spacing }) => ({
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: spacing(1, 2) },
  caption: {},
  code: {},
  bars: { display: 'block', width: 240, maxWidth: '100%', height: 50 },
}))
