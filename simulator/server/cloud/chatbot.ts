/*
 * Plays a chat assistant over GraphQL with fixed answers. A user message is compared with an
 * ordered list of patterns, a report of test results with patterns for failure and success, and
 * the reply is a text, an offer or a list of tests to run. Nothing is remembered between calls:
 * sessions get random ids, and an answer depends on the current message alone.
 */
import { randomUUID } from 'node:crypto'
import { cloudEndpoint } from './endpoint.ts'

interface Message {
  data: string
  type: 'USER_MESSAGE' | 'TEST_RESULTS'
}

/**
 * The __typename tells GraphQL which member of the Response union the object is. The objects bear
 * no other mark, so a new kind of reply needs one too.
 */
const say = (message: string) => ({ __typename: 'DisplayMessageResponse', id: randomUUID(), message })
const test = (testList: string[], message: string) => ({
  __typename: 'RunTestsResponse',
  id: randomUUID(),
  testList,
  message,
})
const offer = (promotionId: string, message: string) => ({
  __typename: 'PromotionResponse',
  id: randomUUID(),
  promotionId,
  message,
})

/** What the assistant understands, and what it says to that. */
const topics: [pattern: RegExp, answer: () => object][] = [
  [
    /batter|charg|empty|power/i,
    () =>
      test(
        ['battery_health_qualification', 'battery_temperature'],
        "That's annoying. Two quick tests tell us how your battery is doing. Shall I run them?",
      ),
  ],
  [
    /offer|upgrade|new phone|trade|worth|value|sell|price/i,
    () => offer('tradeInCheck', 'Your phone may be worth more than you think.'),
  ],
  [
    /\bperson\b|people|human|someone|agent|(talk|speak) (to|with)|hotline|call (you|us)\b/i,
    () => offer('call', "Of course. We're there for you every day from 8 am to 8 pm."),
  ],
  [
    /wi-?fi|internet|slow/i,
    () => say('Try this first: switch Wi-Fi off and on again, and stand close to the router. Is it any better?'),
  ],
  [
    /storage|space|full|photo/i,
    () =>
      say('Videos take up the most room. Delete those that you no longer need, then empty the bin of your gallery.'),
  ],
  [/thank|great|yes|better/i, () => say("You're welcome! Is there anything else?")],
]

const topicsInWords =
  'I know about batteries, Wi-Fi, storage and offers, and how to reach a person. What would you like to know?'

function answerTo({ data, type }: Message): object {
  if (type === 'USER_MESSAGE') {
    // The first match wins, so the order of the topics matters: "My new phone is slow" gets the
    // trade-in offer, not the Wi-Fi advice. Without a match the empty array leaves the answer
    // undefined, and the general hint is sent.
    const [, answer] = topics.find(([pattern]) => pattern.test(data)) ?? []
    return answer?.() ?? say(topicsInWords)
  }
  // Failure is looked for first, so one failed test outweighs any that passed: "a: pass, b: fail"
  // leads to the offer of a new battery.
  if (/: fail/.test(data))
    return offer('batteryService', 'Your battery is worn. A new one makes your phone last all day again.')
  // The customer wanted no tests, or left them.
  if (!/: pass/.test(data)) return say("No problem. Tell me whenever you'd like to test it.")
  return say('Your battery is fine. Turn the screen down a little and close apps that you no longer use.')
}

/** An assistant for customers that knows a few topics by heart. The word "crash" brings it down. */
export const chatbot = cloudEndpoint(
  `
  scalar InitSessionInput
  scalar GetNextActionInput
  type Query {
    initSession(input: InitSessionInput!): Session
    getNextAction(input: GetNextActionInput!): NextAction
  }
  type Session { status: String errorMessage: String response: InitSessionResult }
  type InitSessionResult { id: String sessionId: String message: String }
  type NextAction { status: String errorMessage: String response: Response }
  union Response = PromotionResponse | RunTestsResponse | DisplayMessageResponse
  type PromotionResponse { id: String promotionId: String message: String }
  type RunTestsResponse { id: String testList: [String!] message: String }
  type DisplayMessageResponse { id: String message: String }
`,
  {
    initSession: () => ({
      status: 'OK',
      response: { __typename: 'InitSessionResult', id: randomUUID(), sessionId: randomUUID(), message: '' },
    }),
    // The word is looked for before the type of the message matters, so it works in test results
    // too. The failure is reported as a status in a regular answer, not thrown.
    getNextAction: ({ input }: { input: { message: Message } }) =>
      /crash/i.test(input.message.data)
        ? { status: 'SERVER_ERROR', errorMessage: 'The assistant is down' }
        : { status: 'OK', response: answerTo(input.message) },
  },
)
