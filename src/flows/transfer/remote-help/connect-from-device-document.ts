import { array, enum_, type InferOutput, object, optional, record, string } from 'valibot'
import { documentContract, RemoteConnectionMethod } from '#shared'
import {
  atLeastOne,
  captions,
  configurationDomainNames,
  flag,
  iconDescriptor,
  promptConfig,
  text,
} from '../../toolkit/index.ts'

const page = { title: text, description: text }

/** How a customer lets an expert reach this phone. Texts are caption keys. */
export const connectFromDeviceDocument = documentContract(
  configurationDomainNames.connectFromDevice,
  object({
    strings: captions,
    /** `logo`, `noInternet`, and one for each method. */
    icons: optional(record(string(), iconDescriptor), {}),
    connectionSelection: object({
      ...page,
      /** In the order in which they are offered. A single one needs no choice. */
      connectionMethods: array(
        object({ type: enum_(RemoteConnectionMethod), permissions: optional(array(string()), []) }),
      ),
      reconnectionTitle: text,
      reconnectionDescription: text,
      reconnectionIndicationCaption: text,
      reconnectionIndicationCaptionIcon: optional(iconDescriptor),
      remoteConnectionNoInternetCaption: text,
    }),
    connectionMethods: object({
      showCode: optional(
        object({
          ...page,
          resetCodeCaption: text,
          /** How long a code will do, in seconds. */
          timeoutDuration: atLeastOne,
          showQrButton: flag,
        }),
      ),
      showQR: optional(object(page)),
      enterCode: optional(object({ ...page, validationErrorCaption: text, manyAttemptsErrorCaption: text })),
      scanQR: optional(object({ ...page, validationErrorCaption: text })),
      usb: optional(object(page)),
    }),
    connectStatus: object({
      ...page,
      connectionCaption: text,
      disconnectButtonCaption: text,
      illustration: text,
      image: optional(iconDescriptor),
      logoIcon: optional(iconDescriptor),
      /** Shows the phone's history as it grows, in place of the picture. */
      showTimeline: flag,
      keepScreenOn: flag,
      allowBack: flag,
      allowHomeButton: flag,
    }),
    /** Asked before the customer ends a session. */
    viewDisconnectionPrompt: optional(promptConfig),
  }),
)

export type ConnectFromDeviceDocument = InferOutput<typeof connectFromDeviceDocument.schema>
