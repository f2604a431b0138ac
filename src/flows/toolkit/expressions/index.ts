export { createTemplateScope, evaluateSandboxed } from './evaluate-sandboxed.ts'
