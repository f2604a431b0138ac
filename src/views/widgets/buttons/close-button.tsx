import { IconButton } from '@mui/material'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../icons/icon.tsx'

interface CloseButtonProps {
  icon?: IconDescriptor | undefined
  className?: string | undefined
  onClick(): void
}

/** The cross in the corner of a dialog or a page. */
export function CloseButton({ icon = { icon: 'close' }, className, onClick }: CloseButtonProps) {
  return (
    <IconButton className={className} aria-label="Close" onClick={onClick}>
      <Icon icon={icon} />
    </IconButton>
  )
}
