/*
 * Holds the state behind the delivery options and draws one option's card. The hook keeps the
 * typed numbers by option id, the latest text and the titles already pressed, and returns
 * functions that read or change them. A card asks isOff for each of its buttons, feeds its field
 * through numberOf and writeNumber, and calls choose on a press. The hook belongs in the parent,
 * so that all cards work on one state.
 */
import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ConnectivityAppDeliveryView, DeliveryOption } from '#contracts/transfer'
import { ActionState } from '#shared'
import { Icon } from '../widgets/icons/icon.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type Choice = ConnectivityAppDeliveryView['events']['deliveryOptionSelected']

/** Ways to get the app onto a phone. Each can be gone once; a message can be sent again. */
export function useDeliveryOptions(deliveryOptions: DeliveryOption[], onChoose: (choice: Choice) => void) {
  // Options with a field are kept apart from the rest: they get an entry in numbers.
  const fields = deliveryOptions.filter(({ inputField }) => inputField)
  // Keyed by option id and filled once from the default values; later changes to those defaults
  // have no effect on what was typed.
  const [numbers, setNumbers] = useState(() =>
    Object.fromEntries(fields.map(({ id, inputField }) => [id, inputField?.input.strings?.defaultValue ?? ''])),
  )
  /** The text typed last, in whichever field: it decides for all of them whether there is something to send to. */
  const [value, setValue] = useState(numbers[fields[0]?.id ?? ''] ?? '')
  // Titles of the options chosen so far. Nothing is taken out again while the view stays mounted.
  const [pressed, setPressed] = useState<string[]>([])

  // Records the press before passing it on. The msisdn key is present only for an option with a
  // field, and carries that option's own number rather than the text typed last.
  const choose = ({ id, linkId, title, inputField }: DeliveryOption, actionId: string) => {
    setPressed([...pressed, title])
    onChoose({
      actionId,
      optionId: id,
      linkId,
      ...(inputField && { msisdn: numbers[id] ?? '' }),
    })
  }
  // With a field, only the shared text counts, so a press doesn't turn the button off. Without
  // one, a press does: after "Show" on "QR code", pressed holds "QR code" and that card's buttons
  // go off, while "By cable" stays on.
  const isOff = ({ title, inputField }: DeliveryOption, state: ActionState | undefined) =>
    inputField ? !value : state === ActionState.Disabled || pressed.includes(title)
  // Both are needed: value drives the buttons, and numbers keeps each field's own content.
  const writeNumber = ({ id }: DeliveryOption, number: string) => {
    setValue(number)
    setNumbers({ ...numbers, [id]: number })
  }
  return { choose, isOff, writeNumber, numberOf: ({ id }: DeliveryOption) => numbers[id] ?? '' }
}

interface DeliveryOptionCardProps {
  option: DeliveryOption
  /**
   * The object from the one hook call that the cards share.
   */
  options: ReturnType<typeof useDeliveryOptions>
}

export function DeliveryOptionCard({ option, options }: DeliveryOptionCardProps) {
  const { classes } = useStyles()
  // A fragment without a wrapper: badge and texts become direct children of the parent's element,
  // which sets them side by side. Hidden buttons are filtered out before drawing, and disabled
  // ones stay visible.
  return (
    <>
      <div className={classes.badge}>
        <Icon icon={option.icon} classesIcon={classes.icon} />
      </div>
      <div className={classes.texts}>
        <Markup component="h3" variant="h4" html={option.title} />
        <Markup component="p" variant="body2" className={classes.description} html={option.description} />
        {option.inputField && (
          <NumberField
            {...option.inputField.input}
            value={options.numberOf(option)}
            onNumber={number => options.writeNumber(option, number)}
          />
        )}
        {option.actionButton
          .filter(({ state }) => state !== ActionState.Hidden)
          .map(({ id, state, strings: { caption } }) => (
            <Button
              key={id}
              variant="contained"
              fullWidth
              disabled={options.isOff(option, state)}
              onClick={() => options.choose(option, id)}
            >
              <Markup html={caption} />
            </Button>
          ))}
      </div>
    </>
  )
}

type NumberFieldProps = NonNullable<DeliveryOption['inputField']>['input'] & {
  value: string
  onNumber(number: string): void
}

/**
 * The field keeps no text itself; value comes from the hook and each change goes back there.
 * Without an inputType it is a telephone field.
 */
function NumberField({ strings = {}, inputType, required = false, value, onNumber }: NumberFieldProps) {
  const { label, placeholder, helperText } = strings
  return (
    <TextFieldWithKeyboard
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

/**
 * Uses the same style name as the page around the cards, so theme overrides under that name reach
 * both. Keep the keys of the two sheets distinct.
 */
const useStyles = makeStyles({ name: 'ConnectivityAppDelivery' })(({ palette, spacing }) => ({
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
