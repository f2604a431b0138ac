import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  OnBoarding: { load: async () => (await import('./on-boarding.tsx')).TessalineOnBoarding },
})
