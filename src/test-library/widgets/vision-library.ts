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

function load(): Promise<{ cv: VisionLibrary }> {
  return new Promise((resolve, reject) => {
    // The library fills this record.
    const Module = {
      // biome-ignore lint/suspicious/noThenProperty: keeps the library's own away, by which it would be awaited for ever
      get then() {
        return undefined
      },
      set then(_) {},
      onRuntimeInitialized: () => resolve({ cv: Module as unknown as VisionLibrary }),
    }
    Object.assign(globalThis, { Module })
    import('@techstark/opencv-js').catch(reject)
  })
}
