import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'

/** Explains the permissions that the app is about to ask the phone for. */
export interface PermissionRequestView {
  input: {
    strings: {
      title?: string
      description?: string
      additional_text?: string
      app_bar_title?: string
      button_caption?: string
    }
    permissions: { title: string; description: string; icon?: IconDescriptor | undefined }[]
    button?: ViewActionButton
    cancelButton?: ViewActionButton | undefined
    showAppBar?: boolean
  }
  /** The id of the pressed button: "cancel" refuses, anything else goes on. */
  result: { result: string } | undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PermissionRequest: PermissionRequestView
  }
}
