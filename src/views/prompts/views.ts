import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  PopUp: () => import('./pop-up.tsx'),
  Prompt: () => import('./prompt.tsx'),
  PromptError: () => import('./prompt-error.tsx'),
  PromptFullScreen: () => import('./prompt-full-screen.tsx'),
  TextInputPrompt: () => import('./text-input/text-input-prompt.tsx'),
})
