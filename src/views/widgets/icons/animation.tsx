import type { AnimationItem, LottiePlayer } from 'lottie-web'
import { type CSSProperties, useEffect, useEffectEvent, useRef } from 'react'
import type { IconDescriptor } from '#contracts'
import { debugLog } from '#shared'

const log = debugLog('qor:views:animation')

/** Whether a configured icon moves, as views can show it that play animations. */
export function isAnimation(icon: IconDescriptor | undefined): icon is IconDescriptor {
  return icon !== undefined && (icon.iconType === 'tsx' || icon.icon.endsWith('.json'))
}

interface AnimationProps {
  /** The address of an animation, or the animation itself: JSON written with single quotes. */
  source: string
  className?: string | undefined
  style?: CSSProperties | undefined
  /** Draws all of it in one colour. */
  color?: string | undefined
  /** Plays it over and over. Otherwise it stops at its last picture … */
  loop?: boolean
  /** … and says so. */
  onDone?: () => void
}

/** Plays a vector animation. Customers who want less motion see a picture from the middle of it, for as long as it would play. */
export function Animation({ source, className, style, color, loop = true, onDone }: AnimationProps) {
  const box = useRef<HTMLDivElement>(null)
  const finish = useEffectEvent(() => onDone?.())
  useEffect(() => {
    let animation: AnimationItem | undefined
    let isGone = false
    import('lottie-web/build/player/lottie_light')
      .then(({ default: player }) => {
        if (isGone || !box.current) return
        animation = play(player, source, box.current, loop, finish)
        if (color) animation.addEventListener('DOMLoaded', () => paint(box.current, color))
      })
      .catch(error => {
        log('An animation could not be played: %o', error)
        if (!isGone) finish()
      })
    return () => {
      isGone = true
      animation?.destroy()
    }
  }, [source, loop, color])
  return <div ref={box} className={className} style={style} aria-hidden />
}

function paint(container: HTMLElement | null, color: string): void {
  for (const shape of container?.querySelectorAll<SVGElement>('path') ?? []) {
    for (const part of ['fill', 'stroke'] as const) {
      if (shape.getAttribute(part) && shape.getAttribute(part) !== 'none') shape.style[part] = color
    }
  }
}

function play(
  player: LottiePlayer,
  source: string,
  container: HTMLElement,
  loop: boolean,
  onDone: () => void,
): AnimationItem {
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
  const animation = player.loadAnimation({
    container,
    renderer: 'svg',
    loop,
    autoplay: !isStill,
    ...(/\.(json|lottie)$/i.test(source) ? { path: source } : { animationData: readAnimation(source) }),
  })
  animation.addEventListener('complete', onDone)
  animation.addEventListener('data_failed', onDone)
  if (isStill) {
    animation.addEventListener('DOMLoaded', () => {
      animation.goToAndStop(animation.totalFrames / 2, true)
      if (!loop) setTimeout(onDone, animation.getDuration() * 1000)
    })
  }
  return animation
}

function readAnimation(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return JSON.parse(text.replaceAll("'", '"'))
  }
}
