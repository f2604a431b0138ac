export { type ErrorPromptConfig, errorHandlingDocument, showErrorPrompt } from './error-prompt.ts'
export * from './error-texts.ts'
export { isOpenable, openAddress } from './open-address.ts'
export { createPreloaderHelper } from './preloader.ts'
export {
  buildPromptInput,
  openFullScreenPrompt,
  showPrompt,
  showPromptConfig,
  showPromptWhile,
  showTextInputPrompt,
} from './prompts.ts'
