import { viewStates } from '../view-states.testing.ts'

const usual = {
  title: 'Connect your terminal',
  description: 'Your sales are then booked to this store.',
  scanSection: { caption: 'Scan the code on the terminal', button: { id: 'scan', caption: 'Scan' } },
  orSection: { caption: 'or' },
  serialSection: { inputLabel: 'Code of the terminal', button: { id: 'code', caption: 'Connect' } },
  closeButton: { id: 'close' },
  skipButton: { id: 'skip', caption: 'Not now' },
}

export const states = viewStates('PromptConnectTerminal', {
  usual,
  'a code that is long enough': {
    ...usual,
    closeButton: undefined,
    skipButton: undefined,
    minimumInputPcCode: 6,
    serialSection: { ...usual.serialSection, defaultValue: 'BRS-02' },
  },
})
