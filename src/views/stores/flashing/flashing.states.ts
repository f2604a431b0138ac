import { ActionState, OperationResult } from '#shared'
import { viewStates } from '../../view-states.testing.ts'

const options = { madeFor: 'desktop' } as const
const cancel = { id: 'cancel', caption: 'Cancel', variant: 'text' } as const
const goOn = { id: 'continue', caption: 'Continue', variant: 'contained' } as const
const good = { icon: 'check_circle' }
const bad = { icon: 'error_outline' }
const erases = {
  severity: 'warning',
  title: 'Installing a system erases the phone',
  description: 'Photos, messages and apps can\'t be brought back. <a href="#how">How to save them</a>',
} as const

export const preconditions = viewStates(
  'Preconditions',
  {
    waiting: {
      strings: {
        title: 'Is the phone ready?',
        subTitle: 'It has version 13 now, and gets 14.',
        back: 'Choose another',
      },
      resultList: [
        { id: 'battery', icon: good, title: 'The battery has enough charge', severity: 'success' },
        { id: 'rom', icon: bad, title: 'Getting the new system: 32 %, about 2 minutes left', severity: 'info' },
        {
          id: 'lock',
          icon: bad,
          title:
            "The phone may be locked to its owner's account. Have your customer unlock it, and sign out of their account in its settings.",
          severity: 'warning',
        },
      ],
      alerts: [erases],
      actions: [cancel, { ...goOn, state: ActionState.Disabled }],
    },
  },
  options,
)

export const progress = viewStates(
  'InProgress',
  {
    away: {
      strings: { title: 'Installing the system', timeLeft: 'About 4 minutes left' },
      progress: 42,
      buffer: 60,
      alerts: [
        {
          severity: 'info',
          icon: { icon: 'schedule' },
          title: 'Leave the phone plugged in',
          description: 'It starts.',
        },
        { severity: 'warning', title: 'The phone is off its cable', description: 'Check the cable.' },
      ],
      actions: [{ id: 'abort', caption: 'Stop', variant: 'outlined' }],
    },
  },
  options,
)

const device = {
  name: 'phone',
  title: 'Phone',
  description: 'Galaxy S22',
  icon: { icon: 'smartphone' },
  deviceInfo: { image: '', details: ['Model: SM-S901B', 'Version: 14'] },
}

export const summary = viewStates(
  'AccordionSummary',
  {
    good: {
      strings: { title: 'Result', alertTitleSuccess: 'The phone has its <b>new system</b>' },
      state: OperationResult.Success,
      sections: [{ name: 'system', title: 'System', description: 'From version 13 to 14', icon: good }, device],
      actions: [goOn],
    },
    failed: {
      strings: { title: 'Result', alertTitleFail: 'The system could not be installed' },
      state: OperationResult.Failed,
      sections: [
        {
          name: 'system',
          title: 'System',
          description: "The phone can't start until it has a system. It came off its cable.",
          subtitle: 'Plug it in and try again.',
          icon: bad,
          severity: 'error',
          alert: { title: 'Use another cable if this happens twice', icon: false },
        },
        device,
      ],
      actions: [{ id: 'retry', caption: 'Try again', variant: 'outlined' }, goOn],
    },
  },
  { ...options, press: { failed: ['System'] } },
)

export const apps = viewStates(
  'AppDownload',
  {
    usual: {
      strings: { title: 'Apps for the phone' },
      resultList: [{ icon: good, title: 'Quillor' }],
      alerts: [{ title: 'They install by themselves' }],
      actions: [goOn],
    },
  },
  options,
)

const row = (id: string, model: string, version: string, percent: number) => ({
  id,
  cols: [
    { id: 'deviceModel', value: model },
    { id: 'deviceOs', value: version },
    { id: 'fileName', value: `AP_${id}_user_low_ship_MULTI_CERT_meta_RKEY_OS14.zip` },
    { id: 'downloadingStatus', value: percent === 100 ? 'Ready' : 'Downloading' },
    { id: 'downloadingPercent', value: percent },
  ],
  rowState: percent === 100 ? ('completed' as const) : ('downloading' as const),
})

export const selection = viewStates(
  'RomSelection',
  {
    some: {
      strings: {
        title: 'Which system does the phone get?',
        subtitle: "Look for the model on the phone's back",
        body: 'The wrong system can leave the phone <b>unusable</b>.',
        freeSpace: '83.20 of 119.21 GB free on this computer',
        largeFilesWarning: 'Systems are large. Those that are not here yet take a few minutes.',
        selectAll: 'All',
      },
      table: {
        head: [
          { id: 'deviceModel', label: 'Phone', hasFilter: true },
          { id: 'deviceOs', label: 'Version' },
          { id: 'fileName', label: 'File' },
          { id: 'downloadingStatus', label: 'Here' },
          { id: 'downloadingPercent', label: 'Downloaded' },
        ],
        body: [
          row('S901BXXU7DXA1', 'Galaxy S22', '14', 100),
          row('S901BXXU4CWL2', 'Galaxy S22', '13', 38),
          {
            ...row('A546BXXU7CXA1', 'Galaxy A54', '14', 0),
            rowState: 'error',
            errorState: { code: 12, description: 'The server does not answer.' },
          },
        ],
      },
      actions: [cancel, goOn],
      errorPrompt: {
        title: "This system can't be downloaded",
        showCloseButton: true,
        options: [{ id: 'close', caption: 'Close', level: 'primary' }],
      },
    },
    loading: {
      strings: { title: 'Which system does the phone get?' },
      table: { head: [{ id: 'deviceModel', label: 'Phone' }], body: [] },
      actions: [cancel, goOn],
    },
  },
  { ...options, press: { some: ['Error'] } },
)
