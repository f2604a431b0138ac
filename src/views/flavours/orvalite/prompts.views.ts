/*
 * Pairs three prompt view names with this look's components, each imported only when its load
 * runs.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  Prompt: { load: async () => (await import('./prompt.tsx')).OrvalitePrompt },
  PromptList: { load: async () => (await import('./prompt-list.tsx')).OrvalitePromptList },
  PopUp: { load: async () => (await import('./pop-up.tsx')).OrvalitePopUp },
})
