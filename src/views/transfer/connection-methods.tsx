/*
 * Draws a page with one card per way to connect, and words it by the state of the last connection.
 * Two flags worked out from connectionState pick the title, the subtitle and whether a notice
 * stands above the cards. Pressing a card reports its method type through event; the view keeps no
 * state of its own.
 */
import { makeStyles } from 'tss-react/mui'
import type { ConnectionMethodsView } from '#contracts/transfer'
import { RemoteConnectionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { ChoiceCard } from './choice-card.tsx'
import { ConnectionNotice } from './connection-notice.tsx'

/** The ways to connect, under what became of the last connection. */
export function ConnectionMethods(props: ViewProps<ConnectionMethodsView>) {
  const { connectionState, strings, connectionMethods, connectionLostIcon, event } = props
  const { classes } = useStyles()
  // A lost connection counts as connecting again too, so isLost implies isAgain but not the other
  // way round.
  const isLost = connectionState === RemoteConnectionState.ConnectionError
  const isAgain = isLost || connectionState === RemoteConnectionState.Disconnected
  const description = isAgain ? strings.reconnect_description : strings.connection_status_description
  // After an error the subtitle is left out, since the notice explains the situation in its place.
  return (
    <Page
      title={isAgain ? strings.reconnect_title : strings.connection_status_title}
      subtitle={isLost ? undefined : description}
      classes={{ root: classes.container }}
    >
      {isLost && <ConnectionNotice icon={connectionLostIcon} text={strings.connection_lost_caption} />}
      <div className={classes.methods}>
        {connectionMethods.map(({ type, caption, icon }) => (
          <ChoiceCard key={type} title={caption} icon={icon} onPress={() => event('connectionMethodSelected', type)} />
        ))}
      </div>
    </Page>
  )
}

/**
 * The empty container still yields a class, which the theme can fill under this name.
 */
const useStyles = makeStyles({ name: 'ConnectionMethods' })(({ spacing }) => ({
  container: {},
  methods: { display: 'grid', gap: spacing(2), marginTop: spacing(3) },
}))
