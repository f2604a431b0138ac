import { Dialog, type DialogProps } from '@mui/material'
import { type ReactNode, useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { CloseButton } from '../buttons/close-button.tsx'
import { Markup } from '../text/markup.tsx'

type Place = 'root' | 'container' | 'paper' | 'topBar' | 'heading' | 'title' | 'description'

interface ViewDialogProps extends Omit<DialogProps, 'open' | 'title' | 'classes'> {
  /** A dialog is open as long as its view is there. Some close before that. */
  open?: boolean
  /** Names the dialog. */
  title: string | undefined
  description?: string | undefined
  /** Stands above the title. */
  icon?: ReactNode
  /** Puts a button that closes the dialog in its corner. */
  onCloseButton?: (() => void) | undefined
  closeIcon?: IconDescriptor | undefined
  /** Rises from the bottom of the screen, as wide as that. */
  isSheet?: boolean
  /** The view's own class names, by place. */
  classes?: Partial<Record<Place, string>>
}

/** Asks or tells something over the page, and stays until something in it is pressed. */
export function ViewDialog(props: ViewDialogProps) {
  const { open = true, title, description, icon, onCloseButton, closeIcon, isSheet, ...more } = props
  const { classes: given = {}, children, ...dialog } = more
  const { classes, cx } = useStyles()
  const id = useId()
  return (
    <Dialog
      maxWidth="xs"
      {...dialog}
      open={open}
      classes={{
        ...(given.root && { root: given.root }),
        container: cx(isSheet && classes.sheetContainer, given.container),
        paper: cx(classes.paper, isSheet && classes.sheet, given.paper),
      }}
      aria-labelledby={`${id}-title`}
      aria-describedby={description ? `${id}-description` : undefined}
    >
      <div className={cx(classes.topBar, given.topBar)}>
        {onCloseButton && <CloseButton icon={closeIcon} onClick={onCloseButton} />}
      </div>
      <div className={cx(classes.heading, given.heading)}>
        {icon}
        <Markup id={`${id}-title`} component="h2" variant="h3" className={given.title} html={title} tabIndex={0} />
      </div>
      <Markup
        id={`${id}-description`}
        component="div"
        className={cx(classes.description, given.description)}
        html={description}
        tabIndex={0}
      />
      {children}
    </Dialog>
  )
}

const useStyles = makeStyles()(({ palette, spacing }) => ({
  paper: { width: '100%', margin: spacing(2), padding: spacing(0, 3, 3), textAlign: 'center' },
  sheetContainer: { alignItems: 'flex-end' },
  sheet: {
    maxWidth: '100%',
    maxHeight: `calc(100% - ${spacing(4)})`,
    margin: 0,
    padding: spacing(0, 'max(24px, 50% - 220px)', 4),
    borderRadius: '24px 24px 0 0',
    boxShadow: 'none',
    background: palette.background.default,
  },
  topBar: { alignSelf: 'stretch', minHeight: 30, marginInlineEnd: spacing(-2), textAlign: 'end' },
  heading: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1.5) },
  description: { marginTop: spacing(1), color: palette.text.secondary, '& ul, & ol': { textAlign: 'start' } },
}))
