import {
  Actor,
  BaseAlign,
  Color,
  type Engine,
  FadeInOut,
  Font,
  FontUnit,
  ImageSource,
  Label,
  type Scene,
  type Sound,
  TextAlign,
  vec,
} from 'excalibur'
import { whenAborted } from '#shared'
import { loadSound } from '../../../widgets/game-scene.ts'
import { logError } from '../../../widgets/index.ts'
import type { GameSettings } from './game-settings.ts'

/** A text in the middle of the width. Where the screen is narrow it takes several lines. */
export function addText(scene: Scene, text: string, y: number, settings: GameSettings['titlesFontsSettings']): Label {
  const { halfDrawWidth, drawWidth } = scene.engine
  const { family, size, color } = settings
  const font = new Font({
    family,
    size,
    unit: FontUnit.Px,
    textAlign: TextAlign.Center,
    baseAlign: BaseAlign.Middle,
    color: Color.fromHex(color),
  })
  const label = new Label({ text, font, pos: vec(halfDrawWidth, y), z: 3, maxWidth: drawWidth - 32 })
  scene.add(label)
  return label
}

/** A picture there, by its middle. */
export async function addPicture(scene: Scene, address: string, x: number, y: number, z: number, scale = 1) {
  const image = new ImageSource(address)
  await image.load()
  const { width, height } = image
  const actor = new Actor({ pos: vec(x, y), width, height, z, scale: vec(scale, scale) })
  actor.graphics.use(image.toSprite())
  scene.add(actor)
  return actor
}

/** A sound that ends with the game. */
export async function openSound(address: string, volume: number, signal: AbortSignal): Promise<Sound> {
  const sound = await loadSound(address, { volume })
  whenAborted(signal, () => sound.stop())
  return sound
}

/** Plays a sound beside whatever happens. The game goes on without one that is missing. */
export function accompany(address: string, volume: number, signal: AbortSignal): void {
  openSound(address, volume, signal).then(
    sound => void (signal.aborted || sound.play()),
    error => logError('A sound is missing', error),
  )
}

/** Between two scenes, in milliseconds. */
const fade = 1000

export function goTo(game: Engine, scene: string, sceneActivationData?: unknown): Promise<void> {
  return game.goToScene(scene, {
    sceneActivationData,
    sourceOut: new FadeInOut({ duration: fade, direction: 'out', color: Color.Black }),
    destinationIn: new FadeInOut({ duration: fade, direction: 'in', color: Color.Black }),
  })
}
