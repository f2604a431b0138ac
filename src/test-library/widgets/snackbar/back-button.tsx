/*
 * A button that leads back, with a configured picture or else a drawn arrow, which is mirrored
 * where the text runs from right to left.
 */
import { IconButton, SvgIcon } from '@mui/material'
import { useOwnWords } from '#views/widgets'

interface BackButtonProps {
  /** In place of the arrow. */
  picture?: string | undefined
  className?: string
  onClick(): void
}

export function BackButton({ picture, className, onClick }: BackButtonProps) {
  // The label names the button, so the picture's `alt` stays empty. A configured picture isn't
  // mirrored.
  return (
    <IconButton className={className} aria-label={useOwnWords().back} onClick={onClick}>
      {picture ? (
        <img src={picture} alt="" />
      ) : (
        <SvgIcon sx={theme => ({ transform: theme.direction === 'rtl' ? 'scaleX(-1)' : 'none' })}>
          <path d="M20 11H7.8l5.6-5.6L12 4l-8 8 8 8 1.4-1.4L7.8 13H20z" />
        </SvgIcon>
      )}
    </IconButton>
  )
}
