import { lazy, Suspense } from 'react'
import { makeStyles } from 'tss-react/mui'
import { loadPatiently } from '../load-patiently.ts'
import { Markup } from '../text/markup.tsx'
import { inkOf, QrCode } from './qr-code.tsx'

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
  return (
    <div className={classes.row}>
      <Markup className={classes.caption} html={caption} />
      {showCode && <span className={classes.code}>{text}</span>}
      {presentationMethod === 'qr' && <QrCode value={text} size={128} />}
      {(presentationMethod === 'barcode' || presentationMethod === 'barcode128') && (
        <span className={classes.paper}>
          <Suspense fallback={<span className={classes.bars} />}>
            <BarCode
              text={text}
              isCode39={presentationMethod === 'barcode'}
              color={inkOf(theme.palette)}
              className={classes.bars}
            />
          </Suspense>
        </span>
      )}
      {presentationMethod === 'value' && <span>{text}</span>}
    </div>
  )
}

const useStyles = makeStyles({ name: 'ScannableCode' })(({ palette, spacing }) => ({
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: spacing(1, 2) },
  caption: {},
  code: {},
  paper: { maxWidth: '100%', padding: spacing(1.5), borderRadius: 3, background: palette.common.white },
  bars: { display: 'block', width: 240, maxWidth: '100%', height: 50 },
}))
