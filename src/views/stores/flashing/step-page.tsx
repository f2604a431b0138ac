import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { StepAction } from '#contracts/stores'
import { Page } from '../../widgets/layout/page.tsx'
import { type PageWidth, pageWidths } from '../../widgets/layout/page-width.ts'
import { StepActionButtons } from './step-action-buttons.tsx'

interface StepPageProps<Action extends StepAction> {
  title: string
  children: ReactNode
  width?: PageWidth
  actions: readonly Action[] | undefined
  onAction(action: Action): void
  isOff?(action: Action): boolean
}

/** One step of work on a phone, with the ways on at its end. */
export function StepPage<Action extends StepAction>(props: StepPageProps<Action>) {
  const { title, children, width = 'text', actions, onAction, isOff } = props
  const { classes, cx } = useStyles()
  return (
    <Page
      title={title}
      width={width}
      classes={{ content: classes.content, actions: cx(classes.actions, width === 'wide' && classes.wide) }}
      actions={actions && <StepActionButtons actions={actions} onPress={onAction} {...(isOff && { isOff })} />}
    >
      {children}
    </Page>
  )
}

const useStyles = makeStyles()(({ spacing }) => ({
  content: { gap: spacing(2) },
  actions: { maxWidth: pageWidths.text + 40 },
  wide: { maxWidth: pageWidths.wide + 40 },
}))
