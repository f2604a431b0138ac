/*
 * Finds objects in pictures on a thread beside the page, with TensorFlow.js on its WebAssembly
 * backend. A message with an address starts the loading of the model, and a picture waits for that
 * same promise before it goes through `detect`. Each message gets one answer, a list or an error.
 * Nothing in it tells which question it belongs to, so the page has to wait for it before asking
 * again.
 */
import { setWasmPaths } from '@tensorflow/tfjs-backend-wasm'
import plain from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm.wasm?url'
import simd from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url'
import threaded from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-threaded-simd.wasm?url'
import { type GraphModel, loadGraphModel } from '@tensorflow/tfjs-converter'
import * as tf from '@tensorflow/tfjs-core'
import weights from '../../../../node_modules/@vladmandic/human/models/centernet.bin?url'
import model from '../../../../node_modules/@vladmandic/human/models/centernet.json'

/** The page sends the address of a model, or nothing for the app's own, and then one picture after another. */
export type ToDetector = { modelUrl: string } | { picture: ImageData }
/** Left, top, right, bottom in parts of the picture's side, then the score and the number of the name. */
export type FromDetector = { objects: number[][] } | { error: string }

const output = 'tower_0/detections'
let loading: Promise<GraphModel> | undefined

async function load(modelUrl: string): Promise<GraphModel> {
  // The backend uses these paths when it starts, so they must be set before `setBackend`.
  setWasmPaths({
    'tfjs-backend-wasm.wasm': plain,
    'tfjs-backend-wasm-simd.wasm': simd,
    'tfjs-backend-wasm-threaded-simd.wasm': threaded,
  })
  await tf.setBackend('wasm')
  return loadGraphModel(modelUrl || { load: loadOwnModel })
}

async function loadOwnModel(): Promise<tf.io.ModelArtifacts> {
  const response = await fetch(weights)
  if (!response.ok) throw new Error(`The model answered with status ${response.status}`)
  const { modelTopology, weightsManifest } = model
  const weightSpecs = weightsManifest.flatMap(group => group.weights) as tf.io.WeightsManifestEntry[]
  return { modelTopology, weightSpecs, weightData: await response.arrayBuffer() }
}

function detect(detector: GraphModel, { data, width, height }: ImageData): number[][] {
  // `tidy` frees the tensors made inside it, which the garbage collector would not do. Its
  // function has to be synchronous, hence `arraySync`.
  return tf.tidy(() => {
    const pixels = tf.browser.fromPixels({ data: new Uint8Array(data.buffer), width, height })
    const found = detector.execute(tf.cast(tf.expandDims(pixels), 'float32'), output) as tf.Tensor3D
    const [objects = []] = found.arraySync()
    // In a picture 512 wide, a left edge of 128 becomes 0.25. The score and the number of the name
    // pass unchanged in `rest`.
    return objects.map(([left = 0, top = 0, right = 0, bottom = 0, ...rest]) => [
      left / width,
      top / height,
      right / width,
      bottom / height,
      ...rest,
    ])
  })
}

addEventListener('message', async ({ data }: MessageEvent<ToDetector>) => {
  let answer: FromDetector
  try {
    if ('modelUrl' in data) loading = load(data.modelUrl)
    const detector = await loading
    // A message with an address gets an empty list, once the model is ready.
    answer = { objects: detector && 'picture' in data ? detect(detector, data.picture) : [] }
  } catch (error) {
    answer = { error: String(error) }
  }
  postMessage(answer)
})
