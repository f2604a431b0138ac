export { hostTestLibrary, testPieces } from './host/host.ts'
