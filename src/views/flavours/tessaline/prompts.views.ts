import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  Prompt: { load: async () => (await import('./prompt.tsx')).TessalinePrompt },
  PromptError: { load: async () => (await import('./prompt-error.tsx')).TessalinePromptError },
  Redirect: { load: async () => (await import('./redirect.tsx')).TessalineRedirect },
  TextInputPrompt: { load: async () => (await import('./text-input-prompt.tsx')).TessalineTextInputPrompt },
})
