export { viewInterfaces } from '#contracts'
export { viewsLoaded } from './define-views.tsx'
export { views } from './registry.ts'
export { Wrapper } from './wrapper.tsx'
