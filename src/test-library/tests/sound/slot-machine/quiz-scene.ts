/*
 * Shows one button per sound and one for no sound, and turns the first tap into a result. The
 * chosen place comes with the activation, and the button at that place is the right one. One abort
 * controller marks the question as answered: it blocks further taps and stops the clock, so either
 * a tap or the time limit ends the quiz, not both.
 */
import { Actor, Color, type Engine, Scene, type SceneActivationContext, vec } from 'excalibur'
import { sleep, TestResultCode, whenAborted } from '#shared'
import { setupBackground } from '../../../widgets/game-scene.ts'
import { everySecond, logError } from '../../../widgets/index.ts'
import { type Game, noSound, type SoundChoice } from './game-settings.ts'
import { accompany, addPicture, addText, openSound } from './stage-hands.ts'

/** What a thumb needs, and what lies between two answers, in pixels. */
const smallest = 58
const gap = 12

/** The customer names the sound. */
export class QuizScene extends Scene<{ chosenIndex: number }> {
  constructor(private readonly game: Game) {
    super()
  }

  override onInitialize(engine: Engine): void {
    setupBackground(this, engine, this.game.settings.backgroundImage)
  }

  override onActivate({ data, engine }: SceneActivationContext<{ chosenIndex: number }>): void {
    const { settings, texts, line, signal } = this.game
    // Without data no button is right, and there is no sound to play again.
    const chosen = data?.chosenIndex ?? -1
    const { soundSceneSounds, correctAnswer } = settings.sounds
    // With three sounds this one gets place 3, while the choice goes from 0 to 2.
    const answers: SoundChoice[] = [...soundSceneSounds, noSound]
    const title = addText(this, texts.quizInstructions, 50, settings.titlesFontsSettings)

    const { drawHeight: height } = engine
    const isLow = height / 3 / answers.length < smallest
    // Four answers on a height of 800 get 66.7 each, starting at 266.7. On 600 they would get 50,
    // less than a thumb needs, so they spread from 80 to 520 with 110 each. The 80 left at both
    // ends keep the title and the offer to play again clear.
    const [top, room] = isLow ? [80, height - 160] : [height / 3, height / 3]
    const each = room / answers.length
    const answered = new AbortController()
    const buttons = answers.map((answer, place) => {
      const y = top + (place + 0.5) * each
      const button = new Actor({
        name: `button${place}`,
        pos: vec(engine.halfDrawWidth, y),
        width: 0.75 * engine.drawWidth,
        height: each - gap,
        color: Color.fromHex(settings.buttonsColor),
        z: 1,
      })
      this.add(button)
      addText(this, answer.label, y, settings.buttonsFontsSettings)
      const left = engine.halfDrawWidth - button.width / 2 + 30
      // A row of 66.7 scales the icon by 46.7 / 51, about 0.92. A row of 110 would give more than
      // 1 and is held at 1.
      addPicture(this, answer.icon, left, y, 2, Math.min(1, (each - gap - 8) / 51)).catch(error =>
        logError('An answer has no picture', error),
      )
      return button
    })
    const end = (result: TestResultCode, played: number) => line.callEnd({ result, data: played })
    for (const [place, button] of buttons.entries()) {
      button.on('pointerup', async () => {
        if (answered.signal.aborted) return
        // Before the pause below, or the clock could still run out during it and report a failure.
        answered.abort()
        const isRight = place === chosen
        if (isRight) accompany(correctAnswer, settings.masterVolume, signal)
        button.color = Color.fromHex(isRight ? settings.buttonCorrectColor : settings.buttonWrongColor)
        title.text = isRight ? texts.rightAnswerInstructions : texts.wrongAnswerInstructions
        await sleep(2000, signal)
        // The sound that was played goes along, not the answer that was tapped, even if that was
        // wrong.
        end(isRight ? TestResultCode.Pass : TestResultCode.Fail, chosen)
      })
    }
    let secondsLeft = settings.lastSceneTimeout
    const stopClock = everySecond(() => {
      secondsLeft -= 1
      // With 30 seconds, 29 ticks return here and the thirtieth ends the quiz.
      if (secondsLeft > 0) return
      answered.abort()
      end(TestResultCode.Fail, -1)
    })
    for (const over of [answered.signal, signal]) whenAborted(over, stopClock)
    this.offerAgain(soundSceneSounds[chosen])
  }

  private offerAgain(choice: SoundChoice | undefined): void {
    const { settings, texts, signal } = this.game
    const { engine } = this
    const y = engine.drawHeight - 50
    addText(this, texts.notSureInstructions, y, settings.notSureFontsSettings)
    // Has no color, so it isn't seen. It lies above the text and makes the whole width of the
    // strip react.
    const again = new Actor({ pos: vec(engine.halfDrawWidth, y), width: engine.drawWidth, height: 60, z: 4 })
    this.add(again)
    if (!choice) return
    // A tap works once the sound is loaded, and does nothing while it still plays.
    openSound(choice.source, settings.randomSoundVolume, signal).then(
      sound => again.on('pointerdown', () => void (sound.isPlaying || sound.play())),
      error => logError('The sound is missing', error),
    )
  }
}
