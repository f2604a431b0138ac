import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  CosmeticMultiQuestions: () => import('./cosmetic-multi-questions.tsx'),
  CosmeticQuestions: () => import('./cosmetic-questions.tsx'),
  EligibilitySummary: () => import('./eligibility-summary.tsx'),
  EligibilitySummaryResult: () => import('./eligibility-summary-result.tsx'),
  ImageCard: () => import('./image-card.tsx'),
  JourneyIntro: () => import('./journey-intro.tsx'),
  ManualEntry: () => import('./manual-entry.tsx'),
  MultiOptionSingleSelection: () => import('./multi-option-single-selection.tsx'),
  Quotes: () => import('./quotes.tsx'),
  RearCasing: () => import('./rear-casing.tsx'),
  ResultList: () => import('./result-list.tsx'),
  ScanCode: () => import('./scan-code.tsx'),
  ScreenDamageDetector: () => import('./screen-damage-detector.tsx'),
  TradeinSummary: () => import('./tradein-summary.tsx'),
})
