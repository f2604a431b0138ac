import { expect, test } from 'vitest'
import { readDocument } from '#shared'
import { permissionsDocument } from '../permissions/permission-document.ts'
import { specialKinds } from '../permissions/permission-kinds.ts'
import { PermissionRequestTextKey } from '../permissions/permission-screens.ts'
import { errorHandlingDocument } from '../prompts/error-prompt.ts'
import * as errorTexts from '../prompts/error-texts.ts'
import { packagedDocument } from '../stage.testing.ts'
import { checkDocument } from './document-contracts.testing.ts'

const packaged = Object.keys(import.meta.glob('../../../../configuration/**/*.json'))
  .map(path => path.replace(/.*\/configuration\/|\.json$/g, ''))
  // It is part of the code that reads it.
  .filter(name => name !== 'services_logging')

test.each(packaged)('"%s" is as its contracts want it', name => {
  expect(checkDocument(name, packagedDocument(name)), 'contracts in files named …-document.ts').toBeGreaterThan(0)
})

const validation = { id: 'a', type: 'validation' }
const blockView = { checkOnly: false }

test.each([
  [
    'flows/eligibility',
    {
      steps: [
        { ...validation, validationType: 'imei' },
        { ...validation, validationType: 'tetheredDevice', disabledDeliveryOptions: ['scan'] },
        { ...validation, validationType: 'test', validations: [{ id: 'a', type: 'temperature' }] },
        { id: 'a', type: 'test', testInfo: { data: { name: 'Flash' } }, blockView },
        {
          id: 'a',
          type: 'multiOptionSingleSelection',
          selections: [{ id: 'b', question: { id: 'c', stepId: 'c', type: 'question' } }],
        },
      ],
    },
  ],
  [
    'applications_user_diagnostics',
    { strings: {}, categories: [], tests: [], suggestions: [{ id: 'a', categories: [], actionType: 'dismiss' }] },
  ],
  ['flows/retailDockyra', { tabs: [], ports: {} }],
  ['flows/tradeIn', { variants: [{ id: 'a', journeyOverrides: { restrictionValidation: { maxAttempts: 0 } } }] }],
  [
    'flows/flash',
    {
      preconditions: {
        conditions: [{ id: 'a', supportedDeviceModes: ['Normal'], handler: [{ id: 'a', type: 'storageAvailable' }] }],
      },
    },
  ],
])('"%s" may leave out what its journey can do without', (name, document) => {
  checkDocument(name, document)
})

test('every error has its words', () => {
  const { actions = [], strings } = readDocument(errorHandlingDocument, packagedDocument('errorHandling'))
  const { ErrorPromptOption, ...textKeys } = errorTexts
  const keys = [
    ...actions.map(({ caption }) => caption),
    ...Object.values(textKeys).flatMap(keys => Object.values(keys)),
  ]
  expect(keys.filter(key => !strings?.english?.[key])).toEqual([])
  expect(actions.map(({ type }) => type)).toContain(ErrorPromptOption.Retry)
})

test('every permission can be explained', () => {
  const { permissionDefinitions, permissionDescriptions, strings } = readDocument(
    permissionsDocument,
    packagedDocument('packagePermissions'),
  )
  const groups = Object.keys(permissionDescriptions).filter(key => key.startsWith('android.permission-group.'))
  const keys = [
    ...Object.values(PermissionRequestTextKey),
    ...Object.values(permissionDescriptions).flatMap(({ description, contextualDescription }) => [
      description ?? '',
      ...Object.values(contextualDescription ?? {}),
    ]),
    ...groups.map(
      group => `android_runtime_group_title_${group.replace('android.permission-group.', '').toLowerCase()}`,
    ),
    ...Object.entries(specialKinds).flatMap(([type, kind]) => [
      `android_special_permission_title_${type.toLowerCase()}`,
      `android_special_permission_button_caption_cancel_${type.toLowerCase()}`,
      `android_special_permission_button_caption_continue_${type.toLowerCase()}`,
      ...kind.instructions,
    ]),
  ]
  expect(keys.filter(key => !strings.english?.[key])).toEqual([])
  const special = permissionDefinitions.filter(({ type }) => type !== 'runtime')
  expect(special.filter(({ id }) => !permissionDescriptions[id])).toEqual([])
})
