import type { Sent } from '#contracts'
import type { PairingExecuteView, PairingMethodsView, RoleSelectionView } from '#contracts/transfer'
import type { Translate } from '#engine'
import { PairingMethod, type TransferRole } from '#shared'
import type { TransferStore } from '../content/transfer-document.ts'
import { DataSelectionTextKey as TextKey } from '../content/transfer-texts.ts'

const codeChoice = 'pairing_selection_use_code'
const digitsShown = [PairingMethod.ShowQR, PairingMethod.ShowCode]
const digitsTaken = [PairingMethod.ScanQR, PairingMethod.EnterCode]

/** What records call a way to pair. */
export const pairingKind = (choice: string) => (choice === codeChoice ? 'digits' : 'scan_qr')

/** Makes what the views of the pairing draw. */
export function createPairingInputs({ pairing }: TransferStore, tx: Translate) {
  const text = (key: string | undefined) => tx(key ?? '')
  const panelsFor = (choice: string, methods: PairingMethod[]) => {
    const { resultingMethods = [] } = pairing.pairingSelection.find(({ id }) => id === choice) ?? {}
    return pairing.pairingMethods.filter(({ type }) => methods.includes(type) && resultingMethods.includes(type))
  }
  const panels = (
    kept: TransferStore['pairing']['pairingMethods'],
    dataOf: (panel: (typeof kept)[number]) => object,
  ): Sent<PairingExecuteView['input']> => ({
    pairingMethods: kept.map((panel, order) => {
      const { id, caption, icon, type } = panel
      return { id, order, icon, caption: tx(caption), data: { type, data: dataOf(panel) } }
    }) as Sent<PairingExecuteView['input']>['pairingMethods'],
    strings: { orCaption: tx(TextKey.PairingRoleSelectionOr) },
    dismissOnCodeDetected: false,
  })

  return {
    roleSelectionInput: (): Sent<RoleSelectionView['input']> => ({
      strings: { title: tx(TextKey.PairingRoleSelectionTitle), orCaption: tx(TextKey.PairingRoleSelectionOr) },
      source: {
        title: tx(TextKey.PairingRoleSelectionSourceTitle),
        description: tx(TextKey.PairingRoleSelectionSourceDescription),
        icon: pairing.source.icons.pairing,
      },
      target: {
        title: tx(TextKey.PairingRoleSelectionTargetTitle),
        description: tx(TextKey.PairingRoleSelectionTargetDescription),
        icon: pairing.target.icons.pairing,
      },
    }),

    pairingMethodsInput(role: TransferRole): Sent<PairingMethodsView['input']> {
      const { icons, strings } = pairing[role]
      return {
        availableMethods: pairing.pairingSelection.map(({ id, caption, type = '', icon }) => {
          return { id, caption: tx(caption), type, icon }
        }),
        icons,
        strings: {
          headerDeviceCaption: text(strings.headerDeviceCaption),
          titleDeviceCaption: text(strings.titleDeviceCaption),
          descriptionDevice: text(strings.descriptionDevice),
        },
      }
    },

    /** The target's page: its code, as digits or as a picture. */
    shownCode: (choice: string, code: string) => panels(panelsFor(choice, digitsShown), () => ({ code })),

    /** The source's page, which takes the other phone's code. */
    takenCode: (choice: string, disabled = false) =>
      panels(panelsFor(choice, digitsTaken), ({ type, data: { input = {}, qrOverlayImage } }) => {
        if (type === PairingMethod.ScanQR)
          return { qrOverlayImage, errorCaption: tx(TextKey.PairingNoCamera), disabled }
        const { id, icon, required = true, variant = 'standard', autoFocus = true, strings = {} } = input
        const captions = Object.entries(strings).map(([name, caption]) => [name, text(caption)])
        return {
          input: {
            id,
            icon,
            required,
            variant,
            autoFocus,
            disabled,
            error: false,
            strings: Object.fromEntries(captions),
          },
          errorCaption: '',
        }
      }),

    takesPictures: (choice: string) => panelsFor(choice, [PairingMethod.ScanQR]).length > 0,
  }
}

export type PairingInputs = ReturnType<typeof createPairingInputs>
