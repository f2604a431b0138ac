/*
 * Turns the input of a certificate view into titled sections of captions and values. The device
 * facts follow the order of `deviceCaptions`, those of the erasure a fixed order. A fact without a
 * caption or a value drops out, and so does a section left with no facts.
 */
import type { WipeCertificateView } from '#contracts/wipe'
import { formatDate, sessionTime } from '#shared'
import { mobileAttributes } from '../history/model/session-facts.ts'

export interface CertificateSection {
  title: string
  facts: { caption: string; value: string }[]
}

/** What a certificate tells of the phone and of how it was erased, as far as that is known. */
export function certificateSections({
  session,
  viewables,
  deviceCaptions,
}: WipeCertificateView['input']): CertificateSection[] {
  const { caption: captions, deviceInfoSectionCaption, sessionInfoSectionCaption } = viewables
  const { standardIdentifiers, capacityGB, ...attributes } = mobileAttributes(session.deviceInfo) ?? {}
  const { imei, ...identifiers } = standardIdentifiers ?? {}
  // The keys are the names that `deviceCaptions` may ask for, so some facts stand under two: a
  // capacity of 128 is "128 GB" as `capacity` and as `capacityGB`. A missing one stays falsy and
  // is dropped below, instead of reading "undefined GB".
  const device: Record<string, unknown> = {
    ...attributes,
    ...identifiers,
    imei,
    IMEI: imei,
    capacity: capacityGB && `${capacityGB} GB`,
    capacityGB: capacityGB && `${capacityGB} GB`,
  }
  const { sessionInfo, wipeInfo } = session
  // An empty store name also gives way to the configured place, and the eSIM line needs an erasure
  // of it that succeeded.
  const wipe: [caption: string, value: unknown][] = [
    [captions.wipeIdKey, sessionInfo?.id],
    [captions.wipeDateKey, formatDate(sessionTime(sessionInfo ?? {}, 'lastTime'), 'D MMM YYYY, HH:mm')],
    [captions.wipeLevelKey, captions.wipeLevel],
    [captions.wipeDescriptionSessionInfoKey, captions.wipeDescription],
    [captions.wipeLocationSessionInfoKey, sessionInfo?.channelDetails?.storeName || captions.wipeLocation],
    [captions.esimWipeStatusKey, wipeInfo?.eSimWipeSucceeded && captions.esimWipeStatus],
  ]
  const known = (facts: [string, unknown][]) =>
    facts.flatMap(([caption, value]) => (caption && value ? [{ caption, value: String(value) }] : []))
  return [
    {
      title: deviceInfoSectionCaption,
      facts: known(Object.entries(deviceCaptions).map(([name, caption]) => [caption, device[name]])),
    },
    { title: sessionInfoSectionCaption, facts: known(wipe) },
  ].filter(({ facts }) => facts.length > 0)
}
