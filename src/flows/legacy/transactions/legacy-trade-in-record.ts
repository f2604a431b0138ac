import { deviceOf, plainPhone, testResults } from './legacy-diagnostics-record.ts'
import { LegacyTransactionRecord, leadingNumber } from './legacy-transaction-record.ts'
import {
  findSub,
  type LegacyQuestion,
  type LegacyTransactionReport,
  LegacyTransactionType as Type,
} from './legacy-transaction-report.ts'

const questionNames = ['Liquid damage', 'Functioning device']

/** A phone that a legacy process has valued. */
export class LegacyTradeInRecord extends LegacyTransactionRecord {
  private readonly tradeIn: LegacyTransactionReport | undefined

  constructor(root: LegacyTransactionReport) {
    super(root)
    this.tradeIn = findSub(root, Type.StrategicTradeIn)
    this.deviceInfo = deviceOf(this.tradeIn)
  }

  static fromLog({ report }: { report?: LegacyTransactionReport | null }): LegacyTradeInRecord {
    if (!report) throw new Error('There is no report')
    return new LegacyTradeInRecord(report)
  }

  toTimelineLog(channel = '') {
    const { apiResults } = this.tradeIn?.transaction_specific_info?.process_info ?? {}
    const { grade, finalOffer } = apiResults?.tradeInDeviceFinalOffer?.response ?? {}
    const [initialOffer] = apiResults?.tradeInDeviceInitialOffers?.response?.initialOffers ?? []
    const offer = finalOffer ?? initialOffer
    return {
      __typename: 'SessionTradein',
      deviceInfo: plainPhone(this, leadingNumber(this.deviceInfo?.capacity)),
      grade: grade ? { __typename: 'Grade', ...grade } : null,
      testResults: testResults(this.tradeIn),
      latestOffer: offer ? [{ __typename: 'Offer', type: finalOffer ? 'Final' : 'Initial', ...offer }] : null,
      questions: this.questions(),
      sessionInfo: { ...this.sessionInfo(channel, this.tradeIn ?? {}), variant: 'trade-in' },
    }
  }

  private questions() {
    const asked = (this.tradeIn?.subs ?? [])
      .filter(({ transaction_type }) => transaction_type === Type.UserQuestionnaire)
      .map(({ transaction_specific_info }) => {
        const { process_info } = transaction_specific_info ?? {}
        return process_info?.questionnaire_fields ?? process_info?.['questionnaire_fields '] ?? []
      })
      .filter(fields => fields.length === 2)
      .flat()
    return asked.length > 0 ? asked.map(toQuestion) : null
  }
}

function toQuestion({ title, description }: LegacyQuestion, index: number) {
  const questionId = `q${index + 1}`
  const answer = description?.toLowerCase() === 'yes' ? 'a1' : 'a2'
  return {
    __typename: 'Question',
    answer: {
      __typename: 'QuestionAnswer',
      answerText: '',
      answerId: `${questionId}_${answer}`,
      answerReportingName: description,
      answerDisplayedText: description,
    },
    questionDisplayedText: title,
    questionReportingName: questionNames[index],
    type: 'RADIO',
    questionId,
  }
}
