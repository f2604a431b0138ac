import { array, object, optional } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, promptConfig } from '../../toolkit/index.ts'

/** What customers are asked and told when something is sent to them. One that is missing is left out. */
export enum WebSharePromptType {
  NoEmailProvided = 'noEmailProvided',
  EmailValidationNoInput = 'emailValidationNoInput',
  EmailSent = 'emailSent',
  EmailNotSent = 'emailNotSent',
  MsisdnValidation = 'msisdnValidation',
  MsisdnInvalid = 'msisdnInvalid',
  MsisdnSent = 'msisdnSent',
  MsisdnNotSent = 'msisdnNotSent',
  IdentifierInput = 'identifierInputPrompt',
}

export const webShareDocument = documentContract(
  configurationDomainNames.webShare,
  object({ strings: optional(captions, {}), prompts: optional(array(promptConfig), []) }),
)
