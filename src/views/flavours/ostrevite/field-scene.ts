/*
 * Draws a scrolling field with a tree and an animated mascot on a given canvas, and plays sound
 * loops to it. The constructor starts all parts without waiting for them, so pictures and sounds
 * may still be loading when it returns. The parts share the engine, by whose size they are scaled
 * or placed, and the flag isQuiet, which keeps a loop that loads late from starting after
 * endLoops. The owner has to call remove at the end to silence the loops and dispose of the
 * engine.
 */
import {
  Actor,
  Animation,
  AnimationStrategy,
  Color,
  DisplayMode,
  Engine,
  ImageSource,
  range,
  Sound,
  SpriteSheet,
  vec,
} from 'excalibur'
import type { GamificationSettings, SpriteSheetSpecifications } from '#contracts/diagnostics'
import { debugLog } from '#shared'

const log = debugLog('qor:views:fieldScene')

/**
 * The grid has 5 x 10 = 50 frames, as many as numOfFrames. At 33 ms each, one round takes 1650 ms.
 */
const packagedMascot: SpriteSheetSpecifications = {
  image: './images/field-mascot.png',
  rows: 5,
  cols: 10,
  spriteWidth: 175,
  spriteHeight: 310,
  numOfFrames: 50,
  animationSpeed: 33,
}

/** A field that goes by, with someone who bounces along, for as long as the customer waits. */
export class FieldScene {
  private readonly engine: Engine
  private readonly loops = ['./sounds/Field_ambience.mp3', './sounds/Field_mascot_bounce-clock_combined.mp3'].map(
    address => new Sound(address),
  )
  private isQuiet = false

  constructor(
    canvas: HTMLCanvasElement,
    private readonly settings: GamificationSettings,
    /** Nothing moves for customers who want less motion. */
    private readonly isStill: boolean,
  ) {
    this.engine = new Engine({
      canvasElement: canvas,
      width: canvas.parentElement?.clientWidth || window.innerWidth,
      height: canvas.parentElement?.clientHeight || window.innerHeight,
      displayMode: DisplayMode.FitContainer,
      backgroundColor: Color.Transparent,
      suppressPlayButton: true,
      suppressConsoleBootMessage: true,
      suppressHiDPIScaling: false,
    })
    // Each part has its own catch, so a picture that can't be loaded leaves the others in place.
    // The engine must exist by now, as all four use it.
    const parts = [this.addLandscape(), this.addTree(), this.addMascot(), this.play()]
    for (const part of parts) part.catch(error => log('A part of the scene is missing: %O', error))
  }

  /** Whether the loops can be heard. They go on either way. */
  setVolume(isOn: boolean): void {
    for (const loop of this.loops) loop.volume = isOn ? 1 : 0
  }

  endLoops(): void {
    // Meant for loops that are still loading, which stop can't keep from starting: play reads this
    // after each load.
    this.isQuiet = true
    for (const loop of this.loops) loop.stop()
  }

  async playEnd(): Promise<void> {
    const end = new Sound('./sounds/Field_complete.mp3')
    await end.load()
    await end.play()
  }

  remove(): void {
    this.endLoops()
    this.engine.stop()
    this.engine.dispose()
  }

  private async play(): Promise<void> {
    await this.engine.start()
    for (const loop of this.loops) {
      loop.loop = true
      await loop.load()
      if (!this.isQuiet) void loop.play()
    }
  }

  /** It scrolls until its end has come into view, then starts anew. */
  private async addLandscape(): Promise<void> {
    const { backgroundImage = './images/field.png', xOffsetMove = 30, backgroundMovementSpeed = 40 } = this.settings
    const image = await loaded(backgroundImage)
    const scale = this.engine.drawHeight / image.height
    const landscape = new Actor({ pos: vec(0, 0), anchor: vec(0, 0), z: -1, scale: vec(scale, scale) })
    landscape.graphics.use(image.toSprite())
    this.engine.add(landscape)
    if (this.isStill) return
    // How much of the scaled picture lies beyond the view. With the defaults, a step of 30 takes
    // 30 / 40 * 1000 = 750 ms; with an overflow of 100, the fourth step brings distance to 120 and
    // the picture back to its start.
    const overflow = image.width * scale - this.engine.drawWidth
    let distance = 0
    landscape.actions.repeatForever(steps =>
      steps
        .moveBy({ offset: vec(-xOffsetMove, 0), duration: (xOffsetMove / backgroundMovementSpeed) * 1000 })
        .callMethod(() => {
          distance += xOffsetMove
          if (distance < overflow) return
          distance = 0
          landscape.pos = vec(0, 0)
        }),
    )
  }

  private async addTree(): Promise<void> {
    const image = await loaded(this.settings.treeImage ?? './images/field-tree.png')
    const scale = this.engine.drawWidth / image.width
    // As wide as the view and anchored at its lower left corner, so the tree grows upwards. Its z
    // puts it between landscape and mascot, whichever loads first.
    const tree = new Actor({ pos: vec(0, this.engine.drawHeight), anchor: vec(0, 1), z: 0, scale: vec(scale, scale) })
    tree.graphics.use(image.toSprite())
    this.engine.add(tree)
  }

  private async addMascot(): Promise<void> {
    // Specifications from the settings replace the packaged ones as a whole; nothing is filled in
    // from packagedMascot.
    const { image: address, ...sheet } = this.settings.spriteSheetSpecifications ?? packagedMascot
    const image = await loaded(address)
    const { rows, cols: columns, spriteWidth, spriteHeight, numOfFrames, animationSpeed } = sheet
    const frames = SpriteSheet.fromImageSource({ image, grid: { rows, columns, spriteWidth, spriteHeight } })
    const bounce = Animation.fromSpriteSheet(
      frames,
      range(0, this.isStill ? 0 : numOfFrames - 1),
      animationSpeed ?? 100,
      AnimationStrategy.Loop,
    )
    const { drawWidth, drawHeight } = this.engine
    // The anchor is the middle of the top edge, so the mascot hangs down from the centre: in a
    // view 640 high, a sprite of 310 reaches from 320 to 630.
    const mascot = new Actor({ pos: vec(drawWidth / 2, drawHeight / 2), anchor: vec(0.5, 0), z: 1 })
    mascot.graphics.use(bounce)
    this.engine.add(mascot)
  }
}

async function loaded(address: string): Promise<ImageSource> {
  const image = new ImageSource(address)
  // Awaited because addLandscape and addTree scale by the picture's size, which is known only
  // after loading.
  await image.load()
  return image
}
