import type { ChatbotActionKind, ChatbotExitCode } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** A conversation with the assistant. The flow keeps the messages and sends them all with every change. */
export interface ChatbotView {
  input: {
    /** Oldest first. */
    initialMessages?: ChatMessage[] | undefined
    /** The assistant is about to answer. */
    showLoadingMessage?: boolean | undefined
    /** Asks how the customer liked it. */
    showRatingMessage?: boolean | undefined
    /** Takes the place of the text field once the last message can be read. Times are in milliseconds. */
    chatEndedMessage: { show?: boolean | undefined; text: string; delay?: number | undefined }
    /** For each word of the assistant, in milliseconds. */
    animatedMessageDelay?: number | undefined
    strings: {
      chatbotTitle: string
      chatbotSubtitle: string
      inputAreaPlaceholder: string
      inputAreaWaitForBotResponsePlaceholder: string
      inputAreaWaitForActionsPlaceholder: string
      ratingMessageTitle: string
      ratingMessageSubtitle: string
      messageTimeFormat: string
      conversationTimeFormat: string
    }
    icons?: {
      closeButton?: IconDescriptor | undefined
      botAvatar?: IconDescriptor | undefined
      userAvatar?: IconDescriptor | undefined
      sendMessage?: IconDescriptor | undefined
    }
  }
  result: { exitCode: ChatbotExitCode; rating?: number }
  events: {
    userMessage: ChatMessage
    userMessageAction: ChatMessage & { chosenAction: ChatAction }
  }
}

export interface ChatMessage {
  /** Its place in the conversation. */
  index: number
  text: string
  isUser: boolean
  timestamp: string
  /** Shown whole at once. Otherwise the assistant says it word by word. */
  isRendered: boolean
  actions?: ChatAction[] | undefined
}

/** An answer to choose from. The first is the one that the assistant hopes for. */
export interface ChatAction {
  type: ChatbotActionKind
  caption: string
  icon?: IconDescriptor | undefined
  /** What the customer then says. */
  userResponseMessage?: string | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Chatbot: ChatbotView
  }
}
