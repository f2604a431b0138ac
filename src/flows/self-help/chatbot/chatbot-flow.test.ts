import { expect, test, vi } from 'vitest'
import { ChatbotActionKind, ChatbotExitCode } from '#shared'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { answer, failure, fakeApis, fakePhone, journeyInput, runFlow, testLogger } from '../../toolkit/stage.testing.ts'
import { chatbotFlow } from './chatbot-flow.ts'

const staticMessages = {
  greetingMessages: ['Hi!'],
  deniedTestMessages: ['sure_question'],
  farewellMessages: ['Bye!'],
  userActionMessages: { runTests: 'user_tests', dismiss: 'user_dismiss' },
}
const variant = { id: 'chat', journeyOverrides: { apiVariantId: 'Promotion', staticMessages } }
const response = (__typename: string, more: object = {}) => ({
  status: 'OK',
  response: { __typename, message: __typename, ...more },
})

/** Starts a chat with an assistant that gives these answers, one after another. */
async function openChat(...answers: unknown[]) {
  const told: string[] = []
  fakePhone({ documents: { 'flows/chatbot': { strings: {}, variants: [variant] } } })
  fakeApis({
    host: { getFrameworkInfo: () => answer({ frameworkId: 'f1' }) },
    machineLearning: {
      initSession: async () => ({ status: 'OK', response: { sessionId: 's1' } }),
      getNextAction: async ({ message }: { message: { data: string } }) => {
        told.push(message.data)
        const next = answers.shift()
        return next ?? failure(new Error('offline'))
      },
    },
  } as never)
  const { logger, records } = testLogger()
  const customer = runFlow(chatbotFlow, await journeyInput({ logger, variantId: 'chat' }))
  const chat = await customer.sees('Chatbot')
  await expect.poll(() => chat.input.showLoadingMessage).toBe(false)
  return {
    ...customer,
    records,
    told,
    chat,
    write: (text: string) =>
      chat.event('userMessage', { text, index: 1, isUser: true, isRendered: false, timestamp: '' }),
    choose: async (type: ChatbotActionKind) => {
      const asked = () => chat.input.initialMessages?.at(-1)
      await expect.poll(() => asked()?.actions).toBeDefined()
      const { actions, ...message } = asked() ?? ({} as never)
      const chosenAction = actions?.find(action => action.type === type)
      if (chosenAction) chat.event('userMessageAction', { ...message, chosenAction })
    },
    reads: () => chat.input.initialMessages?.map(({ text }) => text),
  }
}

test('the assistant tests the phone when the customer agrees, at the latest on a second thought', async () => {
  registerFlow('diagnostics', async ({ input }) => ({
    testsResults: (input as object as { overrideTests: string[] }).overrideTests.map(id => ({ id, result: 'fail' })),
  }))
  const run = response('RunTestsResponse', { testList: ['battery', 'wifi'] })
  const chat = await openChat(run, run, response('DisplayMessageResponse'))
  chat.write('Help')
  await chat.choose(ChatbotActionKind.Dismiss)
  await chat.choose(ChatbotActionKind.RunTests)
  await chat.choose(ChatbotActionKind.Dismiss)
  await chat.choose(ChatbotActionKind.Dismiss)
  await expect
    .poll(() => chat.told)
    .toEqual(['Help', '["battery: fail","wifi: fail"]', 'battery: aborted,wifi: aborted'])
  await expect.poll(() => chat.chat.input.showLoadingMessage).toBe(false)
  expect(chat.reads()?.slice(0, 6)).toEqual([
    'Hi!',
    'Help',
    'RunTestsResponse',
    'user_dismiss',
    'sure_question',
    'user_tests',
  ])
  chat.notify('back', undefined)
  expect(await chat.result).toEqual({})
})

test('after an offer the chat says goodbye and asks how it was', async () => {
  let offered: object = {}
  registerFlow('popup', async ({ event, input, tx }) => {
    offered = input
    event('displayPopup', { cardConfiguration: { id: 'case', cardActions: [{ id: 'see' }] }, toolkit: { tx } })
    return {}
  })
  const chat = await openChat(response('PromotionResponse', { promotionId: 'case' }))
  chat.write('Offers?')
  await chat.choose(ChatbotActionKind.Promotion)
  const card = await chat.sees('PopUp')
  expect(chat.events).toEqual([])
  card.event('actionSelected', { cardId: 'case', actionId: 'see', logData: {} })
  await expect
    .poll(() => chat.events, { message: 'what it opens has a way back' })
    .toEqual([['toggleAppBar', { show: true }]])
  await expect.poll(() => chat.chat.input.chatEndedMessage.show).toBe(true)
  expect(offered).toMatchObject({ popups: [{ cardId: 'case' }] })
  expect(chat.reads()?.at(-1)).toBe('Bye!')
  expect(chat.chat.input.showRatingMessage).toBe(true)
  chat.chat.done({ exitCode: ChatbotExitCode.Done, rating: 4 })
  expect(await chat.result).toEqual({})
  expect(chat.records.at(-1)).toMatchObject({ type: 'app_rating', data: { ratedStars: 4 } })
})

test('the customer can go on writing after an error, whether the assistant tells of it or is not there', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  const chat = await openChat({ status: 'INVALID_INPUT' })
  for (const apology of ['chatbot_error_message_invalid_input', 'chatbot_error_message_server_error']) {
    chat.write('?')
    await expect.poll(() => chat.reads()?.at(-1)).toBe(apology)
    expect(chat.chat.input.showLoadingMessage).toBe(false)
  }
})
