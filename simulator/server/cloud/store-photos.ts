import jpeg from 'jpeg-js'
import { knownDevices } from './known-devices.ts'

const day = 24 * 60 * 60 * 1000
const width = 300
const height = 400

/** Colours of what a photo shows from that side: the case, and what lies on it. */
const sides: Record<string, { case: number[]; inside: number[] }> = {
  front: { case: [24, 28, 36], inside: [70, 118, 190] },
  back: { case: [46, 86, 132], inside: [40, 76, 118] },
  side: { case: [120, 128, 140], inside: [150, 158, 170] },
}

/** What the camera box of a store sees: the phone on a light ground. */
function takePhoto(side: string): Buffer {
  const data = Buffer.alloc(width * height * 4)
  const shown = sides[side]
  const halfWidth = side === 'side' ? 10 : 88
  for (let place = 0; place < width * height; place += 1) {
    const across = Math.abs((place % width) - width / 2)
    const down = Math.abs(Math.floor(place / width) - height / 2)
    const light = 236 - Math.floor((across + down) / 12)
    const isPhone = across < halfWidth && down < 176
    const isInside = across < halfWidth - 6 && down < 162
    const colour = isInside ? shown?.inside : isPhone ? shown?.case : [light, light, light]
    data.set([...(colour ?? []), 255], place * 4)
  }
  return jpeg.encode({ data, width, height }, 80).data
}

/** The photos that the store has taken of the phones that it knows. */
export const storePhotos = knownDevices.flatMap(({ imei }) =>
  [
    { sessionid: '0917', process: 'Trade-in', ago: 3 * day },
    { sessionid: '0655', process: 'Repair', ago: 48 * day },
  ].flatMap(({ ago, ...session }) =>
    Object.keys(sides).map(side => {
      const key = `${imei}_${session.sessionid}_${side}.jpg`
      const tags = Object.entries({ ...session, side }).map(([name, value]) => ({ key: name, value }))
      const date = new Date(Date.now() - ago).toISOString()
      return { key, tags, date, contentType: 'image/jpeg', draw: () => takePhoto(side) }
    }),
  ),
)
