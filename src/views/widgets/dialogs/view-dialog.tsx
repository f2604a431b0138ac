import { Dialog, type DialogProps } from '@mui/material'
import { type ReactNode, useId, useLayoutEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { CloseButton } from '../buttons/close-button.tsx'
import { useKeepsBack } from '../home/back-capture.ts'
import { lowScreen } from '../layout/page-width.ts'
import { Markup } from '../text/markup.tsx'
import { useDialogPlace, useDialogsAbove } from './use-dialog-order.ts'

type Place = 'root' | 'container' | 'paper' | 'topBar' | 'heading' | 'title' | 'description'

interface ViewDialogProps extends Omit<DialogProps, 'open' | 'title' | 'classes'> {
  /** A dialog is open as long as its view is there. Some close before that. */
  open?: boolean
  /** Names the dialog. */
  title: string | undefined
  description?: string | undefined
  /** Stands above the title. */
  icon?: ReactNode
  /** The answers. They stay in sight while the rest scrolls. */
  actions?: ReactNode
  /** Puts a button that closes the dialog in its corner. */
  onCloseButton?: (() => void) | undefined
  closeButtonId?: string
  closeIcon?: IconDescriptor | undefined
  /** Rises from the bottom of the screen, as wide as that. */
  isSheet?: boolean
  /** The view's own class names, by place. */
  classes?: Partial<Record<Place, string>>
}

/** Asks or tells something over the page, and stays until something in it is pressed. The last one opened is on top. */
export function ViewDialog(props: ViewDialogProps) {
  const { open = true, title, description, icon, actions, onCloseButton, closeIcon, isSheet, ...more } = props
  const { classes: given = {}, closeButtonId, children, ...dialog } = more
  const { classes, cx, theme } = useStyles()
  const id = useId()
  const place = useDialogPlace()
  const above = useDialogsAbove(open, place)
  useKeepsBack(open)
  // The bar above the views of that part has the way back, which stays free to use.
  const container = place?.querySelector('main') ?? place
  const cover = useCover(open ? container : null)
  return (
    <Dialog
      maxWidth="xs"
      {...(container && { container, disableEnforceFocus: true, disableScrollLock: true })}
      {...dialog}
      ref={cover}
      open={open}
      style={{ zIndex: theme.zIndex.modal - above }}
      classes={{
        root: cx(classes.root, place && classes.inPlace, given.root),
        container: cx(isSheet && classes.sheetContainer, given.container),
        paper: cx(classes.paper, isSheet && classes.sheet, given.paper),
      }}
      aria-labelledby={`${id}-title`}
      aria-describedby={description ? `${id}-description` : undefined}
    >
      <div className={cx(classes.topBar, given.topBar)}>
        {onCloseButton && <CloseButton id={closeButtonId} icon={closeIcon} onClick={onCloseButton} />}
      </div>
      <div className={classes.content}>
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
      </div>
      {actions && <div className={classes.actions}>{actions}</div>}
    </Dialog>
  )
}

/**
 * Keeps keyboards off what a dialog covers in its part of the page, as they can leave it for what stands beside that. Answers
 * the dialog's `ref`.
 */
function useCover(part: HTMLElement | null) {
  const [dialog, setDialog] = useState<HTMLElement | null>(null)
  useLayoutEffect(() => {
    const covered: Element[] = []
    for (
      let inner: Element | null = dialog;
      part?.contains(inner) && inner !== part;
      inner = inner?.parentElement ?? null
    ) {
      const around = [...(inner?.parentElement?.children ?? [])]
      covered.push(
        ...around.filter(each => each !== inner && !each.matches('[inert], .MuiDialog-root, :has(.MuiDialog-root)')),
      )
    }
    for (const each of covered) each.toggleAttribute('inert', true)
    return () => {
      for (const each of covered) each.toggleAttribute('inert', false)
    }
  }, [dialog, part])
  return setDialog
}

const useStyles = makeStyles()(({ palette, spacing }) => ({
  /** Pages hide what they cover. A question stays in sight, whichever slot it was asked in. */
  root: { visibility: 'visible' },
  inPlace: {
    '&, & > .MuiBackdrop-root': { position: 'absolute' },
    /** They would lead the focus round inside the dialog. */
    '& > [data-testid^="sentinel"]': { display: 'none' },
  },
  paper: {
    width: '100%',
    maxHeight: `calc(100% - ${spacing(4)})`,
    margin: spacing(2),
    padding: spacing(0, 3, 3),
    textAlign: 'center',
  },
  sheetContainer: { alignItems: 'flex-end' },
  sheet: {
    maxWidth: '100%',
    margin: 0,
    padding: spacing(0, 'max(24px, 50% - 220px)', 4),
    borderRadius: '24px 24px 0 0',
    boxShadow: 'none',
    background: palette.background.default,
  },
  topBar: { flexShrink: 0, alignSelf: 'stretch', minHeight: 30, marginInlineEnd: spacing(-2), textAlign: 'end' },
  content: {
    display: 'flex',
    flexDirection: 'column',
    alignSelf: 'stretch',
    overflowY: 'auto',
    /** On a low screen large answers leave it a few lines, and the whole dialog scrolls. */
    [lowScreen]: { minHeight: 72 },
    '& > *': { flexShrink: 0 },
  },
  heading: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1.5) },
  description: { marginTop: spacing(1), color: palette.text.secondary, '& ul, & ol': { textAlign: 'start' } },
  actions: { flexShrink: 0, alignSelf: 'stretch', marginTop: spacing(3) },
}))
