import { ChatInputKind, type InitSessionInput } from '#cloud'
import { apiRoot } from '#device'
import { ChatbotExitCode, whenAborted } from '#shared'
import { ratingRecords } from '../../diagnostics/content/article-rating.ts'
import type { JourneyFlow } from '../../journey.ts'
import {
  createFlowLogger,
  createOverlay,
  createPreloaderHelper,
  defineReporter,
  findVariant,
  getDeviceStore,
  loadDomainConfiguration,
  record,
  unknownVariant,
  unlessBack,
} from '../../toolkit/index.ts'
import { answerChat } from './answer-chat.ts'
import { chatbotDocument } from './chatbot-document.ts'
import { anyOf, openConversation } from './conversation.ts'

const log = createFlowLogger(chatbotDocument.name)

export const createChatbotReporter = defineReporter('chatbotSessionGuid', {
  logSessionId: record('chatbot_session_id', (sessionId: string) => ({ sessionId })),
  logUserMessage: record('chatbot_user_message', (message: { id: number; text: string }) => ({ message })),
  logUserMessageAction: record('chatbot_user_message_action', (chosenAction: object) => ({ chosenAction })),
  logRunTestUserAgreement: record('chatbot_run_tests_user_agreement', (userAgreement: boolean) => ({ userAgreement })),
  logRatingStart: ratingRecords.logRatingStart,
})

/** The customer asks an assistant, which may test the phone or offer something. */
export const chatbotFlow: JourneyFlow<{ variantId?: string }, object> = async toolkit => {
  const { action, input, on, signal, strings } = toolkit
  const { variantId = '', channel } = input
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const reporter = createChatbotReporter(input.logger, signal)
  reporter.logJourneyStart(variantId, channel)
  const loaded = await unlessBack(
    toolkit,
    Promise.all([
      loadDomainConfiguration(chatbotDocument),
      getDeviceStore(device),
      apiRoot.api.host.getFrameworkInfo().promise(),
    ]),
  )
  if (!loaded) return {}
  const [document, store, { frameworkId }] = loaded
  strings(document.strings)
  const variant = findVariant(document, variantId)
  if (!variant) throw unknownVariant(chatbotDocument, document, variantId)
  const { apiVariantId, prefetchDomains, staticMessages } = variant.journeyOverrides
  if (!frameworkId) throw new Error("couldn't receive frameworkId, closing chatbot flow")
  dressHomeScreen()
  const chat = openConversation(toolkit, document, variant)
  const greeting = anyOf(staticMessages.greetingMessages)
  if (greeting) chat.say(greeting, { goesOn: true })
  const overlay = createOverlay()
  on('back', () => overlay.isOpen || chat.page.done({ exitCode: ChatbotExitCode.Exit }))

  const { make, model, os, os_version: osVersion } = store
  const deviceInfo: InitSessionInput['deviceInfo'] = { frameworkId, make, model, os, osVersion }
  const { machineLearning } = apiRoot.api
  const started = machineLearning.initSession({ deviceInfo, variantId: apiVariantId }, reporter.logger)
  // Whoever closes the chat at once need not wait for it.
  const session = await action(Promise.race([started, chat.page]))
  if (!session || !('status' in session)) return {}
  const { sessionId, message } = session.response ?? {}
  if (!sessionId) throw new Error("couldn't receive sessionId, closing chatbot flow")
  for (const domain of prefetchDomains) {
    loadDomainConfiguration(domain).then(() => log.log(`domain: ${domain} fetched by chatbot flow.`), log.logError)
  }
  if (message) chat.say(message)
  else chat.listen()
  reporter.logSessionId(sessionId)

  const tell = (data: string, type: ChatInputKind) =>
    machineLearning.getNextAction({ sessionId, variantId: apiVariantId, message: { data, type } }, reporter.logger)
  const answer = answerChat({ toolkit, device, document, variant, chat, reporter, overlay, tell })
  chat.page.on('userMessage', ({ index, text }) => {
    reporter.logUserMessage({ id: index, text })
    chat.hear(text)
    return answer(text, ChatInputKind.UserMessage)
  })
  const { rating } = (await action(chat.page)) ?? {}
  if (rating) reporter.logRatingStart(chatbotDocument.name, rating)
  return {}

  function dressHomeScreen(): void {
    const { events } = variant?.journeyOverrides ?? {}
    if (!events) return
    const { showAppBar = false, showNavBar = false } = events
    dress(showAppBar, showNavBar)
    whenAborted(signal, () => dress(!showAppBar, !showNavBar))
  }

  function dress(showAppBar: boolean, showNavBar: boolean): void {
    toolkit.event('toggleAppBar', { show: showAppBar })
    toolkit.event('toggleNavigationBar', { show: showNavBar })
  }
}
