/*
 * Runs the same load and judgement as the plain drain test through useDrain, and lets the customer
 * play a catching game meanwhile. The page shows either the game with a small timer and the
 * scores, or the spheres and caption with a large timer and the button that starts the game. The
 * scene reports each catch through a callback that raises the scores. These never reach useDrain;
 * they only go into the texts of the result bar, and only if a game is there at the end.
 */
import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { GameCanvas } from '../../../widgets/game-canvas.tsx'
import { FullPage, Image, ResultBar, Timer } from '../../../widgets/index.ts'
import { type DrainParams, drainParams } from '../drain/drain-params.ts'
import { DrainPrompts } from '../drain/drain-prompts.tsx'
import { GPUExhaustion } from '../drain/gpu-exhaustion.tsx'
import { useDrain } from '../drain/use-drain.ts'
import { CatchScene, type CatchSettings } from './catch-scene.ts'

/**
 * For example, picture('heart') gives ./images/tests/catch/heart.svg.
 */
const picture = (name: string) => `./images/tests/catch/${name}.svg`

/**
 * Spread into the default params below. The scene gets the whole params, so whoever sets up the
 * test can override each of these.
 */
const gameSettings: CatchSettings = {
  catchItemSpawnRate: 1,
  avoidItemSpawnRate: 0.3,
  catchItemFallingSpeed: 200,
  avoidItemFallingSpeed: 200,
  catchItemsRadius: 1,
  avoidItemsRadius: 1,
  backgroundImage: picture('field'),
  mainPlayer: { image: picture('player'), width: 75, height: 100 },
  catchItems: [
    { image: picture('heart'), width: 60, height: 59 },
    { image: picture('apple'), width: 60, height: 65 },
  ],
  avoidItems: [{ image: picture('strawberry'), width: 30, height: 33 }],
}

/**
 * Order matters: the later keys win, so the run takes 60 seconds instead of 30, and no message
 * with a skip button lies over the game while the phone drains. The strings are spread once more
 * because a nested object replaces the former one whole, and the prompts would lose their texts.
 */
const defaultParams = {
  ...drainParams,
  ...gameSettings,
  testRunTime: 60,
  showSnackBarWhileDraining: false,
  /** With fewer seconds left, no game begins. */
  miniGameAccessTimeInSeconds: 10,
  /** In pixels. */
  timerMainScreenSize: 100,
  timerInGameSize: 50,
  catchItemsIcon: picture('heart'),
  avoidItemsIcon: picture('strawberry'),
  strings: { ...drainParams.strings, startGameButtonCaption: 'Play a game while waiting' },
}

/**
 * The strings get the open record type of DrainParams, so that testPassed and testFailed can be
 * read although they have no default here.
 */
type Params = Omit<typeof defaultParams, 'strings'> & DrainParams

/** The same with a game to pass the time, which decides nothing. */
export const BatteryDrainV3 = defineTest<Params>({ defaultParams }, props => {
  const { params, done, event } = props
  const { strings, testRunTime } = params
  const { classes, cx } = useStyles()
  const drain = useDrain(props)
  const { leftTime, isDraining, result } = drain
  // Stays set after the load is judged, because the result bar tells by it whether there are
  // scores to show. A failure of the canvas clears it, which brings back the page without the
  // game.
  const [game, setGame] = useState<CatchScene>()
  // The keys are the kinds that the scene reports. The scores live here and not in the scene, so
  // they carry on when onTurn puts a new scene in place.
  const [scores, setScores] = useState({ caught: 0, avoided: 0 })
  // The scene keeps the callback it was made with, so the update starts from the known scores.
  // Reading scores directly would count from the values of an old render each time.
  const start = () =>
    setGame(new CatchScene(params, kind => setScores(known => ({ ...known, [kind]: known[kind] + 1 }))))
  // The judged phase ends the game on the page even though the scene is still set, and makes room
  // for the result.
  const isPlaying = game !== undefined && drain.phase !== 'judged'
  // Before the load begins leftTime is the whole run, so the game may already start while a prompt
  // is open. With the defaults the button is there at 11 seconds left and gone at 10.
  const mayPlay = !game && drain.phase !== 'judged' && leftTime > params.miniGameAccessTimeInSeconds
  // The prompts and the result bar lie outside the choice between game and waiting page, so an
  // interruption, such as a charger plugged in, is also shown during a game. The spheres are not
  // mounted while the game is on.
  return (
    <FullPage background={params.background}>
      {isPlaying ? (
        <>
          <GameCanvas scene={game} onFailure={() => setGame(undefined)} onTurn={start} />
          <header className={classes.topContainer}>
            <div className={classes.box}>
              <Timer initialTime={testRunTime} timeLeft={leftTime} size={params.timerInGameSize} />
            </div>
            <div className={classes.box}>
              <Image src={params.catchItemsIcon} alt="Heart" className={classes.icon} />
              {scores.caught}
            </div>
            <div className={classes.box}>
              <Image src={params.avoidItemsIcon} alt="Strawberry" className={classes.icon} />
              {scores.avoided}
            </div>
          </header>
        </>
      ) : (
        <>
          {isDraining && params.drainingElements.gpuExhaustion && (
            <GPUExhaustion settings={params.gpuExhaustionProps} className={classes.spheres} />
          )}
          {isDraining && <Markup component="h1" variant="h4" className={classes.centeredText} html={drain.caption} />}
          {result === undefined && (
            <div className={cx(classes.centerContainer, !isDraining && classes.abovePrompt)}>
              {testRunTime !== -1 && (
                <div className={classes.ring}>
                  <Timer initialTime={testRunTime} timeLeft={leftTime} size={params.timerMainScreenSize} />
                </div>
              )}
              {mayPlay && (
                <Button variant="contained" onClick={start}>
                  {strings.startGameButtonCaption}
                </Button>
              )}
            </div>
          )}
        </>
      )}
      <DrainPrompts params={params} event={event} drain={drain} />
      <ResultBar
        params={game ? params : withoutScores(params)}
        done={done}
        result={result}
        metaData={drain.metaData}
        message={result === TestResultCode.Fail ? strings.testFailed : strings.testPassed}
        variant={params.snackbarOptions.defaultVariant ?? 'fullscreen'}
        dictionary={{ catchItemsScore: String(scores.caught), avoidItemsScore: String(scores.avoided) }}
      />
    </FullPage>
  )
})

/** Nobody played, so there is nothing to add to the result. */
function withoutScores<Given extends { snackbarOptions: object }>(params: Given): Given {
  // The constraint promises only some object, so the cast names the one key that is needed here.
  const { snackbarOptions } = params as { snackbarOptions: { testEnd?: object } }
  // Copies each level on the way down, since params belongs to the caller and must not change.
  // Only additional is emptied; the other options of testEnd stay, and a missing testEnd spreads
  // to nothing.
  return { ...params, snackbarOptions: { ...snackbarOptions, testEnd: { ...snackbarOptions.testEnd, additional: {} } } }
}

/**
 * While the phone doesn't drain, abovePrompt lifts the timer and button from 55% to 15% of the
 * height, clear of the prompt below. The header with the scores takes no pointer events, so
 * touches on it reach the game underneath.
 */
const useStyles = makeStyles({ name: 'BatteryDrainV3' })(({ spacing }) => ({
  spheres: { position: 'absolute', inset: '10% 0 auto', height: '45%' },
  centeredText: {
    position: 'absolute',
    top: 'min(80px, 10vh)',
    insetInline: 0,
    margin: 0,
    padding: '0 24px',
    textAlign: 'center',
    color: '#000',
  },
  centerContainer: {
    position: 'absolute',
    inset: '55% 0 auto',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(3),
    padding: spacing(0, 2),
    '@media (max-height: 480px)': { top: '25%', flexDirection: 'row' },
  },
  abovePrompt: { top: '15%' },
  ring: { borderRadius: '50%', color: '#000', background: 'rgba(255, 255, 255, 0.8)' },
  topContainer: {
    position: 'absolute',
    inset: `${spacing(2)} 0 auto`,
    display: 'flex',
    justifyContent: 'center',
    gap: spacing(2),
    pointerEvents: 'none',
  },
  box: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1),
    padding: spacing(0.5, 1.5),
    borderRadius: 30,
    fontSize: 20,
    fontWeight: 600,
    color: '#000',
    background: 'rgba(255, 255, 255, 0.85)',
  },
  icon: { width: 24, height: 24 },
}))
