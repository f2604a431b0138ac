import { code39, code128, drawingSVG } from 'bwip-js/generic'
import { useMemo } from 'react'

interface BarCodeProps {
  text: string
  isCode39: boolean
  color: string
  className: string
}

/** Draws a text as bars: where that kind of code has no signs for it, as the other. One that neither can draw is written out. */
export function BarCode({ text, isCode39, color, className }: BarCodeProps) {
  const drawing = useMemo(() => {
    for (const draw of isCode39 ? [code39, code128] : [code128]) {
      try {
        return draw({ bcid: '', text, height: 10 }, drawingSVG())
      } catch {}
    }
    return undefined
  }, [text, isCode39])
  if (!drawing) return <span style={{ color }}>{text}</span>
  const picture = `url("data:image/svg+xml,${encodeURIComponent(drawing)}") center / 100% 100% no-repeat`
  return <span role="img" aria-label={text} className={className} style={{ background: color, mask: picture }} />
}
