import {
  array,
  boolean,
  enum_,
  type InferOutput,
  number,
  object,
  optional,
  record,
  string,
  tuple,
  union,
  unknown,
} from 'valibot'
import type { LogicalMapping } from '#device'
import { documentContract, PairingDisplay, warnOnce } from '#shared'
import { manualEntry } from '../eligibility/steps/step-fields.ts'
import { flowInput, journeyHooks } from '../hooks/hook-document.ts'
import { instructionsData, qrData } from '../tile-actions/action-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, prompts, text } from '../toolkit/index.ts'

const icon = optional(iconDescriptor)

const fieldStrings = object({ label: text, helperText: text, placeholder: text, defaultValue: text })

/** A way to get the store's app onto a phone. */
const deliveryOption = object({
  id: text,
  title: text,
  description: text,
  icon,
  inputField: optional(object({ strings: optional(fieldStrings), inputType: text, required: flag })),
  actions: optional(array(object({ deliveryOptionId: string(), caption: text })), []),
})

const deliveryOptions = object({
  deliveryOptions: optional(array(deliveryOption), []),
  strings: optional(captions),
  stringsOverride: optional(array(object({ journeyIds: array(string()), strings: captions }))),
  showDescription: flag,
  connectionUserInstructionButton: optional(object({ deliveryOptionId: string(), caption: text })),
  /** One page has the code for the app and the ways to connect. */
  useQrDeliveryAndConnectInstructions: flag,
  QRLink: optional(union([qrData, record(string(), qrData)])),
  SMSLink: optional(
    object({
      smsService: object({ templateId: string(), parameters: optional(record(string(), unknown())) }),
      smsSentPrompt: optional(
        object({
          title: text,
          description: text,
          icon,
          timeout: optional(object({ duration: number(), optionId: string() })),
          options: optional(array(object({ caption: text, level: text })), []),
        }),
      ),
    }),
  ),
  AndroidInstructions: optional(instructionsData),
  AppleInstructions: optional(instructionsData),
  SideLoad: optional(instructionsData),
  ConnectInstructions: optional(instructionsData),
  /** Lists a model as its identifier with its name in brackets. */
  ManualDevice: optional(object({ manualEntry: object({ ...manualEntry.entries, mergeLabelAndValue: flag }) })),
})

/** How a phone gets to a tab. */
const connectionMethod = object({
  type: enum_(PairingDisplay),
  caption: text,
  codeResetCaption: text,
  connectButtonCaption: text,
  openCameraCaption: text,
  errorCaptions: optional(object({ invalidCode: text, wrongCode: text })),
  input: optional(object({ strings: optional(fieldStrings) })),
})

/** A port of a box for two phones, by its label, and which of the two belongs there. */
const phonePlace = object({ port: string(), role: string() })

const tab = object({
  /** The box whose phone it shows. */
  kitId: string(),
  tabName: text,
  /** Makes the tab one for journeys between two phones. The first is the customer's old one. */
  phones: optional(tuple([phonePlace, phonePlace])),
  connectDeviceIcon: text,
  deliveryOptions: optional(deliveryOptions),
  connectionMethod: optional(array(connectionMethod)),
})

const noFramework = optional(object({ ios: boolean(), android: boolean() }))
const panelToggles = object({
  connectedToggle: text,
  connectedDelayMs: optional(number()),
  disconnectedToggle: text,
  disconnectedDelayMs: optional(number()),
})

/** What a journey says about the phone that it needs. */
const handlerData = object({
  /** By its name among the journeys of the phone's home screen, or among the hooks. */
  flow: text,
  flowInput,
  noFramework,
  availablePortLabels: optional(array(string())),
  devicePanel: optional(panelToggles),
  /** Shows the configured pages of instructions in place of single sentences. */
  enableInitInstructions: flag,
  requireDisconnection: flag,
  /** The journey's steps, which it tells by their ids. */
  progressBarSteps: optional(array(object({ id: string(), caption: text, hidden: flag }))),
  disabledDeliveryOptions: optional(array(string())),
})

const feature = object({
  id: string(),
  /** "journey" for a tile, "action" for the bar below. */
  type: text,
  title: text,
  description: text,
  size: text,
  icon: iconDescriptor,
  tag: text,
  optional: text,
  promoted: flag,
  tabSelector: text,
  explanation: optional(array(object({ id: text, title: text, description: text, icon: optional(iconDescriptor) }))),
  handlerData: optional(handlerData),
  /** They get the phone that the journey gets. */
  hooks: optional(journeyHooks),
  enableEndSessionPrompt: flag,
  enableErrorSessionPrompt: flag,
  /** What the clerk is told when the journey has done its work, by its name among the prompts. */
  donePrompt: text,
  /** The boxes in whose tabs it stands; without it, in all that are for a single phone. */
  tabs: optional(array(string())),
})

/** The tabs of a store's computer, and all that its flows say and ask around the journeys. */
export const retailDockyraDocument = documentContract(
  configurationDomainNames.retailDockyra,
  object({
    strings: optional(captions, {}),
    /** By `RetailPromptKey`. */
    prompts: optional(prompts, {}),
    icons: optional(record(string(), iconDescriptor), {}),
    tabs: array(tab),
    allowedHubsOnly: flag,
    frameworkAgentInjectedAppDetails: optional(record(string(), unknown())),
    /** The ports of each box, by its id. */
    ports: optional(record(string(), unknown()), {}),
    features: optional(array(feature), []),
    menu: optional(array(object({ id: string(), title: text, icon, prompt: text })), []),
    useRowsGridJourneys: flag,
    expandDevicePanel: flag,
    languages: optional(array(object({ id: string(), label: string() })), []),
    /** Partial themes that the clerk can choose from, by name. */
    colorPalettes: optional(array(object({ id: string(), label: string(), thumbnailColor: string() })), []),
    colorPalletteIdForPrinting: text,
    logoutButton: flag,
    enableVirtualKeyboard: flag,
    logoUrl: text,
    poweredByLogo: icon,
    footer: text,
    /** After so many minutes a code that nobody has used gives way to a new one. */
    sessionCodeTimeout: optional(number()),
  }),
)

export type RetailDocument = InferOutput<typeof retailDockyraDocument.schema>
export type RetailTab = RetailDocument['tabs'][number]
export type RetailFeature = RetailDocument['features'][number]
export type RetailHandlerData = InferOutput<typeof handlerData>
export type TabDeliveryOptions = InferOutput<typeof deliveryOptions>
export type ConnectionMethodConfig = InferOutput<typeof connectionMethod>

export const portsOf = ({ ports }: RetailDocument) => ports as LogicalMapping

/** The prompts around a store's journeys. */
export enum RetailPromptKey {
  EndSession = 'endSession',
  ErrorSession = 'errorSession',
  UnexpectedDisconnect = 'unexpectedDisconnect',
  DeviceNotConnected = 'deviceNotConnected',
  ConnectHub = 'connectHub',
  DifferentDevice = 'differentDevice',
  Logout = 'logout',
  DisconnectDevice = 'disconnectDevice',
  ZombieRecovery = 'zombieRecovery',
  SessionExpired = 'sessionExpired',
  UnauthorizedDevice = 'unauthorizedDevice',
  DeviceApiVersionPrompt = 'deviceApiVersionPrompt',
  Shutdown = 'shutdown',
  About = 'about',
  ConnectDevice = 'connectDevice',
  ConnectionError = 'connectionError',
  CloseFlow = 'closeFlow',
  CameraPermissionDenied = 'cameraPermissionDenied',
  DisconnectRemoteHost = 'disconnectRemoteHost',
  USBConnectionHelp = 'usbConnectionHelp',
}

/** The ids of the answers by which a clerk agrees. Any other one changes nothing, or ends what has lost its phone. */
const agreeingAnswers: Partial<Record<RetailPromptKey, string[]>> = {
  [RetailPromptKey.UnexpectedDisconnect]: ['stay'],
  [RetailPromptKey.ConnectionError]: ['stay'],
  [RetailPromptKey.DifferentDevice]: ['continue'],
  [RetailPromptKey.Logout]: ['logout'],
  [RetailPromptKey.CloseFlow]: ['end', 'yes'],
}

export const agrees = (question: RetailPromptKey, answer = '') => agreeingAnswers[question]?.includes(answer) ?? false

/** Names in the console the questions to which nobody can agree. */
export function nameUnanswerable({ prompts }: RetailDocument): void {
  for (const [question, ids] of Object.entries(agreeingAnswers)) {
    const prompt = prompts[question]
    if (!prompt || prompt.options?.some(({ id = '' }) => ids.includes(id))) continue
    const { name } = retailDockyraDocument
    warnOnce(
      `The question "${question}" of the configuration "${name}" has no answer with the id "${ids.join('" or "')}"`,
    )
  }
}
