import { within } from '#shared'
import type { FromDetector, ToDetector } from './object-detection.worker.ts'
import { objectNames } from './object-names.ts'

export interface DetectedObject {
  /** Left, top, width and height, in pixels of the picture. */
  bbox: BoundingBox
  class: string
  /** How sure the model is, from 0 to 1. */
  score: number
}

export type BoundingBox = [left: number, top: number, width: number, height: number]

export interface ObjectDetector {
  /** What is in the picture, the surest first. */
  detect(source: HTMLVideoElement | HTMLCanvasElement, mostObjects?: number): Promise<DetectedObject[]>
}

/** The sides of the pictures that the model looks at. */
const side = 512
const leastScore = 0.5

/** Who needs the model waits so long for it, in milliseconds. */
const timeToLoad = 120_000

let loading: Promise<ObjectDetector> | undefined

/**
 * The model that finds everyday objects in pictures, once it is ready: one for the whole app, whatever address later calls
 * give. It works beside the page, which stays fluent.
 */
export async function loadObjectDetectionModel(modelUrl = ''): Promise<ObjectDetector> {
  if (!loading) {
    const attempt = load(modelUrl)
    loading = attempt
    // Where it could not be fetched, the next one who needs it asks again.
    attempt.catch(() => {
      loading = undefined
    })
  }
  const detector = await within(timeToLoad, loading)
  // It goes on loading, for whoever tries again.
  if (!detector) throw new Error('The model for objects takes too long to load')
  return detector
}

async function load(modelUrl: string): Promise<ObjectDetector> {
  const worker = new Worker(new URL('./object-detection.worker.ts', import.meta.url), { type: 'module' })
  const ask = (question: ToDetector, ...handedOver: Transferable[]) =>
    new Promise<number[][]>((resolve, reject) => {
      worker.onerror = () => reject(new Error('The model for objects did not load'))
      worker.onmessage = ({ data }: MessageEvent<FromDetector>) =>
        'error' in data ? reject(new Error(data.error)) : resolve(data.objects)
      worker.postMessage(question, handedOver)
    })
  try {
    await ask({ modelUrl })
  } catch (error) {
    worker.terminate()
    throw error
  }

  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
  const pen = canvas.getContext('2d', { willReadFrequently: true })
  /** The worker looks at one picture at a time. */
  let last: Promise<unknown> = Promise.resolve()
  const look = (source: HTMLVideoElement | HTMLCanvasElement) => {
    pen?.drawImage(source, 0, 0, side, side)
    const picture = pen?.getImageData(0, 0, side, side)
    return picture ? ask({ picture }, picture.data.buffer) : []
  }
  return {
    async detect(source, mostObjects = 20) {
      const turn = last.then(() => look(source))
      last = turn.catch(() => {})
      const { width, height } = sizeOf(source)
      return (await turn)
        .map(([left = 0, top = 0, right = 0, bottom = 0, score = 0, name = 0]) => ({
          bbox: [left * width, top * height, (right - left) * width, (bottom - top) * height] as BoundingBox,
          class: objectNames[Math.round(name)] ?? '',
          // The model is cautious: what it finds for certain gets little more than a half.
          score: Math.cbrt(score),
        }))
        .filter(({ score }) => score >= leastScore)
        .filter((object, place, all) => !all.slice(0, place).some(surer => isSame(surer, object)))
        .slice(0, mostObjects)
    },
  }
}

/** The model finds most objects several times over. */
function isSame(one: DetectedObject, other: DetectedObject): boolean {
  const [shared, all] = [overlap(one.bbox, other.bbox), area(one.bbox) + area(other.bbox)]
  return one.class === other.class && shared > (all - shared) / 2
}

const area = ([, , width, height]: BoundingBox) => width * height

function overlap([x, y, width, height]: BoundingBox, [otherX, otherY, otherWidth, otherHeight]: BoundingBox): number {
  const across = Math.min(x + width, otherX + otherWidth) - Math.max(x, otherX)
  const down = Math.min(y + height, otherY + otherHeight) - Math.max(y, otherY)
  return Math.max(across, 0) * Math.max(down, 0)
}

export function sizeOf(source: HTMLVideoElement | HTMLCanvasElement): { width: number; height: number } {
  return source instanceof HTMLVideoElement ? { width: source.videoWidth, height: source.videoHeight } : source
}
