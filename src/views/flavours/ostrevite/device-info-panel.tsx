import { DeviceInfoPanel, type DeviceInfoPanelProps } from '../mirellite/device-info-panel.tsx'

/** The device panel without a word from the flow in when it opens. */
export function OstreviteDeviceInfoPanel(props: DeviceInfoPanelProps) {
  return <DeviceInfoPanel {...props} expandDeviceInfoPanelAccordion={undefined} actionIcon="ChevronRight" />
}
