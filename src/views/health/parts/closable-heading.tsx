import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'

interface ClosableHeadingProps {
  children: ReactNode
  /** Of the button that closes the page. There is none without it. */
  closeIcon: IconDescriptor | undefined
  onClose(): void
}

/** The heading of a page, with a way out beside it on every phone. */
export function ClosableHeading({ children, closeIcon, onClose }: ClosableHeadingProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.line}>
      <div className={classes.heading}>{children}</div>
      {closeIcon && <CloseButton icon={closeIcon} onClick={onClose} />}
    </div>
  )
}

const useStyles = makeStyles()(({ spacing }) => ({
  line: { display: 'flex', alignItems: 'start', gap: spacing(1), marginBottom: spacing(2) },
  heading: { flex: 1, minWidth: 0 },
}))
