import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptListView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { levelColour } from '../../widgets/buttons/option-look.ts'
import { ViewDialog } from '../../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/** Lets the customer pick one of several answers, or none. */
export function MirellitePromptList({ title, icon, options, done }: ViewProps<PromptListView>) {
  const { classes } = useStyles()
  const [open, setOpen] = useState(true)
  const close = (optionSelected?: string) => {
    setOpen(false)
    done(optionSelected ? { optionSelected } : undefined)
  }
  return (
    <ViewDialog
      open={open}
      onClose={() => close()}
      title={title}
      icon={<Icon icon={icon} materialProps={{ fontSize: 'large' }} />}
      classes={{ heading: classes.title }}
    >
      <div className={classes.options}>
        {options.map(({ id, caption, level = 'secondary' }) => (
          <Button key={id} variant="contained" color={levelColour(level)} onClick={() => close(id)}>
            <Markup html={caption} />
          </Button>
        ))}
      </div>
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'PromptList' })(({ spacing }) => ({
  title: {},
  options: { display: 'flex', flexDirection: 'column', gap: spacing(1.5), marginTop: spacing(3) },
}))
