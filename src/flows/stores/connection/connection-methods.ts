import type { Sent } from '#contracts'
import type { StoreConnectionMethod } from '#contracts/stores'
import type { Translate } from '#engine'
import { ConnectionControlState, generateGuid, PairingDisplay } from '#shared'
import type { ConnectionMethodConfig, RetailDocument } from '../retail-document.ts'

export type ConnectionMethod = Sent<Omit<StoreConnectionMethod, 'type'>> & {
  type: PairingDisplay
  errorCaptions?: { invalidCode: unknown; wrongCode: unknown }
  openCameraCaption?: unknown
}

/** What views draw of a tab's ways to connect a phone. */
export function createConnectionMethodsInput(
  {
    tabs,
    allowedHubsOnly = false,
    sessionCodeTimeout,
  }: Pick<RetailDocument, 'tabs' | 'allowedHubsOnly' | 'sessionCodeTimeout'>,
  tabId: string,
  tx: Translate,
  state = ConnectionControlState.Hidden,
): ConnectionMethod[] {
  const { connectionMethod = [] } = tabs.find(({ kitId }) => kitId === tabId) ?? {}
  return connectionMethod.map(
    method =>
      ({
        ...method,
        id: generateGuid(),
        caption: tx(method.caption ?? ''),
        ...captionsOf(method, tx, allowedHubsOnly && state),
        ...(method.type === PairingDisplay.ShowCode && { timeoutDuration: sessionCodeTimeout }),
      }) as ConnectionMethod,
  )
}

function captionsOf(method: ConnectionMethodConfig, tx: Translate, hubState: ConnectionControlState | false): object {
  const { type, caption, codeResetCaption, connectButtonCaption, errorCaptions, openCameraCaption, input } = method
  switch (type) {
    case PairingDisplay.ShowCode:
      return { codeResetCaption: tx(codeResetCaption ?? 'show_code_connection_reset_caption') }
    case PairingDisplay.EnterCode: {
      const { label = 'label_caption', helperText, placeholder } = input?.strings ?? {}
      return {
        connectButtonCaption: tx(connectButtonCaption ?? 'connect_button_caption'),
        errorCaptions: {
          invalidCode: tx(errorCaptions?.invalidCode ?? 'invalid_code_error_caption'),
          wrongCode: tx(errorCaptions?.wrongCode ?? 'incorrect_code_error_caption'),
        },
        input: {
          input: {
            strings: {
              label: tx(label),
              helperText: helperText && tx(helperText),
              placeholder: placeholder ? tx(placeholder) : '',
            },
          },
        },
      }
    }
    case PairingDisplay.ScanQR:
      return { openCameraCaption: openCameraCaption ? tx(openCameraCaption) : '' }
    case PairingDisplay.USB: {
      if (hubState === false) return {}
      const isOff = hubState === ConnectionControlState.Disconnect
      const ofHubs = isOff ? 'vyd_usb_no_box_connected_instruction_title' : caption
      return { caption: tx(ofHubs ?? 'vyd_usb_connection_instruction_title') }
    }
    default:
      return {}
  }
}
