/*
 * Shows the coin game in a canvas with a countdown and a score around it, and turns its end into
 * the test's result. Scene and page share one emitter: the scene reports collected coins, the
 * first move and the end, and the page keeps these as state. When time runs out the page does not
 * judge but stops the engine, whereupon the scene reports the end. When the canvas reports a turn
 * before the end, a new round begins; after it, the result stays.
 */
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { defineTest, type TestProps } from '../../../registry/define-test.ts'
import { GameCanvas } from '../../../widgets/game-canvas.tsx'
import { FullPage, Image, log, ProgressContainer, ResultBar, useCountdown } from '../../../widgets/index.ts'
import { pickSome } from '../moles/hole-positions.ts'
import { type GameEvents, MainScene } from './main-scene.ts'

const defaultParams = {
  /** Pictures of what is to be collected. */
  collectItems: ['./images/tests/coin.svg'],
  /** Takes one of them by chance, not the first. */
  randomizeCollectItems: false,
  backgroundImage: './images/tests/coin-field.svg',
  playerImage: './images/tests/collector.svg',
  /** In pixels. */
  itemsSize: { width: 48, height: 51.6 },
  itemsPadding: 4,
  itemXPadding: 0,
  itemYPadding: 0,
  /** From the first finger that moves, in milliseconds. */
  timeout: 60_000,
  skipTestPassNotification: false,
  strings: {
    testFailed: 'Touch issues found',
    testPassed: 'No touch issues found',
    previewPopupContent: 'This test will detect any touch screen issues',
    previewPopupTitle: 'On the next step collect by swiping through all coins, to get rich!',
  },
}

/** Coins lie all over the screen. A finger that is felt everywhere can collect them all. */
export const TouchscreenV3 = defineTest({ defaultParams, isFullScreen: true }, props => {
  const [round, setRound] = useState(0)
  // A new key makes React drop the old game with its score, timer and scene and mount a fresh one.
  return <CoinGame key={round} {...props} onTurn={() => setRound(round + 1)} />
})

interface CoinGameProps extends TestProps<typeof defaultParams> {
  /** Has the game begin anew. */
  onTurn(): void
}

function CoinGame({ params, done, onTurn }: CoinGameProps) {
  const { classes } = useStyles()
  const [isStarted, setStarted] = useState(false)
  const [totalCollected, setCollected] = useState(0)
  const [end, setEnd] = useState<GameEvents['end']>()
  // Made in the initializer, so it happens once per round: a later render must not build another
  // scene or draw another picture by chance.
  const [game] = useState(() => {
    const { collectItems, randomizeCollectItems, itemsSize } = params
    const [img = ''] = randomizeCollectItems ? pickSome(collectItems, 1) : collectItems
    const events = new VantrelEmitter<unknown, GameEvents>([
      { name: 'itemCollected', role: 'event' },
      { name: 'startTimer', role: 'event' },
      { name: 'end', role: 'event' },
    ])
    return { events, img, scene: new MainScene({ ...params, itemToCollect: { img, size: itemsSize } }, events) }
  })
  useEffect(() => {
    game.events.itemCollected(({ totalCollected }) => setCollected(totalCollected))
    game.events.startTimer(() => {
      log('start timer')
      setStarted(true)
    })
    game.events.end(end => {
      log(`on end game event collected ${end.data.totalCollected} out of ${end.data.total}`)
      setEnd(end)
    })
  }, [game])
  // Turns true with the first move, so looking at the screen beforehand costs no time.
  const isRunning = isStarted && !end
  // Undefined keeps the countdown from running. At exactly 0 the game goes on; below 0 the stop of
  // the engine makes the scene report Pass if every coin is collected and Fail otherwise.
  const leftTime = useCountdown(
    isRunning ? params.timeout / 1000 : undefined,
    left => left < 0 && game.scene.engine.stop(),
  )
  // The scene's numbers arrive with its end, so a skip or a failed canvas before that reports
  // zeros.
  const metaData = end?.data ?? { total: 0, totalCollected: 0 }
  // An aborted game is made silent whatever skipTestPassNotification says.
  const isAborted = end?.result === TestResultCode.Aborted
  return (
    <FullPage background="#0a3f86" onSkip={!end && (() => done(TestResultCode.Skipped, metaData))}>
      <GameCanvas
        scene={game.scene}
        onFailure={() => done(TestResultCode.Aborted, metaData)}
        onTurn={() => end || onTurn()}
      />
      {!end && (
        <header className={classes.header}>
          {isRunning && <ProgressContainer seconds={leftTime} style={{ position: 'static', marginLeft: 24 }} />}
          <div className={classes.score} role="status">
            <Image src={game.img} className={classes.scoreIcon} />
            {totalCollected}
          </div>
        </header>
      )}
      <ResultBar
        params={params}
        done={done}
        result={end?.result}
        metaData={metaData}
        isSilent={params.skipTestPassNotification || isAborted}
        variant={params.snackbarOptions.defaultVariant ?? 'fullscreen'}
        dictionary={{ itemToCollect: game.img, totalCollected: String(metaData.totalCollected) }}
      />
    </FullPage>
  )
}

/**
 * The header lies over the coins, so it must let the finger through: without pointerEvents none,
 * the coins under it could not be reached. The auto margin keeps the score at the right edge even
 * before the timer appears.
 */
const useStyles = makeStyles({ name: 'TouchscreenV3' })(({ palette, shadows, spacing }) => ({
  header: {
    position: 'absolute',
    inset: `${spacing(2)} ${spacing(2)} auto`,
    display: 'flex',
    alignItems: 'center',
    pointerEvents: 'none',
  },
  score: {
    marginLeft: 'auto',
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1),
    padding: spacing(0.5, 2, 0.5, 1),
    borderRadius: 20,
    fontSize: 20,
    fontWeight: 600,
    fontVariantNumeric: 'tabular-nums',
    color: palette.text.primary,
    background: palette.background.paper,
    boxShadow: shadows[3],
  },
  scoreIcon: { width: 24, height: 24 },
}))
