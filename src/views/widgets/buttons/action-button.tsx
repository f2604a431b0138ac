import { Button, type ButtonProps } from '@mui/material'
import type { ViewActionButton } from '#contracts'
import { ActionState } from '#shared'
import { Markup } from '../text/markup.tsx'

interface ActionButtonProps extends Omit<ButtonProps, 'children' | 'disabled' | 'onClick'> {
  /** As the flow describes it. Without one, or with one that is hidden, nothing is drawn. */
  button: ViewActionButton | undefined
  onPress(id: string): void
}

/** A button that a flow describes. */
export function ActionButton({ button, onPress, ...look }: ActionButtonProps) {
  if (!button || button.state === ActionState.Hidden) return null
  return (
    <Button {...look} disabled={button.state === ActionState.Disabled} onClick={() => onPress(button.id)}>
      <Markup html={button.strings.caption} />
    </Button>
  )
}
