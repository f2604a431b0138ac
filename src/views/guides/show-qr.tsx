import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ShowQRView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { QrCode } from '../widgets/codes/qr-code.tsx'
import { useClosing } from '../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** A code to scan with another phone. */
export function ShowQR(props: ViewProps<ShowQRView>) {
  const { cookie, title, description, buttonCaption, icon, disablePortal = false, coverContainer, done } = props
  const { classes } = useStyles()
  const { open, closeThen } = useClosing()
  const close = () => closeThen(() => done(undefined))
  return (
    <ViewDialog
      open={open}
      disablePortal={disablePortal}
      title={title}
      description={description}
      icon={<Icon icon={icon} classesIcon={classes.icon} />}
      onCloseButton={close}
      classes={{
        container: classes.popWrapper,
        paper: classes.pop,
        description: classes.description,
        ...(coverContainer && { root: classes.coverContainer }),
      }}
      actions={
        <Button
          variant="contained"
          classes={{ root: classes.popBtnRoot, contained: classes.popContainedBtn }}
          onClick={close}
        >
          <Markup className={classes.btnText} html={buttonCaption} />
        </Button>
      }
    >
      <QrCode value={cookie} size={98} className={classes.qrBackground} />
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'ShowQR' })(({ palette, spacing, typography }) => ({
  pop: { width: 370 },
  popWrapper: {},
  coverContainer: {},
  icon: { width: 50, height: 50, fontSize: 50, color: palette.primary.main, [lowScreen]: { display: 'none' } },
  /** Large text must not push the code out of sight. */
  description: { order: 1 },
  qrBackground: {
    alignSelf: 'center',
    marginTop: spacing(2),
    /** Nobody should have to look for it. */
    [lowScreen]: { order: -1, margin: spacing(0, 0, 1) },
  },
  popBtnRoot: {},
  popContainedBtn: {},
  btnText: { fontWeight: typography.fontWeightBold },
}))
