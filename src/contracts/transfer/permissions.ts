import type { ViewActionButton } from '../common/view-action-button.ts'

/** Explains a list of permissions, and offers up to two ways on. */
export interface PermissionsView {
  input: {
    strings: { title: string; description: string }
    permissions: { title: string; description: string }[]
    button?: PermissionsButton | undefined
    cancelButton?: PermissionsButton | undefined
  }
  /** The id of the button. */
  result: { result: string }
  events: object
}

export type PermissionsButton = Pick<ViewActionButton, 'id' | 'state'> & Partial<Pick<ViewActionButton, 'strings'>>

declare module '../catalogue.ts' {
  interface ViewContracts {
    Permissions: PermissionsView
  }
}
