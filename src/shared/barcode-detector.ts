/** Loads what finds barcodes in pictures. Left alone, it would fetch its own code from a server of others. */
export async function loadBarcodeDetector() {
  const [{ BarcodeDetector, prepareZXingModule }, { default: reader }] = await Promise.all([
    import('barcode-detector/ponyfill'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  prepareZXingModule({ overrides: { locateFile: () => reader } })
  return BarcodeDetector
}
