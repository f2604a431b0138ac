/*
 * Sample inputs that bring the `Chatbot` view into its main situations: a question with buttons, a
 * free input line, waiting for an answer, and the rating at the end. They share `chat` and replace
 * only the messages and flags that differ.
 */
import type { ChatbotView, ChatMessage } from '#contracts/cards'
import { ChatbotActionKind } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * `isRendered: true` makes the view show the text whole instead of revealing it. `more` is spread
 * last, so it can override this or any other default.
 */
const said = (index: number, text: string, isUser = false, more: Partial<ChatMessage> = {}): ChatMessage => ({
  index,
  text,
  isUser,
  isRendered: true,
  timestamp: '10:24',
  ...more,
})

/**
 * The last message is the bot's and has actions, so the input line is locked and asks to choose an
 * answer above. The end delay of 0 counts as given and is not replaced by the view's usual one.
 */
const chat: ChatbotView['input'] = {
  initialMessages: [
    said(0, 'Hi! What can I do for you and your phone?'),
    said(1, 'My battery is always empty', true),
    said(2, 'Two quick tests tell us how your battery is doing. Shall I run them?', false, {
      actions: [
        { type: ChatbotActionKind.RunTests, caption: 'Run the tests' },
        { type: ChatbotActionKind.Dismiss, caption: 'No, thanks' },
      ],
    }),
  ],
  chatEndedMessage: { text: 'This chat has ended. Thank you!', delay: 0 },
  strings: {
    chatbotTitle: 'Your assistant',
    chatbotSubtitle: 'Answers at once',
    inputAreaPlaceholder: 'Write a message',
    inputAreaWaitForBotResponsePlaceholder: 'One moment …',
    inputAreaWaitForActionsPlaceholder: 'Choose an answer above',
    ratingMessageTitle: 'Did this help you?',
    ratingMessageSubtitle: 'Your stars help us to get better.',
    messageTimeFormat: 'HH:mm',
    conversationTimeFormat: 'MMMM D',
  },
  icons: {
    botAvatar: { icon: 'smart_toy' },
    userAvatar: { icon: 'person' },
    sendMessage: { icon: 'send', accessibilityOptions: { alt: 'Send' } },
  },
}

/**
 * The fallback is there for the type, in which the messages are optional; the list above has
 * three, so `first` is the greeting.
 */
const [first = said(0, '')] = chat.initialMessages ?? []

export const states = viewStates('Chatbot', {
  'a question': chat,
  'the customer’s turn': { ...chat, initialMessages: [first] },
  thinking: { ...chat, initialMessages: [first, said(1, 'The Wi-Fi is slow', true)], showLoadingMessage: true },
  'how it was': {
    ...chat,
    initialMessages: [first],
    showRatingMessage: true,
    chatEndedMessage: { ...chat.chatEndedMessage, show: true },
  },
})
