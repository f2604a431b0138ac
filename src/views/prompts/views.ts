import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  CriticalError: () => import('./critical-error.tsx'),
  PopUp: () => import('./pop-up.tsx'),
  Prompt: () => import('./prompt.tsx'),
  PromptConnectTerminal: () => import('./prompt-connect-terminal.tsx'),
  PromptError: () => import('./prompt-error.tsx'),
  PromptFullScreen: () => import('./prompt-full-screen.tsx'),
  PromptInputFields: () => import('./prompt-input-fields.tsx'),
  PromptList: () => import('./prompt-list.tsx'),
  TextInputPrompt: () => import('./text-input/text-input-prompt.tsx'),
})
