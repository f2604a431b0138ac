export { mobileDockyraFlow } from './home/shell/mobile-dockyra-flow.ts'
export type { AutoLaunchFlow } from './journey.ts'
