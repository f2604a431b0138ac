export {
  conditionHolds,
  createTemplateScope,
  evaluateExpression,
  evaluateKnownNames,
  evaluateSandboxed,
} from './evaluate.ts'
