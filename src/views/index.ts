export { viewInterfaces } from '#contracts'
export { views } from './registry.ts'
export { Wrapper } from './wrapper.tsx'
