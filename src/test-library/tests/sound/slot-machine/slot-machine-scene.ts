/*
 * Draws the slot machine and lets the customer pull its lever once. Everything is loaded and
 * placed first, and the lever reacts only at the end of that. The pull starts the reels one after
 * the other, and when the last has run out, the music stops and the sound scene follows. What the
 * machine is made of has to load, or the game ends as aborted, while missing sounds are only
 * logged.
 */
import { Actor, AnimationStrategy, type Engine, ImageSource, Scene, vec } from 'excalibur'
import { sleep, TestResultCode } from '#shared'
import { loadAnimation, setupBackground } from '../../../widgets/game-scene.ts'
import { logError } from '../../../widgets/index.ts'
import type { Game } from './game-settings.ts'
import { accompany, addPicture, addText, goTo, openSound } from './stage-hands.ts'

/** The room that the machine takes with its lever and its sign, in pixels. */
const room = { width: 410, height: 560 }

/** The customer pulls the lever, and three reels turn. */
export class SlotMachineScene extends Scene {
  constructor(private readonly game: Game) {
    super()
  }

  override onInitialize(engine: Engine): void {
    setupBackground(this, engine, this.game.settings.backgroundImage)
    // Building goes on after this method has returned, so its failures have to be caught here to
    // reach the page.
    this.build(engine).catch(error => {
      logError('The machine could not be loaded', error)
      this.game.line.callEnd({ result: TestResultCode.Aborted, data: -1 })
    })
  }

  private async build(engine: Engine): Promise<void> {
    const { settings, texts, signal } = this.game
    const { slotMachineArm, slotMachineRoller, backgroundMusic } = settings.sounds.slotMachineSceneSounds
    // Shrinks to fit, but never grows: a screen of 390 by 700 gives 390 / 410, about 0.95, and a
    // large one gives 1.
    const scale = Math.min(1, engine.drawWidth / room.width, engine.drawHeight / room.height)
    // A little to the left and down, which leaves room for the lever at the right and the sign
    // above.
    const x = engine.halfDrawWidth - 20 * scale
    const y = engine.halfDrawHeight + 60 * scale
    const title = addText(this, texts.slotMachineInstructions, 50, settings.titlesFontsSettings)

    // Its size comes from the loaded picture, and the lever and the sign are placed by it. That is
    // why this is awaited first.
    const machine = await addPicture(this, settings.slotMachineImage, x, y, 1, scale)
    const edge = x + machine.width / 2
    await this.addSign(x, y - machine.height / 2 + 12 * scale, scale)
    const reels = await this.addReels(x, y, scale)
    const up = new ImageSource(settings.leverUpImage)
    const down = new ImageSource(settings.leverDownImage)
    // Both are loaded before the lever can be pulled, so that the picture can change at once.
    await Promise.all([up.load(), down.load()])
    const lever = new Actor({
      name: 'lever',
      pos: vec(edge + 20 * scale, y - 20 * scale),
      width: up.width,
      height: up.height,
      z: 1,
      scale: vec(scale, scale),
    })
    lever.graphics.use(up.toSprite())
    this.add(lever)
    const arrow = await addPicture(
      this,
      settings.bouncingArrowImage,
      lever.pos.x + 6,
      lever.pos.y - 185 * scale,
      2,
      0.7 * scale,
    )
    // 30 pixels down and up again at 40 a second, so a round takes 1.5 seconds.
    arrow.actions.repeatForever(way => void way.moveBy(vec(0, 30), 40).moveBy(vec(0, -30), 40))

    const music = await openSound(backgroundMusic, settings.masterVolume, signal).catch(error => {
      logError('There is no music', error)
    })
    // The game may have left the page while the music was loading.
    if (!signal.aborted) void music?.play()
    lever.once('pointerdown', async () => {
      accompany(slotMachineArm, settings.masterVolume, signal)
      arrow.kill()
      title.kill()
      lever.graphics.use(down.toSprite())
      // Not awaited: the reels start while the lever is still down.
      void sleep(1000, signal).then(() => lever.graphics.use(up.toSprite()))
      for (const [place, reel] of reels.entries()) {
        if (place === reels.length - 1) {
          // Listens before the reel starts. It comes to an end because its animation freezes on
          // the last frame instead of beginning again.
          reel.events.once('end', () => {
            music?.stop()
            void goTo(engine, 'soundScene')
          })
        }
        accompany(slotMachineRoller, settings.masterVolume, signal)
        reel.play()
        // Three reels start at 0, 500 and 1000 milliseconds.
        await sleep(500, signal)
      }
    })
  }

  private async addSign(x: number, bottom: number, scale: number): Promise<void> {
    const sign = new Actor({
      name: 'vegasSign',
      pos: vec(x, bottom),
      anchor: vec(0.5, 1),
      z: 2,
      scale: vec(scale, scale),
    })
    sign.graphics.use(await loadAnimation(this.game.settings.vegasImage, AnimationStrategy.PingPong))
    this.add(sign)
  }

  /** Behind the windows of the machine. */
  private addReels(x: number, y: number, scale: number) {
    const { rollersImages: images } = this.game.settings
    // Keeps the order of the images, whichever loads first, so the last reel is also the one at
    // the right.
    return Promise.all(
      images.map(async (image, place) => {
        const reel = await loadAnimation(image, AnimationStrategy.Freeze)
        // Stands still until the lever is pulled.
        reel.pause()
        // Three reels of 90 pixels lie 80 apart: at -80, 0 and 80 from the middle, before scaling.
        const offset = (place - (images.length - 1) / 2) * (image.spriteWidth - 10) * scale
        const actor = new Actor({ name: `roller${place + 1}`, pos: vec(x + offset, y), z: 0, scale: vec(scale, scale) })
        actor.graphics.use(reel)
        this.add(actor)
        return reel
      }),
    )
  }
}
