/*
 * Draws a bottom sheet that is open for as long as it is mounted. It holds no state, so the parent
 * shows and hides it by rendering it or not, and learns of presses through two callbacks: one
 * shared by the options, one for the corner button.
 */
import { Dialog, IconButton } from '@mui/material'
import { useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptInput } from '#contracts'
import { CustomButton } from '../../widgets/custom-button.tsx'
import { Icon } from '../../widgets/icon.tsx'
import { Markup } from '../../widgets/markup.tsx'
import { bottomSheetRules } from './bottom-sheet.ts'
import { optionLook } from './option-look.ts'

/**
 * `options` has no default here, so it must be an array; an empty one simply gives no buttons.
 */
interface PromptInfoProps extends Pick<PromptInput, 'title' | 'description' | 'icon' | 'options'> {
  showCloseButton?: boolean
  done(): void
  /**
   * Runs only from the corner button, which needs both `showCloseButton` and an `icon`, because
   * the icon is that button's picture. The dialog itself gets no close handler, so Escape does not
   * lead here.
   */
  onClose(): void
}

/** A sheet inside another view that tells something before the customer goes on. Every option means the same. */
export function PromptInfo(props: PromptInfoProps) {
  const { title, description, icon, options, showCloseButton, done, onClose } = props
  const { classes } = useStyles()
  const titleId = useId()
  return (
    <Dialog
      open
      classes={{ container: classes.popWrapper, paper: classes.pop }}
      slotProps={{ paper: { elevation: 0 } }}
      aria-labelledby={titleId}
    >
      {icon && showCloseButton && (
        <IconButton className={classes.closeBtn} aria-label="Close" onClick={onClose}>
          <Icon icon={icon} uriProps={{ width: 42, height: 40 }} />
        </IconButton>
      )}
      <Markup id={titleId} component="h2" variant="h3" className={classes.title} html={title} />
      <Markup component="div" className={classes.description} html={description} />
      {options.map(({ id, caption, level }) => (
        <CustomButton key={id} fullWidth className={classes.btn} {...optionLook({ level })} onClick={done}>
          <Markup html={caption} />
        </CustomButton>
      ))}
    </Dialog>
  )
}

/**
 * The shared sheet rules are taken apart and given again as `pop` and `popWrapper`, the class
 * names that this component uses. `title` has no rules of its own but still yields a class to put
 * on the heading.
 */
const useStyles = makeStyles({ name: 'PromptInfo' })(theme => {
  const { sheetContainer, sheet } = bottomSheetRules(theme)
  const { spacing, palette } = theme
  return {
    pop: { ...sheet, alignItems: 'center', gap: spacing(1) },
    popWrapper: sheetContainer,
    closeBtn: { alignSelf: 'flex-end', margin: spacing(-2, -1, 0, 0) },
    title: {},
    /** Pairs of a label and a value stand in line. */
    description: {
      color: palette.text.secondary,
      '&:has(span)': { textAlign: 'start' },
      '& span': { display: 'inline-block', minWidth: 74, marginInlineEnd: 10, fontWeight: 700 },
    },
    btn: { maxWidth: 440, marginTop: spacing(1) },
  }
})
