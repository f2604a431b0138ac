export { mobileDockyraFlow } from './home/mobile-dockyra-flow.ts'
export type { AutoLaunchFlow } from './journey.ts'
