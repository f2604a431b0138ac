import type { AnimationItem, LottiePlayer } from 'lottie-web'
import { useEffect, useRef } from 'react'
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
}

/** Plays a vector animation over and over. Who wants less motion sees a picture from the middle of it. */
export function Animation({ source, className }: AnimationProps) {
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => {
    let animation: AnimationItem | undefined
    let isGone = false
    import('lottie-web/build/player/lottie_light')
      .then(({ default: player }) => {
        if (!isGone && box.current) animation = play(player, source, box.current)
      })
      .catch(error => log('An animation could not be played: %o', error))
    return () => {
      isGone = true
      animation?.destroy()
    }
  }, [source])
  return <div ref={box} className={className} aria-hidden />
}

function play(player: LottiePlayer, source: string, container: HTMLElement): AnimationItem {
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
  const animation = player.loadAnimation({
    container,
    renderer: 'svg',
    loop: true,
    autoplay: !isStill,
    ...(/\.(json|lottie)$/i.test(source)
      ? { path: source }
      : { animationData: JSON.parse(source.replaceAll("'", '"')) }),
  })
  if (isStill) animation.addEventListener('DOMLoaded', () => animation.goToAndStop(animation.totalFrames / 2, true))
  return animation
}
