import { Button, buttonClasses, IconButton, Link, MenuItem, Select, type SelectProps, Switch } from '@mui/material'
import type { ActionControl } from '#contracts'
import { ActionControlKind, ActionState, ToggleValue } from '#shared'
import { Icon } from '../icons/icon.tsx'
import { Markup } from '../text/markup.tsx'
import { useListOpening } from './list-field.tsx'

interface ActionProps extends ActionControl {
  /** Names a control that has no caption of its own, such as the switch at the end of a line. */
  label?: string | undefined
  className?: string | undefined
  /** Takes the chosen value's id from a list, and from any other control its own. */
  onAction(id: string, value: string): void
}

const buttonLooks = {
  [ActionControlKind.Primary]: 'contained',
  [ActionControlKind.Secondary]: 'outlined',
  [ActionControlKind.Text]: 'text',
} as const

/**
 * A control that a flow describes. It shows what the flow says and nothing else: a switch that is pressed turns when the
 * flow sends it turned.
 */
export function Action({ type = ActionControlKind.Primary, label, className, onAction, ...action }: ActionProps) {
  const { id, state, strings: { caption } = {}, icon, toggleState, values = [], selectedValue = '' } = action
  if (state === ActionState.Hidden) return null
  const isOff = state === ActionState.Disabled
  const common = { id, className, disabled: isOff }
  const name = label ?? caption
  const press = () => onAction(id, id)
  switch (type) {
    case ActionControlKind.Primary:
    case ActionControlKind.Secondary:
    case ActionControlKind.Text:
      return (
        // One that was pressed keeps the focus while it can't be pressed again.
        <Button
          id={id}
          className={isOff ? `${buttonClasses.disabled} ${className ?? ''}` : className}
          aria-disabled={isOff}
          variant={buttonLooks[type]}
          startIcon={icon && <Icon icon={icon} />}
          onClick={isOff ? undefined : press}
        >
          <Markup html={caption} />
        </Button>
      )
    case ActionControlKind.Switch:
      return (
        <Switch
          {...common}
          checked={toggleState === ToggleValue.On}
          slotProps={{ input: { 'aria-label': name } }}
          onChange={press}
        />
      )
    case ActionControlKind.IconOnly:
      return (
        <IconButton {...common} color="primary" aria-label={name} onClick={press}>
          <Icon icon={icon} />
        </IconButton>
      )
    case ActionControlKind.Hyperlink:
      return (
        <Link {...common} component="button" variant="body1" sx={{ minWidth: 44, minHeight: 44 }} onClick={press}>
          <Markup html={caption} />
        </Link>
      )
    case ActionControlKind.Select:
      return (
        <ActionList
          {...common}
          value={selectedValue}
          inputProps={{ 'aria-label': name }}
          onChange={({ target }) => onAction(id, target.value)}
        >
          {values.map(value => (
            <MenuItem key={value.id} value={value.id}>
              {value.caption}
            </MenuItem>
          ))}
        </ActionList>
      )
    default:
      return null
  }
}

function ActionList(props: SelectProps<string>) {
  return <Select {...props} {...useListOpening()} size="small" />
}
