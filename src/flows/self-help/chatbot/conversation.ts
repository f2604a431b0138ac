import type { Sent } from '#contracts'
import type { ChatAction, ChatbotView, ChatMessage } from '#contracts/cards'
import type { FlowToolkit, Translate } from '#engine'
import { formatDate } from '#shared'
import { Slot } from '../../toolkit/index.ts'
import type { ChatbotDocument, ChatbotVariant } from './chatbot-document.ts'

export type Conversation = ReturnType<typeof openConversation>
type Changes = Omit<Partial<Sent<ChatbotView['input']>>, 'initialMessages'>
type Said = string | ReturnType<Translate>

/** Shows the chat, and keeps what was said. It stays below whatever the assistant opens. */
export function openConversation(
  { tx, view, views }: Pick<FlowToolkit, 'tx' | 'view' | 'views'>,
  { icons }: ChatbotDocument,
  { journeyOverrides }: ChatbotVariant,
) {
  const { animatedMessageDelay, staticMessages } = journeyOverrides
  const { text = '', delay } = staticMessages.chatEndedMessage
  const chatEndedMessage = { show: false, text: text && tx(text), delay }
  const messages: Sent<ChatMessage>[] = []
  const page = view(Slot.Page, views.Chatbot, {
    icons,
    animatedMessageDelay,
    chatEndedMessage,
    initialMessages: [],
    showLoadingMessage: true,
    strings: {
      chatbotTitle: tx('chatbot_title'),
      chatbotSubtitle: tx('chatbot_subtitle'),
      inputAreaPlaceholder: tx('chatbot_input_area_placeholder'),
      inputAreaWaitForBotResponsePlaceholder: tx('chatbot_input_area_wait_for_bot_response_placeholder'),
      inputAreaWaitForActionsPlaceholder: tx('chatbot_input_area_wait_for_actions_placeholder'),
      ratingMessageTitle: tx('chatbot_rating_message_title'),
      ratingMessageSubtitle: tx('chatbot_rating_message_subtitle'),
      messageTimeFormat: tx('chatbot_message_time_format'),
      conversationTimeFormat: tx('chatbot_conversation_time_format'),
    },
  })

  function add(text: Said, isUser: boolean, isRendered: boolean, changes: Changes, actions?: Sent<ChatAction>[]): void {
    const timestamp = formatDate(new Date(), 'HH:mm')
    messages.push({ index: messages.length, text, isUser, isRendered, timestamp, actions })
    update(changes)
  }

  /** What comes after the customer has closed the chat is for nobody. */
  function update(changes: Changes): void {
    if (!page.doneCalled) page.updateIfShown({ ...changes, initialMessages: messages })
  }

  return {
    page,

    /** Says something, after which it is the customer's turn, unless the assistant goes on. */
    say: (text: Said, { goesOn = false } = {}) => add(text, false, false, { showLoadingMessage: goesOn }),
    /** Tells of a failure. The customer can go on writing. */
    apologize: (text: Said) => add(text, false, true, { showLoadingMessage: false }),
    /** Adds what the customer said, which the assistant then thinks about. */
    hear: (text: Said) => add(text, true, true, { showLoadingMessage: true }),

    /** Says something that the customer can answer in a few ways only, and answers which they chose. */
    async ask(text: Said, actions: Sent<ChatAction>[]): Promise<ChatAction> {
      add(text, false, false, { showLoadingMessage: false }, actions)
      const { index, chosenAction } = await page.on('userMessageAction')
      const asked = messages[index]
      if (asked) messages[index] = { ...asked, actions: undefined, isRendered: true }
      if (chosenAction.userResponseMessage) add(chosenAction.userResponseMessage, true, true, {})
      else update({})
      return chosenAction
    },

    wait: () => update({ showLoadingMessage: true }),
    listen: () => update({ showLoadingMessage: false }),
    /** Says that this was it, and asks how it was. */
    end: () =>
      update({
        chatEndedMessage: { ...chatEndedMessage, show: true },
        showLoadingMessage: false,
        showRatingMessage: true,
      }),
  }
}

/** One of the texts, each as likely as the others. */
export function anyOf(texts: readonly string[]): string | undefined {
  return texts[Math.floor(Math.random() * texts.length)]
}
