import type { Sent } from '#contracts'
import type { ConnectFromDeviceView, ConnectionData, ConnectionMethodsView } from '#contracts/transfer'
import type { Translate } from '#engine'
import {
  createTemplateScope,
  RemoteConnectionInputKind as Kind,
  RemoteConnectionMethod as Method,
  type RemoteConnectionState,
} from '#shared'
import type { ConnectFromDeviceDocument } from './connect-from-device-document.ts'
import { ConnectFromDeviceTextKey as TextKey } from './connect-from-device-texts.ts'

type PageInput = Sent<ConnectFromDeviceView['input']>

/** After how many wrong codes in a row the customer reads more than that the code was wrong. */
const fewAttempts = 3

const methodCaptions: Record<Method, TextKey> = {
  [Method.EnterCode]: TextKey.EnterCode,
  [Method.ShowQR]: TextKey.ShowQR,
  [Method.ShowCode]: TextKey.ShowCode,
  [Method.ScanQR]: TextKey.ScanQR,
  [Method.USB]: TextKey.USB,
}

/** Makes what the views of remote help draw. */
export function createConnectionInputs(document: ConnectFromDeviceDocument, tx: Translate) {
  const { connectionSelection: selection, connectionMethods, connectStatus, icons } = document
  const text = (key: string | undefined) => tx(key ?? '')
  const strings = {
    connection_status_title: text(selection.title),
    connection_status_description: text(selection.description),
    reconnect_title: text(selection.reconnectionTitle),
    reconnect_description: text(selection.reconnectionDescription),
    connection_lost_caption: text(selection.reconnectionIndicationCaption),
    remote_connection_no_internet_caption: text(selection.remoteConnectionNoInternetCaption),
    exit_button_caption: text(connectStatus.connectionCaption),
    scan_qr_caption: tx(TextKey.ScanQRButton),
  }
  let failedAttempts = 0

  return {
    resetAttempts() {
      failedAttempts = 0
    },

    connectionMethodsInput: (connectionState: RemoteConnectionState): Sent<ConnectionMethodsView['input']> => ({
      connectionState,
      strings,
      connectionMethods: selection.connectionMethods.map(({ type }) => ({
        type,
        caption: tx(methodCaptions[type]),
        icon: icons[type],
      })),
      connectionLostIcon: selection.reconnectionIndicationCaptionIcon,
    }),

    connectFromDeviceInput: (connectionState: RemoteConnectionState, method: Method): PageInput => ({
      connectionState,
      title: text(connectionMethods[method]?.title),
      description: text(connectionMethods[method]?.description),
      strings,
      logo: icons.logo,
    }),

    connectedInput: (connectionState: RemoteConnectionState, showTimeline: boolean): PageInput => ({
      connectionState,
      showTimeline,
      logo: icons.logo,
      connectedState: {
        logoIcon: connectStatus.logoIcon,
        title: text(connectStatus.title),
        description: text(connectStatus.description),
        connectedIllustration: connectStatus.illustration,
        image: connectStatus.image,
        connectedCaption: text(connectStatus.connectionCaption),
        disconnectButtonCaption: text(connectStatus.disconnectButtonCaption),
      },
    }),

    noInternetInput: (): PageInput => ({ connectionState: 'noInternet', icons: { noInternet: icons.noInternet } }),

    /** The code to show, or none while it is on its way, with how many seconds it will do. */
    codeData(method: Method, id = '', time?: number): Sent<ConnectionData> {
      const { showCode } = connectionMethods
      const caption = showCode?.resetCodeCaption ?? ''
      const codeResetCaption = time === undefined ? '' : tx(caption, createTemplateScope({ time }))
      // The other side reads the same from a picture as from a customer's own scan.
      if (method === Method.ShowQR) {
        return { type: Kind.QR, codeResetCaption, qr: { id: id && JSON.stringify({ id }), cookie: '' } }
      }
      return { type: Kind.Code, codeResetCaption, code: id, showQrButton: showCode?.showQrButton ?? false }
    },

    /** The field for the other side's code, and what was wrong with the last one. */
    entryData({
      disable = false,
      problem,
    }: {
      disable?: boolean
      problem?: 'code' | 'network'
    } = {}): Sent<ConnectionData> {
      if (problem === 'code') failedAttempts += 1
      const { validationErrorCaption, manyAttemptsErrorCaption } = connectionMethods.enterCode ?? {}
      const wrongCode = (failedAttempts > fewAttempts && manyAttemptsErrorCaption) || validationErrorCaption
      const captions = { code: text(wrongCode), network: strings.remote_connection_no_internet_caption }
      return {
        type: Kind.TextField,
        input: { id: '@enter_code', autoFocus: true, disabled: disable, error: false, required: false },
        errorCaption: problem ? captions[problem] : '',
      }
    },

    scanData: ({ showError = false } = {}): Sent<ConnectionData> => ({
      type: Kind.Camera,
      errorCaption: showError ? text(connectionMethods.scanQR?.validationErrorCaption) : '',
    }),
  }
}
