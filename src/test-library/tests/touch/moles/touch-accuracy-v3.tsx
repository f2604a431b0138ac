/*
 * Puts a whack-a-mole game on the page and turns its end into a test result. MoleGame builds one
 * scene and one emitter per round and talks to the scene through that emitter: hits and the end
 * come in, timeout and mute go out. The countdown runs from the moment the canvas reports its
 * start, and running out merely tells the game, whose end event then brings the result. A turn
 * reported by the canvas before the end replaces the whole round; after the end the finished round
 * stays.
 */
import '@fontsource/bangers'
import { IconButton } from '@mui/material'
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { useOwnWords } from '#views/widgets'
import { defineTest, type TestProps } from '../../../registry/define-test.ts'
import { GameCanvas } from '../../../widgets/game-canvas.tsx'
import { FullPage, Image, log, ResultBar, Timer, useCountdown } from '../../../widgets/index.ts'
import { type GameEvents, type GameSettings, MainScene } from './main-scene.ts'

/**
 * The 25 frames are the 5 by 5 places of a full sheet, so a new layout changes all three numbers
 * together.
 */
const frames = { rows: 5, cols: 5, numOfFrames: 25, animationSpeed: 40 }
const moleFrames = { ...frames, spriteWidth: 205, spriteHeight: 150 }

/**
 * Each look needs both a peek and a retreat sheet: look 2 stands for the two paths that end in
 * _2.png.
 */
const gameSettings: GameSettings = {
  masterVolume: 1,
  amountOfHoles: 3,
  holeOffsetX: 0,
  holeOffsetY: 150,
  backgroundImage: './images/Desert_x2.png',
  moleHole: './images/Mole-hole_205x150px.png',
  moleSheets: [1, 2, 3].map(look => ({
    molePeek: { ...moleFrames, image: `./images/MolePeakSheet_205x150px_${look}.png` },
    moleRetreat: { ...moleFrames, image: `./images/MoleRetreatSheet_205x150px_${look}.png` },
  })),
  whackAnimation: { ...frames, image: './images/WhackSheet_230x230px.png', spriteWidth: 230, spriteHeight: 230 },
  moleFreezeTime: 3,
  numberOfHitForPass: 5,
  numberOfMissBeforeTestFails: 2,
  sounds: {
    gameStartSound: './sounds/WhackAMole_start_button.mp3',
    backgroundMusic: './sounds/WhackAMole_music.mp3',
    backgroundAmbience: './sounds/WhackAMole_BG-ambience.mp3',
    moleAppear: './sounds/WhackAMole_mole_appear.mp3',
    moleHit: [1, 2, 3, 4].map(kind => `./sounds/WhackAMole_mole_hit_${kind}.mp3`),
    gameCompleteSound: './sounds/WhackAMole_complete.mp3',
  },
  moleIcon: { icon: './images/tests/mole.svg', iconType: 'uri' },
}

/**
 * This timeout goes to the countdown undivided, unlike those of MultiTouch and TouchAccuracy,
 * which are in milliseconds.
 */
const defaultParams = {
  gameSettings,
  /** In seconds. */
  testTimeout: 30,
  /** In pixels. */
  timerInGameSize: 50,
  soundOnIcon: './images/sound-on.svg',
  soundOffIcon: './images/sound-off.svg',
}

/** The touches have to land on moles that peek out of their holes. */
export const TouchAccuracyV3 = defineTest({ defaultParams }, props => {
  // Serves as the key of MoleGame. A new number makes React drop the old instance with its scene,
  // score, sound setting and clock, so nothing has to be reset by hand.
  const [round, setRound] = useState(0)
  return <MoleGame key={round} {...props} onTurn={() => setRound(round + 1)} />
})

interface MoleGameProps extends TestProps<typeof defaultParams> {
  /** Has the game begin anew. */
  onTurn(): void
}

function MoleGame({ params, done, onTurn }: MoleGameProps) {
  const { testTimeout } = params
  const { moleIcon } = params.gameSettings
  const { classes } = useStyles()
  const words = useOwnWords()
  const [isStarted, setStarted] = useState(false)
  const [isSoundOn, setSoundOn] = useState(true)
  const [totalHitCount, setHitCount] = useState(0)
  const [end, setEnd] = useState<GameEvents['end']>()
  // The initialiser runs once per mount, so scene and emitter stay the same pair through later
  // renders. A new params object doesn't rebuild the scene.
  const [game] = useState(() => {
    const events = new VantrelEmitter<unknown, GameEvents>([
      { name: 'moleHit', role: 'event' },
      { name: 'end', role: 'event' },
      { name: 'timeout', role: 'event' },
      { name: 'mute', role: 'event' },
    ])
    return { events, scene: new MainScene(params.gameSettings, events) }
  })
  useEffect(() => {
    log('TouchAccuracyV3 Test Started')
    game.events.moleHit(({ totalHitCount }) => {
      log('moleHit', totalHitCount)
      setHitCount(totalHitCount)
    })
    // This one state stops the countdown, hides the header and hands ResultBar its result.
    game.events.end(end => {
      log('on end game event: mole hit count = ', end.totalHitCount)
      setEnd(end)
    })
  }, [game])
  const isRunning = isStarted && !end
  // The duration is undefined before the start and after the end. At zero no result is set here:
  // the page stays open until the scene answers with its end event.
  const leftTime = useCountdown(isRunning ? testTimeout : undefined, left => left <= 0 && game.events.callTimeout({}))
  const switchSound = () => {
    // isSoundOn is still the old value here: with sound on, the game is told to mute, and then the
    // state turns false.
    game.events.callMute({ shouldMute: isSoundOn })
    setSoundOn(!isSoundOn)
  }
  // Both counts come from the end event, not from the running score, so they are 0 until it
  // arrives, also when a canvas failure aborts the test.
  const metaData = { totalMoleHits: end?.totalHitCount ?? 0, totalMoleMiss: end?.totalMissCount ?? 0 }
  return (
    <FullPage background="#000">
      <GameCanvas
        scene={game.scene}
        onStart={() => setStarted(true)}
        onFailure={() => done(TestResultCode.Aborted, metaData)}
        onTurn={() => end || onTurn()}
      />
      {!end && (
        <header className={classes.header}>
          <div className={classes.timer}>
            <Timer
              initialTime={testTimeout}
              timeLeft={isStarted ? leftTime : testTimeout}
              size={params.timerInGameSize}
            />
          </div>
          <div className={classes.score} role="status">
            <Image src={moleIcon.icon} className={classes.mole} />
            {totalHitCount}
          </div>
          <IconButton className={classes.sound} aria-label={words.sound} aria-pressed={isSoundOn} onClick={switchSound}>
            <img src={isSoundOn ? params.soundOnIcon : params.soundOffIcon} width={24} height={24} alt="" />
          </IconButton>
        </header>
      )}
      <ResultBar
        params={params}
        done={done}
        result={end?.result}
        metaData={metaData}
        dictionary={{ moleIcon: moleIcon.icon, totalHitCount: String(metaData.totalMoleHits) }}
      />
    </FullPage>
  )
}

/**
 * Children inherit the header's pointerEvents, so the sound button needs its own auto to stay
 * clickable.
 */
const useStyles = makeStyles({ name: 'TouchAccuracyV3' })(({ spacing }) => ({
  header: {
    position: 'absolute',
    inset: `${spacing(2)} ${spacing(2)} auto`,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    fontFamily: 'Bangers,sans-serif',
    color: '#1c1410',
    /** Taps beside the buttons are the game's. */
    pointerEvents: 'none',
    '& *': { fontFamily: 'inherit' },
  },
  timer: { borderRadius: '50%', background: '#fff' },
  score: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(1),
    boxSizing: 'border-box',
    width: 100,
    height: 50,
    borderRadius: 25,
    fontSize: 28,
    background: '#fff',
  },
  mole: { height: 36 },
  sound: { width: 48, height: 48, background: '#0059b9', pointerEvents: 'auto', '&:hover': { background: '#0059b9' } },
}))
