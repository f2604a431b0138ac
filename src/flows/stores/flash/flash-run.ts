import type { Sent } from '#contracts'
import type { InstructionsView } from '#contracts/guides'
import type { Device } from '#device'
import { comparePhones, isItselfStill } from '#device/identity'
import { FlashResult, JourneyExitCode, JourneyStatus, type SessionType, whenAborted } from '#shared'
import type { FlowInput, JourneyToolkit } from '../../journey.ts'
import {
  buildPromptInput,
  createBackStages,
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  type DeviceStoreRecord,
  type PromptConfig,
  tellOfFailure,
} from '../../toolkit/index.ts'
import { readNumbers } from '../phone-numbers.ts'
import type { FlashDocument } from './flash-document.ts'
import type { FlashReporter } from './flash-reporter.ts'
import type { FlashEmitter } from './flashers.ts'
import type { RomStores } from './rom-matching.ts'
import type { RomSelectionHelper } from './rom-selection.ts'

export const log = createFlowLogger('flash')

export interface FlashFlowInput {
  variantId?: string
  lastFlow?: boolean
  /** The session that the phone's history shows at the end. */
  timelineSession?: { id?: string; type?: SessionType; numberLimit?: number; variantId?: string }
  /** False where the journey around it is about this very phone. */
  takesOtherPhones?: boolean
  sendFlowUpdate?: boolean
  repId?: string
}

/** What is known of the phone in one round of the journey. */
export interface FlashJob {
  facts: DeviceStoreRecord
  catalogue: RomStores
  isBricked: boolean
  /** The addresses of the systems that suit the phone, newest first. */
  candidates: string[]
  /** Only for a phone that can't say what it is: the clerk chooses its system. */
  selection: RomSelectionHelper | undefined
}

/** How a round ends: the journey ends like that, or begins anew. */
export type RoundEnd = JourneyExitCode | 'retry'

/** The address of the system that the phone gets: the newest, as long as nothing else has been chosen or found. */
export const nextSystem = ({ romUri }: FlashRun, { candidates }: FlashJob) => romUri ?? candidates[0]

/** Begins what the phone's history tells of the journey. */
export function startSession(
  reporter: FlashReporter,
  { variantId = '', journeyId, channel }: FlowInput & FlashFlowInput,
): void {
  reporter.journeyStart(variantId, journeyId)
  reporter.logChannel(channel)
}

const close = { id: 'close', caption: 'Close', level: 'primary' }

/** What the clerk has to hear even where the document has no words for it. */
export const ownPrompts = {
  systemMissing: {
    title: 'There is nothing to install yet',
    icon: { icon: 'cloud_off' },
    description: "This computer doesn't have a system for the phone. Nothing on the phone has changed.",
    options: [close],
  },
  needsCable: {
    title: 'This phone is on no cable',
    icon: { icon: 'usb_off' },
    description: 'A system can only be installed over a cable. Plug the phone in, and start again.',
    options: [close],
  },
  flashNotStarted: {
    title: 'The installation could not start',
    description: 'Nothing on the phone has changed.',
    options: [close],
  },
  connectDevice: {
    title: 'Plug the phone in again',
    description: "It goes on as soon as it's on the cable.",
    options: [{ id: 'cancel', caption: 'Finish', level: 'alternative' }],
  },
} satisfies Record<string, PromptConfig>

/** One run of the journey, with the phone as it comes and goes. */
export class FlashRun {
  /** What is on the cable. While the journey works on its phone, that may be another one. */
  onCable: Device | undefined
  /** The system that the phone gets, and for which phones it is. */
  romUri: string | undefined
  romFriendlyName = ''
  romModel = ''
  /** As far as the phone could ever say. */
  initialVersion = ''
  showsPreconditions = true
  /** The clerk knows that everything on the phone goes. */
  hasAgreed = false
  result = FlashResult.Success
  flasher: FlashEmitter | undefined
  /** The phones that this session in the history is about. It is one phone, as far as they say who they are. */
  private recorded: Device[]
  readonly preloader: ReturnType<typeof createPreloaderHelper>
  readonly status: ReturnType<typeof createJourneyStatusReporter>
  readonly stages: ReturnType<typeof createBackStages>
  trustGuide: Sent<InstructionsView['input']> | undefined

  constructor(
    readonly toolkit: JourneyToolkit<FlowInput & FlashFlowInput>,
    readonly document: FlashDocument,
    readonly reporter: FlashReporter,
    /** The phone that the journey is about. */
    public device: Device,
  ) {
    const { input, on, event } = toolkit
    this.onCable = device
    this.recorded = [device]
    this.preloader = createPreloaderHelper(toolkit)
    this.status = createJourneyStatusReporter({ event, lastFlow: input.lastFlow, initStatus: JourneyStatus.InProgress })
    this.stages = createBackStages(toolkit)
    on('deviceRemoval', () => {
      this.onCable = undefined
    })
    on('deviceArrival', ({ device }) => {
      this.onCable = device
    })
  }

  get isAway(): boolean {
    return this.onCable !== this.device
  }

  /**
   * Whether the phone itself is there still, and has told what is being read, and no other that its port is slow to tell of. The clerk
   * reads if not.
   */
  async isItself(reading?: Promise<unknown>): Promise<boolean> {
    if (await this.toolkit.action(isItselfStill(this.device, reading))) return true
    if (!this.isAway) {
      this.preloader.remove()
      await this.ask('flashNotStarted')
    }
    return false
  }

  /** Goes on with this phone. What was chosen and agreed holds only for the very one that it was about. */
  async takeUp(device: Device): Promise<void> {
    const matches = await Promise.all([this.device, ...this.recorded].map(phone => comparePhones(phone, device)))
    this.device = device
    if (matches[0] === 'same') return
    if (matches.includes('another')) await this.changeHistory(device)
    else this.recorded.push(device)
    const nothingKnown = { romUri: undefined, romFriendlyName: '', romModel: '', initialVersion: '' }
    Object.assign(this, { ...nothingKnown, showsPreconditions: true, hasAgreed: false })
  }

  /** Goes on in this phone's history. That of the one before it says that nothing came of the journey. */
  private async changeHistory(device: Device): Promise<void> {
    const { reporter, toolkit } = this
    const numbers = await toolkit.action(readNumbers(device))
    reporter.logJourneyEnd(JourneyExitCode.Error)
    reporter.logger.addContext({ ...numbers, ECID: undefined, deviceSessionGuid: undefined })
    reporter.refreshContext()
    startSession(reporter, toolkit.input)
    this.recorded = [device]
  }

  /** Shows where the journey is. */
  step(stepId: string, description?: string): void {
    const key = description && this.document.options.progressBarStepDesc[description]
    this.toolkit.event('progressBarCurrentStepId', {
      stepId,
      ...(description !== undefined && { description: key ? this.toolkit.tx(key) : '' }),
    })
  }

  /** Asks a question, unless the signal takes it back. Nothing comes where it is not configured. */
  async ask(name: string, { signal, values }: { signal?: AbortSignal; values?: object } = {}) {
    const prompt = this.document.prompts[name] ?? (ownPrompts as Record<string, PromptConfig>)[name]
    if (!prompt) return undefined
    const { view, views, tx, action } = this.toolkit
    const input = { ...buildPromptInput(prompt, tx, values), title: tx(prompt.title ?? '', values) }
    const page = view(1, views.Prompt, input)
    const forget = signal && whenAborted(signal, page.remove)
    // Without any of the answers nothing is done to the phone.
    this.stages.answer(() => page.done({ optionSelected: '' }), page.signal)
    const answer = await action(page)
    forget?.()
    page.remove()
    return answer?.optionSelected ?? ''
  }

  /** Says that something did not work. */
  async explain(error: unknown): Promise<void> {
    await this.stages.run(tellOfFailure, { error })
  }

  /** Asks while the journey waits for the clerk, and tells so in the tab. */
  async askClerk(name: string, options?: { signal?: AbortSignal; values?: object }) {
    this.status.journeyStatus(JourneyStatus.ActionRequired)
    const answer = await this.ask(name, options)
    this.status.journeyStatus(JourneyStatus.InProgress)
    return answer
  }
}
