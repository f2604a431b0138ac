import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'
import type { TextInput } from '../prompts/text-input-prompt.ts'

/** The ways in which the app that connects a phone to a store's computer can get onto that phone. */
export interface ConnectivityAppDeliveryView {
  input: {
    strings: { title: string; description?: string }
    showDescription?: boolean
    deliveryOptions: DeliveryOption[]
    /** Leads to help, above the options. */
    connectionUserInstructionButton?: ViewActionButton | undefined
  }
  result: undefined
  events: {
    deliveryOptionSelected: { actionId: string; optionId: string; linkId?: string | undefined; msisdn?: string }
  }
}

export interface DeliveryOption {
  id: string
  /** The option's name in the configuration. */
  linkId?: string | undefined
  title: string
  description: string
  icon?: IconDescriptor | undefined
  /** The field for the number that a message goes to. */
  inputField?: { input: Pick<TextInput, 'inputType' | 'strings' | 'required'> } | undefined
  actionButton: ViewActionButton[]
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ConnectivityAppDelivery: ConnectivityAppDeliveryView
  }
}
