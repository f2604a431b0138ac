import { array, enum_, type InferOutput, number, object, optional, picklist, record, string } from 'valibot'
import { documentContract, PairingMethod, transferDataTypeMap } from '#shared'
import {
  atLeastOne,
  captions,
  configurationDomainNames,
  flag,
  iconDescriptor,
  prompts,
  text,
} from '../../toolkit/index.ts'

/** The kinds of content that can be moved. */
export type TransferDataTypeKey = keyof typeof transferDataTypeMap
const dataTypeKey = picklist(Object.keys(transferDataTypeMap) as TransferDataTypeKey[])

/** Whether the phone's gallery learns of each new file at once, or of all at the end. */
export enum GalleryRefreshBehavior {
  Once = 'ONCE',
  Each = 'EACH',
}

const permissionIds = optional(array(string()), [])

const role = object({
  /** `pairing` stands on the card of the role, the others on the page that follows. */
  icons: optional(record(string(), iconDescriptor), {}),
  strings: optional(object({ descriptionDevice: text, headerDeviceCaption: text, titleDeviceCaption: text }), {}),
})

const pairing = object({
  source: role,
  target: role,
  /** The choices, and what each shows on either phone. Those of type "primary" are cards. */
  pairingSelection: array(
    object({
      id: string(),
      caption: string(),
      type: text,
      icon: optional(iconDescriptor),
      resultingMethods: array(enum_(PairingMethod)),
    }),
  ),
  pairingMethods: array(
    object({
      type: enum_(PairingMethod),
      id: string(),
      caption: string(),
      icon: optional(iconDescriptor),
      data: optional(
        object({
          qrOverlayImage: text,
          input: optional(
            object({
              id: text,
              icon: optional(iconDescriptor),
              required: flag,
              variant: text,
              autoFocus: flag,
              strings: optional(object({ label: text, placeholder: text, defaultValue: text, helperText: text })),
            }),
          ),
        }),
        {},
      ),
    }),
  ),
  /** How often the receiving phone shows another code, in seconds. */
  refreshCodeTimeoutInSec: optional(atLeastOne, 30),
})

/** What a transfer between two phones shows and decides by. Texts are caption keys. */
export const transferDocument = documentContract(
  configurationDomainNames.transfer,
  object({
    strings: captions,
    appBar: optional(
      object({
        roleSelection: text,
        pairMethod: text,
        pairExecution: text,
        fileSelection: text,
        standByFileSelection: text,
        transfer: text,
        transferCanceled: text,
        transferCompleted: text,
      }),
      {},
    ),
    prompts: optional(prompts, {}),
    pairing,
    inProgress: optional(
      object({
        sessionThresholdToIncompleteInSec: optional(number()),
        hideTimeRemaining: flag,
        hideProgressOnTarget: flag,
      }),
      {},
    ),
    /** What is offered, in this order. */
    dataTypes: array(
      object({
        type: dataTypeKey,
        caption: string(),
        description: text,
        icon: optional(iconDescriptor),
        defaultSelected: flag,
      }),
    ),
    /** What an Android leaves out of each kind. */
    dataTypesBlacklist: optional(record(dataTypeKey, array(string())), {}),
    requiredPermissions: optional(
      object({
        dataSelection: permissionIds,
        receiveContent: permissionIds,
        wifiDirect: permissionIds,
        qrScan: permissionIds,
      }),
      {},
    ),
    refreshGalleryBehavior: optional(enum_(GalleryRefreshBehavior)),
    preloaderStrings: optional(record(string(), string())),
    variants: optional(
      array(
        object({
          journeyOverrides: optional(object({ flowOptions: optional(object({ deleteAppAfterUse: flag })) })),
        }),
      ),
      [],
    ),
  }),
)

export type TransferStore = InferOutput<typeof transferDocument.schema>
