import { type CSSProperties, useState } from 'react'
import { Animation } from '#views/widgets'

interface ImageProps {
  /** The address of a picture or of an animation, or the text of a JSON vector animation. */
  src: string | undefined
  className?: string | undefined
  style?: CSSProperties
  /** An animation plays again and again. */
  loop?: boolean
  /** An animation that plays once leaves the page then. */
  removeOnDone?: boolean
  /** With `preferMask` only the outline is drawn, filled with this colour. */
  maskColor?: string
  preferMask?: boolean
  /** What it shows, where it says something that the text around it doesn't. */
  alt?: string
}

/** A configured picture or animation. It shows once it has loaded, and not at all if that fails. */
export function Image(props: ImageProps) {
  const { src, className, style, loop = true, removeOnDone = false, maskColor, preferMask, alt = '' } = props
  const [shown, setShown] = useState<string>()
  const [over, setOver] = useState<string>()
  if (!src || src === over) return null
  const mask = preferMask ? maskColor : undefined
  if (isAnimation(src)) {
    const onDone = () => removeOnDone && setOver(src)
    return <Animation source={src} className={className} style={style} color={mask} loop={loop} onDone={onDone} />
  }
  const picture = (
    <img
      src={src}
      alt={alt}
      className={className}
      style={{ ...style, ...(src !== shown && { visibility: 'hidden' }), ...(mask && { opacity: 0 }) }}
      onLoad={() => setShown(src)}
      onError={() => setOver(src)}
    />
  )
  if (!mask) return picture
  const outline = `url("${src.replaceAll('"', '%22')}") center / contain no-repeat`
  return <span style={{ display: 'inline-flex', background: mask, mask: outline, WebkitMask: outline }}>{picture}</span>
}

function isAnimation(src: string): boolean {
  return /^\s*\{|\.(json|lottie)$/i.test(src)
}
