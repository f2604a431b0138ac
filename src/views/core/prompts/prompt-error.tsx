/*
 * Draws a bottom sheet with an icon, a title, a description, option buttons and an error code. Its
 * only state is whether it is open, which turns true after the first render and is not turned back
 * here. A press on an option hands its id to `done` and leaves the sheet standing until the view
 * is unmounted.
 */
import { Dialog } from '@mui/material'
import { useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptErrorView } from '#contracts'
import type { ViewProps } from '../../view-props.ts'
import { CustomButton } from '../../widgets/custom-button.tsx'
import { Icon } from '../../widgets/icon.tsx'
import { Markup } from '../../widgets/markup.tsx'
import { bottomSheetRules } from './bottom-sheet.ts'
import { optionLook } from './option-look.ts'

/** Tells of an error and asks how to go on. The flow takes it away. */
export function PromptError(props: ViewProps<PromptErrorView>) {
  // Without `options` the row of buttons is left out altogether. The error code is compared with
  // undefined, so a code of 0 is still shown: with the caption 'Code' it reads 'Code: 0'.
  const { title, description, icon, options = [], errorCaption, errorCode, disablePortal, done } = props
  const { classes } = useStyles()
  const titleId = useId()
  const [open, setOpen] = useState(false)
  // The empty dependency list makes this run on mount only, so later renders with new input leave
  // the sheet as it is.
  useEffect(() => setOpen(true), [])
  return (
    <Dialog
      open={open}
      disablePortal={disablePortal ?? false}
      classes={{ container: classes.sheetContainer, paper: classes.sheet }}
      slotProps={{ paper: { elevation: 0 } }}
      aria-labelledby={titleId}
    >
      <div className={classes.content}>
        <Icon icon={icon} classesIcon={classes.icon} materialProps={{ color: 'error', fontSize: 'inherit' }} />
        <Markup id={titleId} component="h2" variant="h3" html={title} />
        <Markup component="div" className={classes.description} html={description} />
        {options.length > 0 && (
          <div className={classes.options}>
            {options.map(({ id, caption, level }) => (
              <CustomButton key={id} fullWidth {...optionLook({ level })} onClick={() => done({ optionSelected: id })}>
                <Markup html={caption} />
              </CustomButton>
            ))}
          </div>
        )}
        {errorCode !== undefined && (
          <Markup
            component="p"
            variant="caption"
            className={classes.errorCode}
            html={`${errorCaption}: ${errorCode}`}
          />
        )}
      </div>
    </Dialog>
  )
}

/**
 * The column is 300 wide but gives way on narrower sheets through `maxWidth`. The glyph is drawn
 * with an inherited font size, so the 42 in `icon` is what sizes it. `errorCode` leaves the
 * centred column and stands at its start edge.
 */
const useStyles = makeStyles()(theme => ({
  ...bottomSheetRules(theme),
  content: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: theme.spacing(1),
    width: 300,
    maxWidth: '100%',
    margin: '0 auto',
  },
  icon: { width: 42, height: 40, fontSize: 42 },
  description: { color: theme.palette.text.secondary },
  options: { display: 'flex', gap: theme.spacing(2), width: '100%', marginTop: theme.spacing(2) },
  errorCode: {
    alignSelf: 'flex-start',
    marginTop: theme.spacing(1),
    color: theme.palette.text.secondary,
    textAlign: 'start',
  },
}))
