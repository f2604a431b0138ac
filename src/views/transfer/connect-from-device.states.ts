import { RemoteConnectionInputKind as Kind, RemoteConnectionState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const strings = {
  connection_lost_caption: 'The session has ended, or the connection was lost.',
  remote_connection_no_internet_caption: 'Your phone has no internet connection. Switch on Wi-Fi or mobile data.',
  scan_qr_caption: "Scan your expert's code",
}
const reading = {
  strings,
  title: 'Read this code to your expert',
  description: 'With it they can check this phone and change its settings. Give it to nobody else.',
}
const code = {
  ...reading,
  data: { type: Kind.Code, code: '179007910', codeResetCaption: 'New code in 90 seconds', showQrButton: true },
}
const entry = { strings, title: "Enter your expert's code", description: 'It has nine digits.' }

export const states = viewStates('ConnectFromDevice', {
  code,
  'code on its way': { ...reading, data: { type: Kind.Code, code: '' } },
  'after a lost connection': { ...code, connectionState: RemoteConnectionState.ConnectionError },
  offline: { ...code, connectionState: 'noInternet', icons: { noInternet: { icon: 'wifi_off' } } },
  picture: {
    ...reading,
    title: 'Have this scanned',
    data: { type: Kind.QR, qr: { id: '{"id":"179007910"}', cookie: '' } },
  },
  entry: { ...entry, data: { type: Kind.TextField, input: {} } },
  'wrong entry': {
    ...entry,
    data: {
      type: Kind.TextField,
      input: { strings: { defaultValue: '123456789' } },
      errorCaption: "That code doesn't work. Please check it with your expert.",
    },
  },
  camera: {
    ...entry,
    title: "Scan your expert's code",
    data: { type: Kind.Camera, errorCaption: "That is not your expert's code." },
  },
  connected: {
    connectionState: RemoteConnectionState.Connected,
    connectedState: {
      title: 'Your expert is connected',
      description: 'They can now check your phone and change its settings.',
      connectedIllustration: './images/onboarding-care.svg',
      image: { icon: 'check_circle' },
      connectedCaption: 'Connected',
      disconnectButtonCaption: 'Disconnect',
    },
  },
})
