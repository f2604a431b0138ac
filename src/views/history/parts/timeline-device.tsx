/*
 * Collects what is known of the phone into captioned facts and hands them to DeviceInfoBlock,
 * leaving out those without a value; with neither a nickname nor a fact, nothing is rendered.
 */
import { useMemo } from 'react'
import type { DeviceTimelineProps } from '../device-timeline.tsx'
import { DeviceInfoBlock } from './device-info-block.tsx'

/** The phone that the history is about, as far as any session tells. */
export function TimelineDevice(props: DeviceTimelineProps) {
  const { timeline = [], strings, imei, hideDeviceImage, isRepairStatus, icons } = props
  // The first session with attributes supplies them all; what it lacks isn't filled in from later
  // ones.
  const attributes = timeline.find(({ deviceInfo }) => deviceInfo?.attributes)?.deviceInfo?.attributes ?? undefined
  const { caption } = strings.deviceInfo
  const facts = useMemo(() => {
    const { make, model, capacityGB, standardIdentifiers } = attributes ?? {}
    // An empty IMEI in the attributes falls back to the one passed in, which can make a fact even
    // without attributes.
    const ownImei = standardIdentifiers?.imei || imei
    return [
      { id: 'make', key: caption.make, value: make },
      { id: 'model', key: caption.model, value: model },
      { id: 'imei', key: caption.standardIdentifiers.imei || (imei ?? ''), value: ownImei },
      { id: 'capacity', key: caption.capacityGB, value: capacityGB && `${capacityGB}GB` },
    ].flatMap(({ value, ...fact }) => (value ? [{ ...fact, value }] : []))
  }, [attributes, caption, imei])
  if (!attributes?.nickname && facts.length === 0) return null
  return (
    <DeviceInfoBlock
      imageUrl={(!hideDeviceImage && attributes?.imageURL) || undefined}
      nickname={attributes?.nickname ?? undefined}
      keyValuePairs={facts}
      isRepairStatus={isRepairStatus}
      copyIcon={icons.copy}
    />
  )
}
