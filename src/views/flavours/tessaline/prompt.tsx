import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PromptView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { useClosing } from '../../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

const colors: Partial<Record<string, ButtonProps['color']>> = { alternative: 'inherit', primary: 'primary' }

/** A plain question over the page, whose answers are texts in a row. */
export function TessalinePrompt({ title, description, icon, options, showCloseButton, done }: ViewProps<PromptView>) {
  const { classes, cx } = useStyles()
  const { open, closeThen } = useClosing()
  return (
    <ViewDialog
      open={open}
      disablePortal
      title={title}
      description={description}
      icon={<Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'large' }} />}
      // Where there is nothing to answer, it is the only way on.
      onCloseButton={
        showCloseButton && options.length === 0 ? () => closeThen(() => done({ optionSelected: '' })) : undefined
      }
      classes={{
        paper: classes.paper,
        heading: classes.dialogTitle,
        title: classes.dialogTitleText,
        description: classes.dialogDescriptionText,
      }}
      actions={
        <div className={classes.actions}>
          {options.map(({ id, caption, level }) => (
            <Button
              key={id}
              color={colors[level ?? ''] ?? 'secondary'}
              className={cx(level === 'primary' && classes.primary, level === 'secondary' && classes.secondary)}
              onClick={() => closeThen(() => done({ optionSelected: id }))}
            >
              <Markup html={caption} />
            </Button>
          ))}
        </div>
      }
    />
  )
}

const useStyles = makeStyles({ name: 'Prompt' })(({ palette, spacing }) => ({
  paper: { textAlign: 'start' },
  dialogTitle: { flexDirection: 'row' },
  dialogTitleText: { flex: 1 },
  dialogDescriptionText: {},
  icon: { flexShrink: 0, maxWidth: 35, color: palette.text.primary },
  actions: { display: 'flex', flexWrap: 'wrap', justifyContent: 'flex-end', gap: spacing(0.5, 1) },
  primary: {},
  secondary: {},
}))
