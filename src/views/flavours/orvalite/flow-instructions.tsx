/*
 * Reuses the general guide instructions, with the checkbox put first and styles of its own passed
 * in as `classes`.
 */
import { makeStyles } from 'tss-react/mui'
import type { FlowInstructionsView } from '#contracts/guides'
import type { ViewProps } from '../../display/view-props.ts'
import { FlowInstructions } from '../../guides/flow-instructions.tsx'

/** How a guide will go, with its picture down by the way on. */
export function OrvaliteFlowInstructions(props: ViewProps<FlowInstructionsView>) {
  const { classes } = useStyles()
  return <FlowInstructions {...props} isCheckboxFirst classes={classes} />
}

/**
 * The keys have to match the class names that `FlowInstructions` accepts. `contain` keeps the
 * whole picture visible in its proportions.
 */
const useStyles = makeStyles()(({ palette, spacing }) => ({
  paper: { justifyContent: 'space-between', paddingTop: spacing(3), background: palette.background.paper },
  checkbox: { alignSelf: 'start', minHeight: 56, marginInline: spacing(1.5) },
  img: { order: 0, width: '100%', objectFit: 'contain' },
}))
