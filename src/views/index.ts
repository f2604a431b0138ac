export { viewInterfaces } from '#contracts'
export { viewsLoaded } from './display/define-views.tsx'
export { views } from './display/registry.ts'
export { Wrapper } from './display/wrapper.tsx'
