import { SmsSendStatus } from '#cloud'
import type { Sent } from '#contracts'
import type { DeliveryOption } from '#contracts/transfer'
import type { Device } from '#device'
import type { Translate, ViewHandle } from '#engine'
import { ActionState, generateGuid, isRecord, whenAborted } from '#shared'
import { smsErrorTextByStatus } from '../../history/reports/msisdn-validation-flow.ts'
import { sendTextMessage } from '../../history/reports/senders.ts'
import type { QrData } from '../../tile-actions/action-document.ts'
import { createInstructionsInput, createShowQrInput } from '../../tile-actions/guide-inputs.ts'
import { ExplainedError, onPress, SmsErrorTextKey, UnsureMessageTextKey } from '../../toolkit/index.ts'
import type { TabDeliveryOptions } from '../retail-document.ts'
import type { ConnectionMethod } from './connection-methods.ts'
import { log } from './device-agent.ts'
import type { PhoneSearch } from './phone-search.ts'

/** What an action of a delivery option does. */
export enum DeliveryOptionType {
  SMSLink = 'SMSLink',
  QRLink = 'QRLink',
  AndroidInstructions = 'AndroidInstructions',
  AppleInstructions = 'AppleInstructions',
  SideLoad = 'SideLoad',
  ConnectInstructions = 'ConnectInstructions',
  ManualDevice = 'ManualDevice',
}

/** What the clerk chose, as the view tells it. */
export interface DeliveryChoice {
  actionId: string
  optionId?: string
  msisdn?: string | undefined
  linkId?: string | undefined
}

/** The ways to a phone that the run's tab offers for this journey, which may take none that is entered by hand. */
export function getTabDeliveryOptions(run: PhoneSearch): TabDeliveryOptions | undefined {
  const { retail, tabId, handlerData, flowDocument } = run
  const options = retail.tabs.find(tab => tab.kitId === tabId && tab.deliveryOptions)?.deliveryOptions
  if (!options) return undefined
  const { disabledDeliveryOptions: disabled = [] } = handlerData
  const takesEntered = flowDocument.prerequisites?.virtualDevice?.enable === true
  const fits = (action: DeliveryAction) => takesEntered || !isManualEntry(action)
  const deliveryOptions = options.deliveryOptions
    .filter(({ id = '', actions }) => !disabled.includes(id) && (actions.length === 0 || actions.some(fits)))
    .map(option => ({ ...option, actions: option.actions.filter(fits) }))
  return { ...options, deliveryOptions }
}

type DeliveryAction = TabDeliveryOptions['deliveryOptions'][number]['actions'][number]

const isManualEntry = ({ deliveryOptionId }: DeliveryAction) => deliveryOptionId === DeliveryOptionType.ManualDevice

export function createDeliveryOptionsInput(
  options: TabDeliveryOptions['deliveryOptions'],
  tx: Translate,
  msisdn = '',
): Sent<DeliveryOption>[] {
  return options.map(({ id, title = '', description = '', icon, inputField, actions }) => {
    const { label = '', helperText, placeholder = '', defaultValue = '' } = inputField?.strings ?? {}
    const strings = {
      label: tx(label),
      helperText: helperText && tx(helperText),
      placeholder: tx(placeholder),
      defaultValue: msisdn || tx(defaultValue),
    }
    return {
      id: generateGuid(),
      linkId: id,
      title: tx(title),
      description: tx(description),
      icon,
      ...(inputField && { inputField: { input: { ...inputField, strings } } }),
      actionButton: actions.map(({ deliveryOptionId, caption = '' }) => ({
        id: deliveryOptionId,
        state: ActionState.Enabled,
        strings: { caption: tx(caption) },
      })),
    } as Sent<DeliveryOption>
  })
}

/** Runs what the clerk chooses. What is still open of that closes with the signal: by then there is a phone. */
export function createDeliveryOptionHandler(run: PhoneSearch, options: TabDeliveryOptions, signal: AbortSignal) {
  const { toolkit, tabId, flowDocument, preloader } = run
  const { event, on, tx, view, views } = toolkit
  const { write, logger } = run.reporter

  /** While the option is open, Back is for that and not for the journey. Unless it answers it, nothing comes after Back. */
  async function unlessLeft<Outcome>(work: PromiseLike<Outcome>, goBack?: () => void): Promise<Outcome | undefined> {
    const open = new AbortController()
    event('handleBackButtonByChildren', { status: true })
    whenAborted(open.signal, () => event('handleBackButtonByChildren', { status: false }))
    const forget = whenAborted(signal, () => open.abort())
    const left = new Promise<undefined>(resolve => on('back', goBack ?? (() => resolve(undefined)), open.signal))
    try {
      return await Promise.race([work, left])
    } finally {
      forget()
      open.abort()
    }
  }

  async function untilClosed(page: ViewHandle & PromiseLike<unknown>): Promise<void> {
    const forget = whenAborted(signal, page.remove)
    await unlessLeft(page)
    forget()
    page.remove()
  }

  async function enterDevice(): Promise<Outcome> {
    const { virtualDevice } = flowDocument.prerequisites ?? {}
    if (!virtualDevice?.enable) return undefined
    preloader.show()
    const entry = new AbortController()
    const forget = whenAborted(signal, () => entry.abort())
    try {
      const { runVirtualDeviceFlow } = await import('../virtual-device/virtual-device-flow.ts')
      const input = { virtualDevice, tabId, logger }
      const options = { signal: entry.signal, closesOnFailure: true }
      const form = toolkit.flow(runVirtualDeviceFlow, input, undefined, options)
      const result = await unlessLeft(form, () => form.notify('back', undefined))
      if (result?.externalInfo) write.deviceExternalInfo(result.externalInfo)
      return { device: result?.device }
    } finally {
      forget()
      entry.abort()
      preloader.remove()
    }
  }

  async function sendLink(msisdn: string): Promise<void> {
    const { smsService, smsSentPrompt } = options.SMSLink ?? {}
    if (!msisdn || !smsService) return
    log('sending sms with store info to user')
    const { templateId, parameters = {} } = smsService
    const answer = await sendTextMessage({ msisdn, isOtacSms: false, templateId, parameters }, logger)
    log('sending sms done with: %j', answer)
    if (answer.status !== SmsSendStatus.Ok) {
      const text = answer.isUnsure ? UnsureMessageTextKey.Description : smsErrorTextByStatus[answer.status]
      throw new ExplainedError(text ?? SmsErrorTextKey.ServerErrorSms)
    }
    if (!smsSentPrompt) return
    const { title = '', description = '', icon, timeout, options: buttons } = smsSentPrompt
    const prompt = view(1, views.Prompt, {
      title: tx(title),
      description: tx(description),
      icon,
      timeout,
      options: buttons.map(({ caption = '', level }, index) => ({
        id: `button ${index}`,
        caption: tx(caption),
        level,
      })),
    })
    await untilClosed(prompt)
  }

  async function invoke({ actionId, optionId = '', msisdn = '', linkId }: DeliveryChoice): Promise<Outcome> {
    if (actionId === DeliveryOptionType.ManualDevice) return enterDevice()
    if (!(actionId in DeliveryOptionType)) return undefined
    write.deliveryOptionSelected(actionId)
    switch (actionId) {
      case DeliveryOptionType.QRLink: {
        const link = qrLinkOf(options, linkId)
        if (link) await untilClosed(view(1, views.ShowQR, createShowQrInput(link, optionId, tx, run.reporter.storeId)))
        return undefined
      }
      case DeliveryOptionType.SMSLink:
        await sendLink(msisdn)
        return undefined
      default: {
        const guide = options[actionId as DeliveryOptionType.SideLoad]
        if (guide) await untilClosed(view(0, views.Instructions, createInstructionsInput(guide, tx)))
        return undefined
      }
    }
  }

  return {
    invoke,

    offersEntry: options.deliveryOptions.some(({ actions }) => actions.some(isManualEntry)),

    /** Where there is but one thing to do, nobody has to choose it. */
    get defaultOption(): DeliveryOptionType.ManualDevice | undefined {
      const [only, ...others] = options.deliveryOptions.flatMap(({ actions }) => actions)
      const isManual = only && isManualEntry(only) && others.length === 0
      return isManual && options.deliveryOptions.length === 1 ? DeliveryOptionType.ManualDevice : undefined
    },

    /** Shows the options, and promises what the first of them that ends has led to. */
    selectOption(msisdn: string): Promise<Outcome> {
      const help = options.connectionUserInstructionButton
      const page = view(0, views.ConnectivityAppDelivery, {
        strings: {
          title: tx('connectivity_app_delivery_title'),
          description: tx('connectivity_app_delivery_description'),
        },
        showDescription: options.showDescription,
        deliveryOptions: createDeliveryOptionsInput(options.deliveryOptions, tx, msisdn),
        connectionUserInstructionButton: help && {
          id: help.deliveryOptionId,
          state: ActionState.Enabled,
          strings: { caption: tx(help.caption ?? '') },
        },
      })
      return new Promise(resolve => {
        const answer = async (choice: DeliveryChoice) => {
          try {
            resolve(await invoke(choice))
          } catch (error) {
            // The page stays for another choice, unless what has failed took its place.
            if (!page.isShown) resolve(undefined)
            throw error
          }
        }
        page.on('deliveryOptionSelected', onPress(toolkit, answer))
      })
    },

    /** The app and the ways to connect on one page. */
    qrAppDeliveryAndConnect(msisdn: string, connectionMethods: ConnectionMethod[]) {
      return view(0, views.QrDeliveryAndConnect, {
        strings: {
          or: tx('qr_delivery_connect_method_or'),
          qrDownloadTitle: tx('qr_delivery_download_title'),
          connectionMethodTitle: tx('qr_delivery_connect_method_title'),
          connectionMethodDescription: tx('qr_delivery_connect_method_description'),
        },
        qrLink: qrLinkOf(options)?.oneLinkUrl,
        deliveryOptions: createDeliveryOptionsInput(options.deliveryOptions, tx, msisdn),
        connectionMethods,
      })
    },
  }
}

type Outcome = { device?: Device | undefined } | undefined

/** The app's link, which may differ by option. Without a name it is the first. */
function qrLinkOf({ QRLink: links }: TabDeliveryOptions, name?: string): QrData | undefined {
  if (!links) return undefined
  const byName = Object.entries(links).filter(([, link]) => isRecord(link) && 'oneLinkUrl' in link)
  const named = name ? byName.find(([key]) => key === name) : undefined
  const own = 'oneLinkUrl' in links && typeof links.oneLinkUrl === 'string' ? (links as QrData) : undefined
  return (named?.[1] as QrData | undefined) ?? own ?? (byName[0]?.[1] as QrData | undefined)
}
