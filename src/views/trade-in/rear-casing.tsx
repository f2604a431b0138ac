/*
 * Fits CameraCheck to this view: uploads leave as events, while a prediction or the continue
 * button ends the view through done.
 */
import type { RearCasingView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CameraCheck } from './camera-check.tsx'

/** Has the back of another phone photographed. */
export function RearCasing({ done, event, ...input }: ViewProps<RearCasingView>) {
  return (
    <CameraCheck
      input={input}
      tellsFailure
      done={done}
      onUpload={picture => event('onUploadImage', picture)}
      onContinue={() => done({})}
      camera={{
        onPrediction([answer]) {
          // Only the first prediction counts; its file ids go along even when the full prediction
          // is left out as null.
          const prediction = input.returnFullPrediction ? answer : null
          done({ prediction, storedFileId: answer?.storedFileId, storedOutputFileId: answer?.storedOutputFileId })
        },
      }}
    />
  )
}
