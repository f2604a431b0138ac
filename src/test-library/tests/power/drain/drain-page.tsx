/*
 * Lays out a drain test in one of two states. While the load runs it shows the caption and the
 * progress, with the spheres behind them if wanted; otherwise it shows just the picture. It holds
 * no state of its own, so the caller decides by isDraining, and the prompts and the result bar
 * come in as children.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'
import { FullPage, Image, ProgressContainer } from '../../../widgets/index.ts'
import type { SphereSettings } from './drain-params.ts'
import { GPUExhaustion } from './gpu-exhaustion.tsx'

interface DrainPageProps {
  /**
   * With showSnackBarWhileDraining the progress sits at 104 instead of 56 from the bottom, which
   * leaves room for the message.
   */
  params: { background: string; showSnackBarWhileDraining: boolean; gpuExhaustionProps?: Partial<SphereSettings> }
  /** The phone works hard. */
  isDraining: boolean
  hasSpheres: boolean
  /**
   * Goes to Markup as HTML, not as plain text.
   */
  caption: string
  leftTime: number
  /** Of what the customer has to do before that. */
  picture: string | undefined
  /**
   * Shown in both states, so a prompt or a result doesn't depend on isDraining.
   */
  children: ReactNode
}

/** The page while the phone works hard, and what it shows until then. */
export function DrainPage({ params, isDraining, hasSpheres, caption, leftTime, picture, children }: DrainPageProps) {
  const { classes } = useStyles()
  return (
    <FullPage background={params.background}>
      {isDraining ? (
        <>
          {hasSpheres && <GPUExhaustion settings={params.gpuExhaustionProps} className={classes.spheres} />}
          <Markup component="h1" variant="h4" className={classes.caption} html={caption} />
          <ProgressContainer
            seconds={leftTime}
            style={{ bottom: params.showSnackBarWhileDraining ? 104 : 56, height: 32 }}
          />
        </>
      ) : (
        <Image src={picture} className={classes.picture} />
      )}
      {children}
    </FullPage>
  )
}

/**
 * The spheres fill the whole page, and the caption lies over them because it comes later.
 */
const useStyles = makeStyles()(({ spacing }) => ({
  spheres: { position: 'absolute', inset: 0 },
  caption: {
    position: 'absolute',
    top: spacing(5),
    insetInline: 0,
    margin: 0,
    padding: spacing(0, 3),
    textAlign: 'center',
    color: '#000',
  },
  /** Above whatever is asked of the customer. */
  picture: {
    position: 'absolute',
    inset: `${spacing(5)} 0 auto`,
    width: '60%',
    maxWidth: 240,
    height: '45%',
    margin: 'auto',
    objectFit: 'contain',
  },
}))
