/*
 * Checks the speaker with a small canvas game, once nothing keeps the phone from being heard. The
 * page waits for volume, ringer and headphones, then creates a game with its own scenes, event
 * line and abort controller. The scenes report through that line how long the sound lasts and, at
 * last, a result, which becomes state and reaches the result bar. While no result is known, a turn
 * replaces the game with a new one, and the effect's cleanup aborts the one left behind.
 */
import '@fontsource/bangers'
import { useEffect, useState } from 'react'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { defineTest } from '../../../registry/define-test.ts'
import { GameCanvas } from '../../../widgets/game-canvas.tsx'
import {
  FullPage,
  imageResources,
  log,
  ResultBar,
  TestCard,
  Timer,
  useCountdown,
  useProcedure,
} from '../../../widgets/index.ts'
import type { PhoneSoundParams } from '../beeps/beep-params.ts'
import { ObstaclePrompt } from '../obstacle-prompt.tsx'
import { type Obstacle, openObstacles } from '../obstacles.ts'
import { type GameEvents, gameSettings } from './game-settings.ts'
import { QuizScene } from './quiz-scene.ts'
import { SlotMachineScene } from './slot-machine-scene.ts'
import { SoundScene } from './sound-scene.ts'

const defaultParams = {
  gameSettings,
  allowSkip: true,
  background: '#fff',
  waitingForHeadphonesImage: imageResources.headphones,
  strings: {
    slotMachineInstructions: "Pull to get today's lucky sound!",
    soundInstructions: 'Shhh... What is playing?',
    quizInstructions: 'What was the sound played this time?',
    rightAnswerInstructions: "That's the correct answer!",
    wrongAnswerInstructions: "That's the wrong answer...",
    notSureInstructions: 'Not sure ? Play it again',
    testSkipButton: 'Skip',
    testSkipButtonHeader: 'if your phone speaker is broken you can skip',
    waitForHeadphonesCaption: 'please disconnect headphones to continue',
    turnUpVolumeMessage: 'Turn Sound ON',
    turnUpVolumeSubMessage:
      'Please turn the sound on your phone on to complete this check. This is so you can hear the beeps.',
    changeMuteModeMessage: 'Mute Mode Detected',
    changeMuteModeSubMessage: 'Enable "Ringer Mode" in your device settings to complete the vibrator sensor check.',
  },
}

/** A slot machine plays a sound, which the customer has to name. */
export const AudioTestV3 = defineTest<typeof defaultParams & PhoneSoundParams>(
  { defaultParams },
  ({ params, vantrel, done }) => {
    const { strings, gameSettings: settings } = params
    const [obstacle, setObstacle] = useState<Obstacle>()
    const [game, setGame] = useState<ReturnType<typeof createGame>>()
    const [seconds, setSeconds] = useState<number>()
    const [end, setEnd] = useState<GameEvents['end']>()
    const begin = () => {
      // These seconds belong to the game before. Without the reset its timer would stay over the
      // new one.
      setSeconds(undefined)
      setGame(createGame(params))
    }
    useProcedure(async signal => {
      const obstacles = openObstacles(vantrel, signal, setObstacle)
      // One after the other, since all three tell the same state. Each clears it when done, so
      // side by side one would wipe out the obstacle that another still waits for.
      await obstacles.ensureVolumeIsOn()
      await obstacles.ensureDeviceIsNotMuted()
      await obstacles.ensureHeadphones(false)
      // Letters are drawn as they are when a scene begins.
      await document.fonts?.load('24px Bangers').catch(() => {})
      begin()
    })
    useEffect(() => {
      game?.line.startTimer(({ data }) => {
        log('Start Timer event - time: ', data)
        setSeconds(data)
      })
      game?.line.end(ended => {
        log('on end game event - result ', TestResultCode[ended.result])
        // A game that was replaced may still report, and is ignored. Of the current game the first
        // end stays, so a later one can't change a result that is already shown.
        if (!game.over.signal.aborted) setEnd(known => known ?? ended)
      })
      // Runs when another game takes over and when the page goes. It stops the sounds and the quiz
      // clock of the old game, which hang on this signal.
      return () => game?.over.abort()
    }, [game])
    // Below zero the seconds are cleared, which takes the timer off the page.
    const left = useCountdown(seconds, left => left < 0 && setSeconds(undefined))

    // A game that ends with -1 finds no sound here, so the result bar gets an empty icon.
    const played = end && settings.sounds.soundSceneSounds[end.data]
    return (
      <FullPage background={game ? '#2a0a4a' : params.background}>
        {game && (
          <GameCanvas
            scene={game.scenes.main}
            others={game.scenes.others}
            onFailure={() => done(TestResultCode.Aborted)}
            onTurn={() => end || begin()}
          />
        )}
        {obstacle === 'headphones' && (
          <TestCard image={params.waitingForHeadphonesImage} title={strings.waitForHeadphonesCaption} />
        )}
        {seconds !== undefined && !end && (
          <div style={{ position: 'absolute', bottom: 24, left: '50%', transform: 'translateX(-50%)' }}>
            <div style={{ borderRadius: '50%', color: '#000', background: '#fff' }}>
              <Timer initialTime={seconds} timeLeft={Math.max(left, 0)} size={settings.timerSize} />
            </div>
          </div>
        )}
        <ObstaclePrompt params={params} done={done} obstacle={obstacle} />
        <ResultBar
          params={params}
          done={done}
          result={end?.result}
          isSilent={params.skipTestPassNotification || end?.result === TestResultCode.Aborted}
          dictionary={{ soundIcon: played?.icon ?? '' }}
        />
      </FullPage>
    )
  },
)

/**
 * Builds everything anew for each game. A scene initializes only once, and the sound is chosen
 * during that, so scenes that were used again would neither load nor choose again.
 */
function createGame({ gameSettings: settings, strings: texts }: typeof defaultParams) {
  const over = new AbortController()
  const line = new VantrelEmitter<unknown, GameEvents>([
    { name: 'end', role: 'event' },
    { name: 'startTimer', role: 'event' },
  ])
  // The scenes get the signal alone. The controller stays with the page, which decides when a game
  // is over.
  const game = { settings, texts, line, signal: over.signal }
  // The keys are the names that the scenes pass to goTo, so both have to change together.
  const others = { soundScene: new SoundScene(game), quizScene: new QuizScene(game) }
  return { over, line, scenes: { main: new SlotMachineScene(game), others } }
}
