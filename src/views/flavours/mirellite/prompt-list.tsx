import { Button, Dialog } from '@mui/material'
import { useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptListView } from '#contracts'
import type { ViewProps } from '../../view-props.ts'
import { buttonColour } from '../../widgets/button-colour.ts'
import { Icon } from '../../widgets/icon.tsx'
import { Markup } from '../../widgets/markup.tsx'

/** Lets the customer pick one of several answers, or none. */
export function MirellitePromptList({ title, icon, options, done }: ViewProps<PromptListView>) {
  const { classes } = useStyles()
  const titleId = useId()
  const [open, setOpen] = useState(false)
  useEffect(() => setOpen(true), [])

  const close = (optionSelected?: string) => {
    setOpen(false)
    done(optionSelected ? { optionSelected } : undefined)
  }
  return (
    <Dialog open={open} onClose={() => close()} aria-labelledby={titleId} classes={{ paper: classes.paper }}>
      <div className={classes.title}>
        <Icon icon={icon} materialProps={{ fontSize: 'large' }} />
        <Markup component="h2" variant="h3" id={titleId} html={title} />
      </div>
      <div className={classes.options}>
        {options.map(({ id, caption, level }) => (
          <Button key={id} variant="contained" color={buttonColour(level)} onClick={() => close(id)}>
            <Markup html={caption} />
          </Button>
        ))}
      </div>
    </Dialog>
  )
}

const useStyles = makeStyles({ name: 'PromptList' })(({ spacing }) => ({
  paper: { width: '100%', maxWidth: 440, margin: spacing(2), padding: spacing(3) },
  title: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1.5), textAlign: 'center' },
  options: { display: 'flex', flexDirection: 'column', gap: spacing(1.5), marginTop: spacing(3) },
}))
