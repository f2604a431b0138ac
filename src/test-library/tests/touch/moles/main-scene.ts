/*
 * Runs a game in which moles come up from random holes and taps are counted as hits or misses.
 * Once the pictures are loaded the holes are laid out, and each runs its own loop of mole and
 * pause. Tap and loop meet in catchMole: the loop sets it while a mole can be caught, and the tap
 * calls it. One abort signal marks the game as over and cuts the waits short. Enough hits, enough
 * misses, a timeout from the page or a loading failure end it with a result.
 */
import {
  Actor,
  type Animation,
  AnimationStrategy,
  type Engine,
  ImageSource,
  Scene,
  type Sound,
  type Sprite,
  type Vector,
  vec,
} from 'excalibur'
import type { IconDescriptor } from '#contracts'
import type { VantrelEmitter } from '#native'
import { sleep, TestResultCode, unlessAborted } from '#shared'
import { loadAnimation, loadSound, type SpriteSheetSpec, setupBackground } from '../../../widgets/game-scene.ts'
import { log, logError } from '../../../widgets/index.ts'
import { holePlaces, type Position, pickSome } from './hole-positions.ts'

export interface GameSettings {
  masterVolume: number
  amountOfHoles: number
  holeOffsetX: number
  holeOffsetY: number
  backgroundImage: string
  moleHole: string
  moleSheets: { molePeek: SpriteSheetSpec; moleRetreat: SpriteSheetSpec }[]
  whackAnimation: SpriteSheetSpec
  /** How long a mole stays up, in seconds. */
  moleFreezeTime: number
  numberOfHitForPass: number
  numberOfMissBeforeTestFails: number
  sounds: {
    gameStartSound: string
    backgroundMusic: string
    backgroundAmbience: string
    moleAppear: string
    /** One of them for each hit. */
    moleHit: string[]
    gameCompleteSound: string
  }
  moleIcon: IconDescriptor
}

/** What the game and the page around it tell each other. */
export interface GameEvents {
  moleHit: { totalHitCount: number }
  end: { result: TestResultCode; totalHitCount: number; totalMissCount: number }
  timeout: object
  mute: { shouldMute: boolean }
}

/** A place where moles come up. */
interface Hole {
  place: Position
  actor: Actor
  /** Sends away the mole that can be seen, if there is one. */
  catchMole: (() => void) | undefined
}

interface Pictures {
  hole: Sprite
  moles: { peek: Animation; retreat: Animation }[]
  whack: Animation
}

/** Moles peek out of holes, and every tap is a hit or a miss. */
export class MainScene extends Scene {
  private readonly over = new AbortController()
  /**
   * Sounds that are playing now, kept so that a mute or the end can reach them.
   */
  private readonly sounds = new Set<Sound>()
  private holes: Hole[] = []
  private hitCount = 0
  private missCount = 0
  private volume: number

  constructor(
    private readonly settings: GameSettings,
    /** To the page around the game. */
    private readonly line: VantrelEmitter<unknown, GameEvents>,
  ) {
    super()
    this.volume = settings.masterVolume
    line.timeout(() => this.endGame(TestResultCode.Timeout))
    line.mute(({ shouldMute }) => this.handleMute(shouldMute))
  }

  override onInitialize(game: Engine): void {
    const { backgroundImage, sounds } = this.settings
    // A stop from outside ends the waits and sounds but reports no result, unlike endGame.
    game.on('stop', () => this.leave())
    setupBackground(this, game, backgroundImage)
    this.play(sounds.gameStartSound)
    this.play(sounds.backgroundMusic, true)
    this.play(sounds.backgroundAmbience, true)
    this.openHoles(game).catch(error => {
      logError('The moles could not be loaded', error)
      this.endGame(TestResultCode.Aborted)
    })
  }

  private async openHoles(game: Engine): Promise<void> {
    const { settings } = this
    const pictures = await unlessAborted(this.over.signal, loadPictures(settings))
    const screen = { width: game.drawWidth, height: game.drawHeight }
    const places = holePlaces(screen, pictures.hole, settings)
    if (places.length === 0) {
      logError("Image of the hole is too big for the screen - can't render holes")
      return this.endGame(TestResultCode.Aborted)
    }
    if (places.length < settings.amountOfHoles) logError('Requested more holes than can fit in the grid.')
    this.holes = pickSome(places, settings.amountOfHoles).map((place, index) => {
      // Anchored at the upper left corner, because the places and the hit test in judge count from
      // there.
      const actor = new Actor({ name: `hole${index}`, pos: vec(place.x, place.y), anchor: vec(0, 0), z: 0 })
      actor.graphics.use(pictures.hole)
      this.add(actor)
      return { place, actor, catchMole: undefined }
    })
    for (const [index, hole] of this.holes.entries()) void this.animateMoles(hole, pictures, index)
    game.input.pointers.primary.on('down', ({ worldPos }) => this.judge(worldPos, pictures))
  }

  /** One mole after another, until the game is over. The holes begin in turn. */
  private async animateMoles(hole: Hole, { moles, hole: empty }: Pictures, index: number): Promise<void> {
    const { settings, over } = this
    const freeze = settings.moleFreezeTime * 1000
    // With a freeze time of 2 seconds, the holes begin after 0, 2 and 4 seconds and so on.
    await sleep(index * freeze, over.signal)
    // Nothing in the loop looks at the signal itself, so each sleep has to be given it.
    for (;;) {
      const caught = new Promise<true>(resolve => {
        hole.catchMole = () => resolve(true)
      })
      const [mole] = pickSome(moles, 1)
      if (!mole) return
      this.play(settings.sounds.moleAppear)
      void show(hole.actor, mole.peek)
      // The first race gives true for a catch and undefined when the mole has stayed up its time,
      // and ?? then goes on to the retreat. The same promise runs in both races, so a mole can
      // still be caught on its way down. After a catch in the first race the retreat is not
      // played.
      const isCaught =
        (await Promise.race([caught, sleep(freeze, over.signal)])) ??
        (await Promise.race([caught, show(hole.actor, mole.retreat)]))
      // From here a tap on the hole is a miss, until the next mole.
      hole.catchMole = undefined
      hole.actor.graphics.use(empty)
      const { numOfFrames, animationSpeed } = settings.whackAnimation
      // With 8 frames of 100 ms, a caught mole adds 800 ms for the whack animation, so the pause
      // is 1.8 to 5.8 seconds instead of 1 to 5.
      await sleep((isCaught ? numOfFrames * animationSpeed : 0) + 1000 + Math.random() * 4000, over.signal)
    }
  }

  private judge(point: Vector, pictures: Pictures): void {
    if (this.over.signal.aborted) return
    const { width, height } = pictures.hole
    const hole = this.holes.find(
      ({ place: { x, y } }) => point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height,
    )
    if (hole?.catchMole) {
      hole.catchMole()
      // Cleared here as well, since the loop wakes only after this handler: a second tap before
      // that must not hit the same mole.
      hole.catchMole = undefined
      hole.actor.graphics.use(pictures.hole)
      this.handleMoleHit(point, pictures.whack)
    } else {
      log('moleMiss')
      this.missCount += 1
      if (this.missCount >= this.settings.numberOfMissBeforeTestFails) this.endGame(TestResultCode.Fail)
    }
  }

  private handleMoleHit(point: Vector, whack: Animation): void {
    const { sounds, numberOfHitForPass } = this.settings
    const effect = new Actor({ pos: point, z: 1 })
    this.add(effect)
    void show(effect, whack).then(() => effect.kill())
    for (const sound of pickSome(sounds.moleHit, 1)) this.play(sound)
    this.hitCount += 1
    // The deciding hit sends no moleHit, since the end event carries the full count.
    if (this.hitCount >= numberOfHitForPass) this.endGame(TestResultCode.Pass)
    else this.line.callMoleHit({ totalHitCount: this.hitCount })
  }

  /** Only the first end counts. */
  private endGame(result: TestResultCode): void {
    if (this.over.signal.aborted) return
    this.leave()
    // Can play after leave because it does not loop: play drops only loops once the game is over.
    this.play(this.settings.sounds.gameCompleteSound)
    for (const { actor } of this.holes) actor.kill()
    this.line.callEnd({ result, totalHitCount: this.hitCount, totalMissCount: this.missCount })
  }

  private leave(): void {
    this.over.abort()
    for (const sound of this.sounds) sound.stop()
    this.sounds.clear()
  }

  private handleMute(shouldMute: boolean): void {
    this.volume = shouldMute ? 0 : this.settings.masterVolume
    for (const sound of this.sounds) sound.volume = this.volume
  }

  /** A sound that can't be loaded is left out. */
  private play(address: string, loop = false): void {
    loadSound(address, { loop }).then(
      sound => {
        // A loop that finishes loading after the end would be missed by leave and go on playing.
        if (loop && this.over.signal.aborted) return
        // Read only now, so a mute during the loading is respected.
        sound.volume = this.volume
        this.sounds.add(sound)
        return sound.play().then(() => this.sounds.delete(sound))
      },
      error => logError('A sound is missing', error),
    )
  }
}

async function loadPictures({ moleHole, moleSheets, whackAnimation }: GameSettings): Promise<Pictures> {
  const hole = new ImageSource(moleHole)
  const moles = moleSheets.map(async ({ molePeek, moleRetreat }) => ({
    peek: await loadAnimation(molePeek, AnimationStrategy.Freeze),
    retreat: await loadAnimation(moleRetreat, AnimationStrategy.Freeze),
  }))
  // The whack animation leaves nothing behind when it ends, while the moles freeze on their last
  // frame, so one stays visible between peek and retreat.
  const [whack, ...loaded] = await Promise.all([loadAnimation(whackAnimation, AnimationStrategy.End), ...moles])
  await hole.load()
  return { hole: hole.toSprite(), moles: loaded, whack }
}

/** Plays an animation of its own there, and says when it is over. */
function show({ graphics }: Actor, animation: Animation): Promise<void> {
  // The same animation can be shown in several holes at once, so each showing needs its own frame
  // and its own end event.
  const played = animation.clone()
  graphics.use(played)
  return new Promise(resolve => void played.events.once('end', () => resolve()))
}
