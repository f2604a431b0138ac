import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { FullPage, Image, imageResources, ProgressContainerV2, ResultBar } from '../../../widgets/index.ts'
import { type DrainParams, drainParams } from './drain-params.ts'
import { DrainPrompts } from './drain-prompts.tsx'
import { pictureOf } from './picture-of.ts'
import { useDrain } from './use-drain.ts'

const defaultParams = { ...drainParams, gifImage: imageResources.loadingGif }

/** The same in a newer look, with a picture in place of the spheres. */
export const BatteryDrainV2 = defineTest<DrainParams & { gifImage: string }>({ defaultParams }, props => {
  const { params, done, event } = props
  const { classes } = useStyles()
  const drain = useDrain(props)
  return (
    <FullPage background={params.background}>
      <div className={classes.centerContainerHolder}>
        {!drain.isDraining && <Image src={pictureOf(params, drain)} className={classes.centerContainerImage} />}
        {drain.isDraining && params.drainingElements.gpuExhaustion && (
          <div className={classes.centerContainer}>
            <Image src={params.gifImage} className={classes.centerContainerImage} />
            <Markup component="h1" className={classes.centerContainerCaption} html={drain.caption} />
          </div>
        )}
      </div>
      <ProgressContainerV2
        seconds={drain.leftTime}
        showTimer={drain.isDraining}
        position={params.showSnackBarWhileDraining ? 'top' : 'bottom'}
      />
      <DrainPrompts params={params} event={event} drain={drain} />
      <ResultBar params={params} done={done} result={drain.result} metaData={drain.metaData} />
    </FullPage>
  )
})

const useStyles = makeStyles({ name: 'BatteryDrain' })({
  centerContainerHolder: { display: 'grid', placeContent: 'center', justifyItems: 'center', minHeight: '100%' },
  centerContainer: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: 'min(70px, 8vh)',
    padding: '0 15px',
  },
  centerContainerImage: { width: 190, height: 'min(190px, 25vh)', objectFit: 'contain' },
  centerContainerCaption: { margin: 0, fontSize: '1.5625rem', fontWeight: 500, textAlign: 'center', color: '#000' },
})
