/*
 * Puts an animated scene behind a panel with the title and, until the interactive tests start, a
 * countdown. The component works out the time left and holds the volume; useScene owns the canvas
 * and the FieldScene drawn on it. The scene's module is imported only after the view is mounted,
 * so the panel doesn't wait for it, and a failure to load is only logged. Once the scene exists,
 * effects pass on the volume and the end of the automatic tests.
 */
import { IconButton, Typography } from '@mui/material'
import { useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsTestsExecutionView } from '#contracts/diagnostics'
import { debugLog } from '#shared'
import { secondsLeft } from '../../diagnostics/results/seconds-left.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { CircularTimer } from './circular-timer.tsx'
import type { FieldScene } from './field-scene.ts'

const log = debugLog('qor:views:fieldScene')

/** Shortens the wait for the phone's own tests with a small scene, and counts down what is left of it. */
export function DiagnosticsTestsExecutionGamified(props: ViewProps<DiagnosticsTestsExecutionView>) {
  const { categories, strings, interactiveTestsStarted = false, gamificationSettings = {} } = props
  const { soundOnIcon = { icon: 'volume_up' }, soundOffIcon = { icon: 'volume_off' } } = gamificationSettings
  const { classes } = useStyles()
  const words = useOwnWords()
  const [volumeOn, setVolumeOn] = useState(true)
  const remainingSeconds = secondsLeft(categories, 'auto')
  // State keeps the value of the first render, the whole that the ring is measured against. With
  // 40 at first and 30 left, CircularTimer shows 0.75 of the ring; worked out anew each time, it
  // would stay full.
  const [initialTime] = useState(remainingSeconds)
  const canvas = useScene(gamificationSettings, volumeOn, interactiveTestsStarted)
  const title = interactiveTestsStarted ? 'interactive_test_execution_title' : 'automatic_test_execution_title'
  return (
    <div className={classes.container}>
      <div className={classes.scene} aria-hidden>
        <canvas ref={canvas} />
      </div>
      <IconButton
        className={classes.volume}
        aria-label={words.sound}
        aria-pressed={volumeOn}
        onClick={() => setVolumeOn(!volumeOn)}
      >
        <Icon icon={volumeOn ? soundOnIcon : soundOffIcon} classesIcon={classes.volumeIcon} />
      </IconButton>
      <div className={classes.texts}>
        <Typography component="h2" variant="h2" aria-live="polite">
          <Markup html={strings[title]} />
        </Typography>
        {!interactiveTestsStarted && (
          <>
            <CircularTimer timeLeft={remainingSeconds} initialTime={initialTime} size={100} />
            <Markup html={strings.running_tests_number_caption} />
          </>
        )}
      </div>
    </div>
  )
}

/** Draws the scene for as long as the view is there, and has it follow the tests and the volume. */
function useScene(
  settings: NonNullable<DiagnosticsTestsExecutionView['input']['gamificationSettings']>,
  volumeOn: boolean,
  isOver: boolean,
) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [scene, setScene] = useState<FieldScene>()
  // The scene is made once, with the settings of the first render; later ones don't reach it.
  const first = useRef(settings)
  useEffect(() => {
    let isGone = false
    let opened: FieldScene | undefined
    import('./field-scene.ts')
      .then(({ FieldScene }) => {
        // The import may end after the view is gone. A scene made then would run on, as the
        // cleanup has already been and found nothing to remove.
        if (isGone || !canvas.current) return
        const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
        opened = new FieldScene(canvas.current, first.current, isStill)
        setScene(opened)
      })
      .catch(error => log('The scene could not be shown: %O', error))
    // Uses the local variable, since the scene in state is still undefined in the render this
    // closure belongs to.
    return () => {
      isGone = true
      opened?.remove()
    }
  }, [])
  // Runs again when the scene arrives, so a volume switched while it was loading still counts.
  useEffect(() => scene?.setVolume(volumeOn), [scene, volumeOn])
  // Remembers whether the interactive tests had already begun at the first render. In that case
  // the loops are ended, but no closing sound is played.
  const startedOver = useRef(isOver)
  useEffect(() => {
    if (!scene || !isOver) return
    scene.endLoops()
    if (!startedOver.current) scene.playEnd().catch(error => log('%O', error))
  }, [scene, isOver])
  return canvas
}

/**
 * The 84px are the margins of texts, 64 above and 20 below: in a view 600 high the panel gets at
 * most 516 and scrolls beyond that. The volume button needs its zIndex to stay on top, as texts is
 * positioned too and comes later.
 */
const useStyles = makeStyles({ name: 'DiagnosticsTestsExecutionGamified' })(({ palette, shape, spacing }) => ({
  container: { position: 'absolute', inset: 0, overflow: 'hidden', background: palette.background.default },
  /** It keeps its first size, also on a phone that is turned. */
  scene: { position: 'absolute', inset: 0, display: 'grid', gridTemplate: '100% / 100%', placeItems: 'center' },
  volume: {
    position: 'absolute',
    zIndex: 1,
    top: 10,
    insetInlineEnd: 10,
    background: palette.background.paper,
    '&:hover': { background: palette.background.paper },
  },
  volumeIcon: { maxWidth: 24, maxHeight: 24 },
  texts: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(1.5),
    width: 'fit-content',
    maxWidth: 'calc(100% - 40px)',
    maxHeight: 'calc(100% - 84px)',
    overflowY: 'auto',
    margin: '64px auto 20px',
    padding: spacing(2, 3),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    color: palette.info.main,
    textAlign: 'center',
  },
}))
