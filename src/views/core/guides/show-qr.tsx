/*
 * Shows `cookie` as a QR code in a dialog, between a description and a button. The dialog is
 * opened by an effect after the first render. The cross and the button share `close`, which hides
 * it and tells the caller that the view is done.
 */
import { Button, Dialog, IconButton, useTheme } from '@mui/material'
import { QRCodeSVG } from 'qrcode.react'
import { useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ShowQRView } from '#contracts'
import type { ViewProps } from '../../view-props.ts'
import { Icon } from '../../widgets/icon.tsx'
import { Markup } from '../../widgets/markup.tsx'
import { MaterialIcon } from '../../widgets/material-icon.tsx'

/** A code to scan with another phone. */
export function ShowQR(props: ViewProps<ShowQRView>) {
  const { cookie, title, description, buttonCaption, icon, disablePortal, coverContainer, done } = props
  const { classes, cx } = useStyles()
  const { palette } = useTheme()
  // Links the dialog to its heading, so that screen readers announce it by its title. `useId`
  // keeps the id unique on the page.
  const titleId = useId()
  const [open, setOpen] = useState(false)
  useEffect(() => setOpen(true), [])
  // Reports `done` without a result. The dialog has no `onClose`, so Escape and a press beside it
  // don't close it, and `done` isn't called for them.
  const close = () => {
    setOpen(false)
    done(undefined)
  }
  return (
    <Dialog
      open={open}
      disablePortal={disablePortal ?? false}
      classes={{ root: cx(coverContainer && classes.coverContainer), paper: classes.pop }}
      aria-labelledby={titleId}
    >
      <IconButton className={classes.close} aria-label="Close" onClick={close}>
        <MaterialIcon icon="close" color="action" />
      </IconButton>
      <div className={classes.popWrapper}>
        <Icon icon={icon} classesIcon={classes.icon} materialProps={{ color: 'primary', fontSize: 'inherit' }} />
        <Markup id={titleId} component="h2" variant="h4" html={title} />
        <Markup component="div" html={description} />
        <div className={classes.qrBackground}>
          <QRCodeSVG value={cookie} title={cookie} size={98} bgColor="transparent" fgColor={palette.primary.dark} />
        </div>
        <Button variant="contained" classes={{ root: classes.popBtnRoot }} onClick={close}>
          <Markup className={classes.btnText} html={buttonCaption} />
        </Button>
      </div>
    </Dialog>
  )
}

/**
 * `lineHeight: 0` removes the gap that a line of text would leave under the inline svg. The white
 * square is thus even: 98px of code and 15px on each side make 128px.
 */
const useStyles = makeStyles({ name: 'ShowQR' })(({ palette, spacing, typography }) => ({
  pop: { width: 370, margin: spacing(2), textAlign: 'center' },
  coverContainer: {},
  close: { alignSelf: 'flex-end', margin: spacing(1, 1, 0, 0) },
  popWrapper: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    padding: spacing(0, 3, 3),
  },
  icon: { width: 50, height: 50, fontSize: 50 },
  /** A code is read best on white, whatever the theme. */
  qrBackground: { padding: 15, borderRadius: 3, background: palette.common.white, lineHeight: 0 },
  popBtnRoot: {},
  btnText: { fontWeight: typography.fontWeightBold },
}))
