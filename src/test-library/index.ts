export { hostTestLibrary } from './host/host.ts'
