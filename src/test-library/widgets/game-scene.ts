import {
  Animation,
  type AnimationStrategy,
  type Engine,
  ImageSource,
  type Scene,
  ScreenElement,
  Sound,
  SpriteSheet,
  vec,
} from 'excalibur'

// What the scenes of games load. The game engine comes along, so only games import this file.

/** An animation whose pictures lie in the cells of one large picture, row by row from the top left. */
export interface SpriteSheetSpec {
  image: string
  rows: number
  cols: number
  /** Of a cell, in pixels. */
  spriteWidth: number
  spriteHeight: number
  spacing?: Parameters<typeof SpriteSheet.fromImageSource>[0]['spacing']
  numOfFrames: number
  /** How long each picture shows, in milliseconds. */
  animationSpeed: number
}

/** Fills the screen behind everything else with a picture, as soon as that is there. */
export function setupBackground(scene: Scene, game: Engine, address: string): ScreenElement {
  const { drawWidth: width, drawHeight: height } = game
  const background = new ScreenElement({ x: 0, y: 0, z: -1, width, height, anchor: vec(0, 0) })
  const image = new ImageSource(address)
  image.load().then(
    () => {
      const sprite = image.toSprite()
      const scale = Math.max(width / image.width, height / image.height)
      sprite.scale = vec(scale, scale)
      background.graphics.use(sprite)
      scene.add(background)
    },
    () => {
      // The game is played before its plain colour then.
    },
  )
  return background
}

/** A sound, loaded. The volume goes from 0 to 1. */
export async function loadSound(address: string, { volume, loop }: { volume?: number; loop?: boolean } = {}) {
  const sound = new Sound(address)
  if (volume !== undefined) sound.volume = volume
  if (loop !== undefined) sound.loop = loop
  await sound.load()
  return sound
}

export async function loadAnimation(spec: SpriteSheetSpec, strategy?: AnimationStrategy): Promise<Animation> {
  const { rows, cols: columns, spriteWidth, spriteHeight, spacing, numOfFrames, animationSpeed } = spec
  const image = new ImageSource(spec.image)
  await image.load()
  const grid = { rows, columns, spriteWidth, spriteHeight }
  const sheet = SpriteSheet.fromImageSource({ image, grid, ...(spacing && { spacing }) })
  return Animation.fromSpriteSheet(sheet, [...Array(numOfFrames).keys()], animationSpeed, strategy)
}
