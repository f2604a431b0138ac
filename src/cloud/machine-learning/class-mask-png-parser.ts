import { unzlibSync } from 'fflate'
import type { ClassMask } from '#shared'

const signature = [137, 80, 78, 71, 13, 10, 26, 10]
/** 8 bits a pixel, a palette, deflated, the standard filters, not interlaced. */
const supported = [8, 3, 0, 0, 0]
/** A picture this large comes from no camera, and would only fill the memory. */
const mostPixels = 50_000_000

/**
 * Reads the picture in which the analysis answers: its pixels are numbers of a palette, and these are what counts. A
 * browser's own decoder would give colours.
 */
export class ClassMaskPngParser {
  private readonly bytes: Uint8Array
  private readonly view: DataView
  private place = signature.length

  constructor(buffer: Uint8Array, offset = 0, length = buffer.length - offset) {
    this.bytes = buffer.subarray(offset, offset + length)
    this.view = new DataView(this.bytes.buffer, this.bytes.byteOffset, this.bytes.length)
  }

  parse(): ClassMask {
    if (signature.some((byte, at) => this.bytes[at] !== byte)) throw new Error('Invalid PNG signature')
    const { width, height } = this.readIHDR()
    this.skipPLTE()
    const chunks = this.readDataChunks()
    this.verifyIEND()
    const rows = ClassMaskPngParser.inflate(ClassMaskPngParser.mergeDataChunks(chunks), width, height)
    return { mask: this.applyFilterInPlace(rows, width, height), width, height }
  }

  private get length(): number {
    return this.view.getUint32(this.place)
  }

  private get type(): string {
    return String.fromCharCode(...[4, 5, 6, 7].map(at => this.view.getUint8(this.place + at)))
  }

  /** Goes on behind the chunk: its length, its type, its data and a checksum. */
  private skip(): void {
    this.place += 12 + this.length
  }

  private readIHDR() {
    if (this.length !== 13) throw new Error('Invalid IHDR size')
    if (this.type !== 'IHDR') throw new Error('Unexpected chunk type, expected IHDR')
    const width = this.view.getUint32(this.place + 8)
    const height = this.view.getUint32(this.place + 12)
    const isSupported = supported.every((value, at) => this.view.getUint8(this.place + 16 + at) === value)
    if (!isSupported || width * height === 0) throw new Error('Unsupported IHDR parameters')
    if (width * height > mostPixels) throw new Error('The picture is too large')
    this.skip()
    return { width, height }
  }

  private skipPLTE(): void {
    if (this.type !== 'PLTE') throw new Error('Expected PLTE chunk')
    this.skip()
  }

  private readDataChunks(): Uint8Array[] {
    const chunks: Uint8Array[] = []
    while (this.type === 'IDAT') {
      const start = this.place + 8
      chunks.push(this.bytes.subarray(start, start + this.length))
      this.skip()
    }
    return chunks
  }

  private verifyIEND(): void {
    if (this.length !== 0) throw new Error('Invalid IEND size (non zero)')
    if (this.type !== 'IEND') throw new Error('Unexpected chunk type, expected IEND')
    if (this.place + 12 !== this.bytes.length) throw new Error('Unexpected data after IEND')
  }

  private static mergeDataChunks(chunks: Uint8Array[]): Uint8Array {
    const [first, ...more] = chunks
    if (first && more.length === 0) return first
    const merged = new Uint8Array(chunks.reduce((length, chunk) => length + chunk.length, 0))
    let place = 0
    for (const chunk of chunks) {
      merged.set(chunk, place)
      place += chunk.length
    }
    return merged
  }

  private static inflate(data: Uint8Array, width: number, height: number): Uint8Array {
    const size = (width + 1) * height
    // One byte more shows whether there is more than there should be.
    const inflated = unzlibSync(data, { out: new Uint8Array(size + 1) })
    if (inflated.length !== size) throw new Error('The picture has another size than it says')
    return inflated
  }

  /** Each row begins with the number of its filter. Moves the pixels over these. */
  private applyFilterInPlace(rows: Uint8Array, width: number, height: number): Uint8Array {
    for (let row = 0; row < height; row += 1) {
      const start = row * (width + 1)
      if (rows[start] !== 0) throw new Error('Unsupported filter type')
      rows.copyWithin(row * width, start + 1, start + 1 + width)
    }
    return rows.subarray(0, width * height)
  }
}
