import type { PairingMethod } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { TextInput } from '../prompts/text-input-prompt.ts'

/** Whether this phone sends or receives. */
export interface RoleSelectionView {
  input: {
    strings: { title: string; orCaption: string }
    source: RoleChoice
    target: RoleChoice
  }
  result: { selectedRole: 'source' | 'target' }
  events: object
}

export interface RoleChoice {
  title: string
  description: string
  icon?: IconDescriptor | undefined
}

/** How the two phones find each other. */
export interface PairingMethodsView {
  input: {
    /** A method of type "primary" is offered as a card, any other as a text. */
    availableMethods: { id: string; caption: string; type: string; icon?: IconDescriptor | undefined }[]
    icons: Partial<Record<'header' | 'headerClose' | 'main' | 'qrCodeArrow', IconDescriptor>>
    strings: { headerDeviceCaption: string; titleDeviceCaption: string; descriptionDevice: string }
  }
  result: { selectedMethod: string }
  events: object
}

/** The code that one phone shows and the other takes, in one way or in several. */
export interface PairingExecuteView {
  input: {
    pairingMethods: PairingPanel[]
    strings: { orCaption: string }
    /** False reports a scanned code and leaves the view open. */
    dismissOnCodeDetected?: boolean
  }
  result: { code: string; type: PairingMethod.ScanQR } | undefined
  events: { codeReceived: { code: string; type: PairingMethod } }
}

export interface PairingPanel {
  id: string
  caption: string
  order?: number
  icon?: IconDescriptor | undefined
  data:
    | { type: PairingMethod.ScanQR; data: { qrOverlayImage?: string; errorCaption?: string; disabled?: boolean } }
    | { type: PairingMethod.EnterCode; data: { input: TextInput; errorCaption?: string } }
    | { type: PairingMethod.ShowQR | PairingMethod.ShowCode; data: { code: string } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    RoleSelection: RoleSelectionView
    PairingMethods: PairingMethodsView
    PairingExecute: PairingExecuteView
  }
}
