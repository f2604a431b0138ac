import { useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { unlessAborted } from '#shared'
import { logError, useOnResize, useProcedure } from '../../../widgets/index.ts'
import type { SphereSettings } from './drain-params.ts'

interface GPUExhaustionProps {
  settings: Partial<SphereSettings> | undefined
  className?: string
}

/** Works the phone's graphics as long as it is there, and gives the customer something to look at. */
export function GPUExhaustion({ settings, className }: GPUExhaustionProps) {
  const { classes, cx } = useStyles()
  const container = useRef<HTMLDivElement>(null)
  const [turns, setTurns] = useState(0)
  useOnResize(() => setTurns(turns + 1))
  useProcedure(async signal => {
    try {
      const { spinSpheres } = await unlessAborted(signal, import('./spin-spheres.ts'))
      if (container.current) spinSpheres(container.current, settings, signal)
    } catch (error) {
      // The rest of the phone works hard all the same.
      logError('The graphics have nothing to do', error)
    }
  }, turns)
  return <div ref={container} aria-hidden="true" className={cx(classes.gpuExhaustionContainer, className)} />
}

const useStyles = makeStyles({ name: 'BatteryDrain' })({
  gpuExhaustionContainer: { position: 'relative', width: '100%', height: '100%', overflow: 'hidden' },
})
