import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { MirelliteMobileDockyra } from '../mirellite/mobile-dockyra.tsx'
import { OstreviteDeviceInfoPanel } from './device-info-panel.tsx'

/** The home screen without the installation's identifier, and with a device panel of its own. */
export function OstreviteMobileDockyra(props: ViewProps<MobileDockyraView>) {
  const footer = { ...props.footer, frameworkId: undefined }
  return <MirelliteMobileDockyra {...props} footer={footer} Panel={OstreviteDeviceInfoPanel} />
}
