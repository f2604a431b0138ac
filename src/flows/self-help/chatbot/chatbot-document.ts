import { array, enum_, type InferOutput, number, object, optional, string } from 'valibot'
import { NextActionKind } from '#cloud'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)
const texts = optional(array(string()), [])

const variant = object({
  id: string(),
  journeyOverrides: object({
    /** What the service's assistant is for. */
    apiVariantId: enum_(NextActionKind),
    /** What stays of the home screen meanwhile. */
    events: optional(object({ showAppBar: flag, showNavBar: flag })),
    /** What the assistant says by itself. One of several is chosen by chance. */
    staticMessages: optional(
      object({
        greetingMessages: texts,
        /** Asked once more when the customer wants no tests. Caption keys. */
        deniedTestMessages: texts,
        farewellMessages: texts,
        /** What customers say when they choose an answer. Caption keys. */
        userActionMessages: optional(object({ dismiss: text, promotion: text, runTests: text }), {}),
        chatEndedMessage: optional(object({ text, delay: optional(number()) }), {}),
      }),
      {},
    ),
    /** Documents that are likely to be needed next. */
    prefetchDomains: texts,
    /** For each word, in milliseconds. */
    animatedMessageDelay: optional(number()),
  }),
})

/** How the assistant speaks with customers. */
export const chatbotDocument = documentContract(
  configurationDomainNames.chatbot,
  object({
    strings: captions,
    icons: optional(
      object({ closeButton: icon, botAvatar: icon, userAvatar: icon, sendMessage: icon, promotionActionButton: icon }),
      {},
    ),
    variants: array(variant),
  }),
)
export type ChatbotDocument = InferOutput<typeof chatbotDocument.schema>
export type ChatbotVariant = ChatbotDocument['variants'][number]
