/*
 * Registers this look's three prompt views under the `views` export; each component is imported
 * when its `load` is called.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  Prompt: { load: async () => (await import('./prompt.tsx')).QuessitePrompt },
  PromptError: { load: async () => (await import('./prompt-error.tsx')).QuessitePromptError },
  TextInputPrompt: { load: async () => (await import('./text-input-prompt.tsx')).QuessiteTextInputPrompt },
})
