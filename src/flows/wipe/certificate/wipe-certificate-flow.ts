import type { TimelineSession } from '#contracts/history'
import { isValidImei, SessionType, sleep, ValidationType } from '#shared'
import { TimelineQuery } from '../../history/timeline-query.ts'
import type { JourneyFlow } from '../../journey.ts'
import {
  buildPromptInput,
  createBackStages,
  createFlowLogger,
  createPreloaderHelper,
  loadDomainConfiguration,
  loadErrorHandling,
  loadTheme,
  showErrorPrompt,
  textPromptInput,
  translateOrEmpty,
} from '../../toolkit/index.ts'
import { certificateContentDocument, wipeCertificateDocument } from './wipe-certificate-document.ts'
import { begunWipes, type WipeLevel, wipeLevelOf } from './wipe-level.ts'

const log = createFlowLogger('flow/timeline/wipeCertificate')

/** Below it the question for the next phone stays open. */
const answerSlot = 1

export enum WipeCertificateExitCode {
  NoPromptConfiguration = 'NoPromptConfiguration',
  Success = 'Success',
}

interface WipeCertificateInput {
  context?: { device?: { imei?: string } }
}

/** Gives out certificates for phones that were erased, one after another. */
export const wipeCertificate: JourneyFlow<WipeCertificateInput> = async toolkit => {
  const { action, input, strings, tx, view, views } = toolkit
  const stages = createBackStages(toolkit)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const [content, document, theme] = await action(
    Promise.all([
      loadDomainConfiguration(certificateContentDocument),
      loadDomainConfiguration(wipeCertificateDocument),
      loadTheme(),
    ]),
  )
  strings(content.strings)
  strings(document.strings)
  const findPrompt = (type: string) => document.prompts.find(prompt => prompt.type === type)
  const entryPrompt = findPrompt('imeiInput')
  if (!entryPrompt) return { exitCode: WipeCertificateExitCode.NoPromptConfiguration }

  const entry = view(0, views.TextInputPrompt, {
    ...textPromptInput(entryPrompt, tx, {
      validationFunction: ValidationType.Serial,
      validationOptions: entryPrompt.validationOptions ?? { regex: '^[a-zA-Z0-9]{6,30}$' },
      strings: { defaultValue: input.context?.device?.imei ?? '' },
    }),
    keepShowing: true,
  })
  entry.on('dataInput', ({ input: identifier, optionId }) => {
    if (optionId === 'dismiss') entry.done(undefined)
    else certify(String(identifier)).catch(log.logError)
  })
  stages.answer(() => entry.done(undefined), entry.signal)
  await entry
  return { exitCode: WipeCertificateExitCode.Success }

  async function certify(identifier: string): Promise<void> {
    const search = createPreloaderHelper(toolkit, answerSlot)
    search.show()
    const { sessions, hasFailed } = await action(
      new TimelineQuery()
        .setSession({ sessionTypesIdsVariants: [{ type: SessionType.Wipe }] })
        .setDevice(isImei(identifier) ? { IMEI: identifier } : { Serial: identifier })
        .read(),
    )
    search.remove()
    const wipes = begunWipes(sessions)
    if (hasFailed) await tellOfFailure()
    else if (sessions.length === 0) await refuse('noTimeline', identifier)
    else {
      const level = wipeLevelOf(wipes, document.inputParameters)
      const [session] = wipes
      if (session && level) await showCertificate(identifier, session, level)
      else await refuse('wipeNotCertified', identifier)
    }
  }

  async function tellOfFailure(): Promise<void> {
    const notice = new AbortController()
    stages.answer(() => notice.abort(), notice.signal)
    await showErrorPrompt(toolkit, await action(loadErrorHandling()), notice)
    notice.abort()
  }

  async function refuse(type: string, imei: string): Promise<void> {
    const prompt = findPrompt(type)
    if (!prompt) {
      log.error(`missing ${type} prompt. skipping...`)
      return
    }
    const answer = view(answerSlot, views.Prompt, buildPromptInput(prompt, tx, { imei }))
    stages.answer(answer.remove, answer.signal)
    await answer
    answer.remove()
  }

  async function showCertificate(identifier: string, session: TimelineSession, level: WipeLevel): Promise<void> {
    const text = (key: string) => translateOrEmpty(key, tx) ?? ''
    const { certified, result, bookmark, logo, diplomaStamp, backgroundImage } = content.icons.wipe
    const captions = Object.entries(content.sections.deviceSectionCaptions).map(([name, key]) => [name, text(key)])
    const certificate = view(answerSlot, views.WipeCertificate, {
      deviceCaptions: Object.fromEntries(captions),
      session,
      viewables: {
        title: text('wipe_title'),
        description: text('wipe_description'),
        deviceInfoSectionCaption: text('wipe_device_section_caption'),
        sessionInfoSectionCaption: text('wipe_session_section_caption'),
        caption: {
          certified: text('wipe_certified_caption'),
          result: { failure: text('wipe_result_caption_failure'), success: text('wipe_result_caption_success') },
          wipeIdKey: text('wipe_id_key'),
          wipeDateKey: text('wipe_date_key'),
          wipeLevelKey: text('wipe_level_key'),
          wipeLevel: text(level),
          wipeDescription: text('wipe_description_session_info'),
          wipeLocation: text('wipe_location_session_info'),
          wipeDescriptionSessionInfoKey: text('wipe_description_session_info_key'),
          wipeLocationSessionInfoKey: text('wipe_location_session_info_key'),
          esimWipeStatusKey: text('esim_wipe_status_Key'),
          esimWipeStatus: text('esim_wipe_status'),
        },
        icon: { logo, bookmark, certificationIcon: certified, resultIcon: result },
        diplomaStamp,
        backgroundImage,
      },
      filename: `${identifier}.certificate.pdf`,
      theme,
    })
    stages.answer(() => certificate.done(undefined), certificate.signal)
    await certificate
    await sleep(200)
    certificate.remove()
  }
}

function isImei(identifier: string): boolean {
  return /^\d{15}$/.test(identifier) && isValidImei(identifier)
}
