import { makeStyles } from 'tss-react/mui'
import type { PromptView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { Prompt } from '../../prompts/prompt.tsx'

/** A question that waits for a press, however long that takes. The answers are texts, side by side. */
export function OrvalitePrompt({ options, showCloseButton, ...props }: ViewProps<PromptView>) {
  const { classes } = useStyles()
  const answers = options.map(({ id, caption, level = 'secondary' }) => ({ id, caption, level, variant: false }))
  return (
    <Prompt
      {...props}
      timeout={undefined}
      // Where there is nothing to answer, it is the only way on.
      showCloseButton={options.length === 0 && showCloseButton}
      options={answers}
      classes={classes}
    />
  )
}

const useStyles = makeStyles()(({ spacing }) => ({
  titleContainer: { flexDirection: 'row', gap: spacing(1), textAlign: 'start' },
  icon: { flex: 'none', width: 35, height: 35, fontSize: 35, color: 'inherit' },
  description: { textAlign: 'start' },
  actions: { justifyContent: 'end', '& > *': { flex: 'none' } },
}))
