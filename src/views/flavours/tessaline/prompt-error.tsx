import { makeStyles } from 'tss-react/mui'
import type { PromptErrorView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptError } from '../../prompts/prompt-error.tsx'

/** The sheet for errors in this look's colours. */
export function TessalinePromptError(props: ViewProps<PromptErrorView>) {
  const { classes } = useStyles()
  return <PromptError {...props} classes={classes} />
}

const useStyles = makeStyles({ name: 'PromptError' })(({ palette }) => ({
  icon: { color: palette.primary.main },
}))
