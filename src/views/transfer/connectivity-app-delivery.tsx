import { Button, Link, TextField } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ConnectivityAppDeliveryView, DeliveryOption } from '#contracts/transfer'
import { ActionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type Props = ViewProps<ConnectivityAppDeliveryView>

/** The ways to get the app onto a phone, in two columns. Each can be gone once; a message can be sent again. */
export function ConnectivityAppDelivery(props: Props) {
  const { strings, showDescription, deliveryOptions, connectionUserInstructionButton: help, event } = props
  const { classes } = useStyles()
  const fields = deliveryOptions.filter(({ inputField }) => inputField)
  const [numbers, setNumbers] = useState(() =>
    Object.fromEntries(fields.map(({ id, inputField }) => [id, inputField?.input.strings?.defaultValue ?? ''])),
  )
  /** The text typed last, in whichever field: it decides for all of them whether there is something to send to. */
  const [value, setValue] = useState(numbers[fields[0]?.id ?? ''] ?? '')
  const [pressed, setPressed] = useState<string[]>([])

  const choose = ({ id, linkId, title, inputField }: DeliveryOption, actionId: string) => {
    setPressed([...pressed, title])
    event('deliveryOptionSelected', {
      actionId,
      optionId: id,
      linkId,
      ...(inputField && { msisdn: numbers[id] ?? '' }),
    })
  }
  const isOff = ({ title, inputField }: DeliveryOption, state: ActionState | undefined) =>
    inputField ? !value : state === ActionState.Disabled || pressed.includes(title)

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
            <div className={classes.badge}>
              <Icon icon={option.icon} classesIcon={classes.icon} />
            </div>
            <div className={classes.texts}>
              <Markup component="h3" variant="h4" html={option.title} />
              <Markup component="p" variant="body2" className={classes.description} html={option.description} />
              {option.inputField && (
                <NumberField
                  {...option.inputField.input}
                  value={numbers[option.id] ?? ''}
                  onNumber={number => {
                    setValue(number)
                    setNumbers({ ...numbers, [option.id]: number })
                  }}
                />
              )}
              {option.actionButton
                .filter(({ state }) => state !== ActionState.Hidden)
                .map(({ id, state, strings: { caption } }) => (
                  <Button
                    key={id}
                    variant="contained"
                    fullWidth
                    disabled={isOff(option, state)}
                    onClick={() => choose(option, id)}
                  >
                    <Markup html={caption} />
                  </Button>
                ))}
            </div>
          </li>
        ))}
      </ul>
    </Page>
  )
}

type NumberFieldProps = NonNullable<DeliveryOption['inputField']>['input'] & {
  value: string
  onNumber(number: string): void
}

function NumberField({ strings = {}, inputType, required = false, value, onNumber }: NumberFieldProps) {
  const { label, placeholder, helperText } = strings
  return (
    <TextField
      fullWidth
      type={inputType ?? 'tel'}
      required={required}
      label={label}
      placeholder={placeholder}
      helperText={helperText}
      value={value}
      onChange={({ target }) => onNumber(target.value)}
    />
  )
}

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
  badge: {
    display: 'grid',
    placeItems: 'center',
    flexShrink: 0,
    width: 70,
    height: 70,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.mode === 'dark' ? palette.primary.light : palette.primary.dark,
  },
  icon: { maxWidth: 42, fontSize: 42 },
  texts: { flex: 1, display: 'flex', flexDirection: 'column', gap: spacing(1.5), minWidth: 0 },
  description: { color: palette.text.secondary },
}))
