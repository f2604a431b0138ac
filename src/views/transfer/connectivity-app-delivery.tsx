/*
 * Lays out the delivery options as a list of cards, with an optional help link above them. The
 * typed numbers and the pressed options live in one useDeliveryOptions call here, and each card
 * gets that same object. A press in a card goes through the hook's choose and leaves as a
 * deliveryOptionSelected event. The help link sends the same event directly, without passing
 * through the hook.
 */
import { Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ConnectivityAppDeliveryView } from '#contracts/transfer'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { DeliveryOptionCard, useDeliveryOptions } from './delivery-option.tsx'

type Props = ViewProps<ConnectivityAppDeliveryView>

/** The ways to get the app onto a phone, in two columns. Each can be gone once; a message can be sent again. */
export function ConnectivityAppDelivery(props: Props) {
  const { strings, showDescription, deliveryOptions, connectionUserInstructionButton: help, event } = props
  const { classes } = useStyles()
  // Called once for the whole page rather than per card, because text typed in one field counts
  // for the others too.
  const options = useDeliveryOptions(deliveryOptions, choice => event('deliveryOptionSelected', choice))
  // Help is no delivery option, so its own id fills both actionId and optionId in the event.
  return (
    <Page
      title={strings.title}
      subtitle={showDescription ? strings.description : undefined}
      width="wide"
      classes={{ root: classes.container }}
    >
      {help && (
        <Link
          component="button"
          variant="body2"
          className={classes.help}
          onClick={() => event('deliveryOptionSelected', { actionId: help.id, optionId: help.id })}
        >
          <Markup html={help.strings.caption} />
        </Link>
      )}
      <ul className={classes.options}>
        {deliveryOptions.map(option => (
          <li key={option.id} className={classes.option}>
            <DeliveryOptionCard option={option} options={options} />
          </li>
        ))}
      </ul>
    </Page>
  )
}

/**
 * One column below 768 pixels, two equal ones from there up.
 */
const useStyles = makeStyles({ name: 'ConnectivityAppDelivery' })(({ breakpoints, palette, shape, spacing }) => ({
  container: {},
  help: { alignSelf: 'flex-end', minHeight: 44 },
  /** Side by side, options of one row stand at one height. */
  options: {
    display: 'grid',
    gap: spacing(2),
    margin: spacing(2, 0, 0),
    padding: 0,
    listStyle: 'none',
    [breakpoints.up(768)]: { gridTemplateColumns: '1fr 1fr' },
  },
  option: {
    display: 'flex',
    gap: spacing(2.5),
    padding: spacing(3, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
}))
