/*
 * Joins the parts of one drain test. useDrain runs the phases and judges the battery, DrainPage
 * shows the load or a picture, DrainPrompts leads the customer's answers back to useDrain, and
 * ResultBar gets the result once it is there.
 */
import { defineTest } from '../../../registry/define-test.ts'
import { ResultBar } from '../../../widgets/index.ts'
import { DrainPage } from './drain-page.tsx'
import { type DrainParams, drainParams } from './drain-params.ts'
import { DrainPrompts } from './drain-prompts.tsx'
import { pictureOf } from './picture-of.ts'
import { useDrain } from './use-drain.ts'

/** The phone works hard for a while, and its battery must not give way. */
export const BatteryDrain = defineTest<DrainParams>({ defaultParams: drainParams }, props => {
  const { params, done, event } = props
  // Called once and shared below: a second call would load the phone and judge by itself.
  const drain = useDrain(props)
  return (
    <DrainPage
      params={params}
      isDraining={drain.isDraining}
      hasSpheres={params.drainingElements.gpuExhaustion}
      caption={drain.caption}
      leftTime={drain.leftTime}
      picture={pictureOf(params, drain)}
    >
      <DrainPrompts params={params} event={event} drain={drain} />
      <ResultBar params={params} done={done} result={drain.result} metaData={drain.metaData} />
    </DrainPage>
  )
})
