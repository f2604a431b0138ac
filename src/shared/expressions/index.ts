export { conditionHolds, createTemplateScope, evaluateExpression, evaluateSandboxed } from './evaluate.ts'
