import { ValidationType } from './enumerations/eligibility.ts'
import { isValidImei } from './imei-check-digit.ts'

/** What a configured form says about its value, such as the pattern of a store's number. */
export interface ValidationOptions {
  /** Takes the place of the kind's own rule. */
  regex?: string | undefined
  /** How many digits a code has. */
  otacDigits?: number | undefined
  [option: string]: unknown
}

export interface InputValidator {
  /** Shapes the value while it is typed: "#d" is a digit, "#s" any other character, and the rest stands for itself. */
  mask: string[]
  /** The value as it counts, or an error when the text is none. */
  from(text: string, options?: ValidationOptions): string
}

/** How values are checked, by kind. Kinds without a validator take no value. */
export const inputValidators: { readonly [type: string]: InputValidator | undefined } = {
  [ValidationType.IMEI]: validator(text => /^\d{15}$/.test(text) && isValidImei(text)),
  [ValidationType.Serial]: validator(/^[a-z\d]{6,30}$/i),
  [ValidationType.Transaction]: validator(/\S/),
  [ValidationType.Timeline]: validator(/\S/),
  [ValidationType.Text]: validator(/\S/),
  [ValidationType.Number]: validator(/^-?\d+([.,]\d+)?$/),
  [ValidationType.MSISDN]: validator(/^\+?(?:[ ().-]*\d){7,15}$/),
  [ValidationType.PIN6]: validator((text, { otacDigits = 6 }) => /^\d+$/.test(text) && text.length === otacDigits),
  [ValidationType.Email]: validator(/^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/),
  [ValidationType.Date]: validator(text => /^\d{4}-\d\d-\d\d/.test(text) && !Number.isNaN(Date.parse(text))),
  [ValidationType.StoreValidation]: validator(/\S/),
  [ValidationType.CheckBox]: validator(() => true),
}

/** Whether a text will do as a value of that kind. Where nothing checks it, every text does. */
export function isAcceptedInput(text: string, type: string | undefined, options?: ValidationOptions): boolean {
  try {
    inputValidators[type ?? '']?.from(text, options)
    return true
  } catch {
    return false
  }
}

type Rule = RegExp | ((text: string, options: ValidationOptions) => boolean)

function validator(ownRule: Rule): InputValidator {
  return {
    mask: [],
    from(text, options = {}) {
      const rule = readPattern(options.regex) ?? ownRule
      const isValid = rule instanceof RegExp ? rule.test(text) : rule(text, options)
      if (!isValid) throw new Error('The value is not of the kind that is asked for')
      return text
    },
  }
}

/** One that can't be read must not keep a customer from going on, whatever they type. */
function readPattern(pattern: string | undefined): RegExp | undefined {
  try {
    return pattern ? new RegExp(pattern) : undefined
  } catch (error) {
    console.error(error)
    return undefined
  }
}
