import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  RetailDockyra: { load: async () => (await import('./retail-dockyra.tsx')).TessalineRetailDockyra },
})
