export {
  conditionHolds,
  createTemplateScope,
  evaluateExpression,
  evaluateKnownNames,
  evaluateSandboxed,
  evaluateStrictly,
} from './evaluate.ts'
