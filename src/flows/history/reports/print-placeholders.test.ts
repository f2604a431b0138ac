import { expect, test } from 'vitest'
import type { PrintTemplateParam } from './print-document.ts'
import { resolvePrintPlaceholders, substitutePrintPlaceholders } from './print-placeholders.ts'

const input = {
  customer: { name: `O'Neill <img src=x onerror="alert(1)">`, paid: 42, when: '2026-03-07T10:00:00.000Z' },
  offers: [
    { kind: 'Initial', price: 10 },
    { kind: 'Final', price: 20 },
  ],
}

test.each<[template: string, params: PrintTemplateParam[], printed: string]>([
  ['<b>${customer.name}$</b>', [], '<b>O&#39;Neill &#60;img src=x onerror=&#34;alert(1)&#34;&#62;</b>'],
  [
    '${customer.paid}',
    [{ name: 'customer.paid', handler: { type: 'stringFormat', format: '{0} of {0}' } }],
    '42 of 42',
  ],
  ['${paid}$', [{ name: 'paid', value: 'fixed' }], 'fixed'],
  ['${offers[1].price}$', [], '20'],
  ['${offers[\\d+]:kind.price}$', [{ name: 'offers[\\d+]:kind.price', where: { kind: 'Final' } }], '20'],
  ['${when}$', [{ name: 'when', handler: { type: 'momentFormat', format: 'DD.MM.YYYY' } }], '07.03.2026'],
  ['${unknown}$|${made-up}$', [{ name: 'made-up', value: 'x' }], '|x'],
  ['a { color: red }', [], 'a { color: red }'],
])('%s', (html, params, printed) => {
  expect(substitutePrintPlaceholders(html, resolvePrintPlaceholders({ params, input, html }))).toBe(printed)
})
