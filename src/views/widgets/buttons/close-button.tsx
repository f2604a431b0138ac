/*
 * Draws an icon button whose accessible name comes from the app's own words, since the icon alone
 * gives it none.
 */
import { IconButton } from '@mui/material'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../icons/icon.tsx'
import { useOwnWords } from '../text/own-words.ts'

interface CloseButtonProps {
  id?: string | undefined
  /**
   * Replaces the usual cross; the button's name stays the same.
   */
  icon?: IconDescriptor | undefined
  className?: string | undefined
  onClick(): void
}

/** The cross in the corner of a dialog or a page. */
export function CloseButton({ id, icon = { icon: 'close' }, className, onClick }: CloseButtonProps) {
  return (
    <IconButton id={id} className={className} aria-label={useOwnWords().close} onClick={onClick}>
      <Icon icon={icon} />
    </IconButton>
  )
}
