/*
 * Sample data for drawing the connection methods view in three situations. A shared base carries
 * the texts, two methods and the icon for a lost connection. The other two states spread that base
 * and add nothing but a connectionState.
 */
import { RemoteConnectionMethod, RemoteConnectionState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const usual = {
  strings: {
    connection_status_title: 'Help from an expert',
    connection_status_description: 'Call us, and an expert looks at your phone together with you.',
    reconnect_title: 'Connect again',
    reconnect_description: 'Choose how to reach your expert.',
    connection_lost_caption: 'The session has ended, or the connection was lost.',
  },
  connectionMethods: [
    { type: RemoteConnectionMethod.ShowCode, caption: 'Read out a code', icon: { icon: 'record_voice_over' } },
    { type: RemoteConnectionMethod.EnterCode, caption: "Enter your expert's code", icon: { icon: 'dialpad' } },
  ],
  connectionLostIcon: { icon: 'link_off' },
}

/**
 * With no connectionState, usual gets the first-time texts; lost swaps the subtitle for the
 * notice, and left keeps a subtitle with the reconnect texts.
 */
export const states = viewStates('ConnectionMethods', {
  usual,
  lost: { ...usual, connectionState: RemoteConnectionState.ConnectionError },
  left: { ...usual, connectionState: RemoteConnectionState.Disconnected },
})
