type VisionLibrary = typeof import('@techstark/opencv-js')

let library: Promise<{ cv: VisionLibrary }> | undefined

/**
 * The computer-vision library, once it is ready to use. It makes code from text, which the app's own pages forbid: ask for
 * it in a worker, `new Worker(new URL('./find-cracks.worker.ts', import.meta.url), { type: 'module' })`.
 */
export function waitForVisionLibrary(): Promise<{ cv: VisionLibrary }> {
  library ??= load()
  // Where it could not be fetched, the next one who needs it asks again.
  library.catch(() => {
    library = undefined
  })
  return library
}

async function load(): Promise<{ cv: VisionLibrary }> {
  const module = (await import('@techstark/opencv-js')) as unknown as { default: VisionLibrary }
  const cv = module.default
  if (!cv.Mat) await new Promise<void>(resolve => Object.assign(cv, { onRuntimeInitialized: resolve }))
  // Wrapped, for the library has a "then" of its own, which would have it awaited for ever.
  return { cv }
}
