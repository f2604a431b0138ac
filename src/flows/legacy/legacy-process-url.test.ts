import { expect, test, vi } from 'vitest'
import { buildLegacyProcessUrl } from './legacy-process-url.ts'

const wipe = { type: 'legacy', processUrl: 'qor://brontal/apps/Resources/Processes/WipeFeature.json' }
const tabs = [
  { kitId: '1', legacyKitId: '7' },
  { kitId: '2', legacyKitId: '8', legacyTargetPort: '3', legacySourcePort: '4' },
]

test.each([
  [
    'the first tab where none is named',
    wipe,
    '',
    /^qor:\/\/brontal\/apps\/FennochProcessContainer\.npp\/\?qorboxid=7&qorsetfile=/,
  ],
  ['the ports of the named tab', wipe, '2', /\?qorboxid=8&legacyTargetPort=3&legacySourcePort=4&qorsetfile=/],
  ['a box that nobody named', wipe, '3', /\?qorboxid=29&qorsetfile=/],
  [
    'a process on another host',
    { ...wipe, processUrl: 'http://kiosk.example:81/a.json' },
    '',
    /^http:\/\/kiosk\.example:81\/qorroot\/brontal.*&qorhost=http:\/\/kiosk\.example:81\/$/,
  ],
  ['a page of its own', { ...wipe, useRawUrl: true }, '2', /^qor:.*WipeFeature\.json$/],
])('the address of %s', (_, handlerData, tabId, address) => {
  expect(buildLegacyProcessUrl(handlerData, { tabs }, tabId, 'run', 'framework', 'english')).toMatch(address)
})

test('the page learns what runs, and the build may say where it lies', () => {
  vi.stubEnv('QOR_LEGACY_ROOT_URL', 'https://files.example/')
  vi.stubEnv('QOR_LEGACY_HOST_URL', 'https://host.example/')
  const address = buildLegacyProcessUrl(wipe, { tabs }, '', 'run', 'framework')
  vi.unstubAllEnvs()
  expect(address).toMatch(/^https:\/\/files\.example\/brontal.*&qorhost=https:\/\/host\.example\/$/)
  const [, variables = ''] = /IPCProcessVars=(.*)&qorhost/.exec(address) ?? []
  expect(JSON.parse(variables)).toEqual({
    process: wipe.processUrl,
    checkCaps: '',
    skipDeviceRecognition: false,
    applicationSessionGuid: 'run',
    frameworkId: 'framework',
    language: '',
    sendLegacyLog: true,
  })
})
