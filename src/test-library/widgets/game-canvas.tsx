import { Color, DisplayMode, Engine, FadeInOut, PointerScope, type Scene } from 'excalibur'
import { useEffect, useEffectEvent, useRef } from 'react'
import { logError } from './log.ts'
import { useOnResize } from './use-on-resize.ts'

interface GameCanvasProps {
  /** The game. It is played as long as the canvas is there. */
  scene: Scene
  /** Where the game goes on, by name. */
  others?: Record<string, Scene>
  onStart?(): void
  onFailure(): void
  /** The page is no longer as it was when the game was laid out for it: the phone was turned. */
  onTurn(): void
}

/** A game over the whole page. Like the scenes, it brings the game engine along, so only games import this file. */
export function GameCanvas({ scene, others, onStart, onFailure, onTurn }: GameCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useOnResize(onTurn)
  const begin = useEffectEvent(() => onStart?.())
  const fail = useEffectEvent((error: unknown) => {
    logError('The game could not start', error)
    onFailure()
  })
  useEffect(() => {
    if (!canvas.current) return
    let isGone = false
    const game = new Engine({
      canvasElement: canvas.current,
      width: window.innerWidth,
      height: window.innerHeight,
      displayMode: DisplayMode.FitContainerAndFill,
      backgroundColor: Color.Black,
      pointerScope: PointerScope.Canvas,
      grabWindowFocus: false,
      suppressPlayButton: true,
      suppressConsoleBootMessage: true,
      scenes: { main: scene, ...others },
    })
    const inTransition = new FadeInOut({ duration: 1000, direction: 'in', color: Color.Black })
    game.start('main', { inTransition }).then(
      () => isGone || begin(),
      error => isGone || fail(error),
    )
    return () => {
      isGone = true
      game.stop()
      game.dispose()
    }
  }, [scene, others])
  return (
    <div style={{ position: 'absolute', inset: 0, touchAction: 'none' }}>
      <canvas ref={canvas} style={{ display: 'block' }} />
    </div>
  )
}
