/*
 * Picks one of the sounds at random, plays it once over a quiet background and hands its place to
 * the quiz. Loading and playing start when the scene is initialized, so a game has one choice. The
 * sound wave is drawn independently of that and may be missing.
 */
import { Actor, type Engine, Scene, vec } from 'excalibur'
import { TestResultCode } from '#shared'
import { loadAnimation, setupBackground } from '../../../widgets/game-scene.ts'
import { logError } from '../../../widgets/index.ts'
import type { Game } from './game-settings.ts'
import { addText, goTo, openSound } from './stage-hands.ts'

/** The phone plays the sound that the customer will have to name. */
export class SoundScene extends Scene {
  constructor(private readonly game: Game) {
    super()
  }

  override onInitialize(engine: Engine): void {
    const { settings, texts, line } = this.game
    setupBackground(this, engine, settings.backgroundImage)
    addText(this, texts.soundInstructions, 100, settings.titlesFontsSettings)
    loadAnimation(settings.soundWaveImage).then(
      wave => {
        const actor = new Actor({ name: 'sound wave', pos: vec(engine.halfDrawWidth, engine.halfDrawHeight) })
        actor.graphics.use(wave)
        this.add(actor)
      },
      error => logError('There is no sound wave', error),
    )
    // Without the sound there is nothing to name, so the game ends as aborted.
    this.playOne(engine).catch(error => {
      logError('An error occurred:', error)
      line.callEnd({ result: TestResultCode.Aborted, data: -1 })
    })
  }

  private async playOne(engine: Engine): Promise<void> {
    const { settings, line, signal } = this.game
    const { soundSceneSounds: choices, backgroundAmbienceSound } = settings.sounds
    // With three sounds, a random 0.5 gives 1.5 and so place 1. The length itself is never
    // reached.
    const chosenIndex = Math.floor(Math.random() * choices.length)
    // Both are loaded before either plays. Only the ambience may fail.
    const [sound, ambience] = await Promise.all([
      openSound(choices[chosenIndex]?.source ?? '', settings.randomSoundVolume, signal),
      openSound(backgroundAmbienceSound, settings.masterVolume, signal).catch(() => undefined),
    ])
    if (signal.aborted) return
    void ambience?.play()
    line.callStartTimer({ data: Math.floor(sound.getTotalPlaybackDuration() / 1000) })
    // Resolves when the sound has played to its end, so the quiz can't come too early.
    await sound.play()
    ambience?.stop()
    // The game may have been replaced meanwhile, and its quiz must not open then.
    if (!signal.aborted) await goTo(engine, 'quizScene', { chosenIndex })
  }
}
