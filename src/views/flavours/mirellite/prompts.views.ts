import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  PromptList: { load: async () => (await import('../common/prompt-list.tsx')).MirellitePromptList },
})
