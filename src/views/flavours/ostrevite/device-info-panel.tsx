import { DeviceInfoPanel, type DeviceInfoPanelProps } from '../common/device-info-panel.tsx'

/** The device panel as the phone's state alone opens and closes it. */
export function OstreviteDeviceInfoPanel(props: DeviceInfoPanelProps) {
  return (
    <DeviceInfoPanel
      {...props}
      expandDeviceInfoPanelAccordion={undefined}
      followsEveryChange
      actionIcon="ChevronRight"
    />
  )
}
