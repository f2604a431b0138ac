import { Alert, AlertTitle } from '@mui/material'
import type { StepNotice } from '#contracts/stores'
import { MessageSeverity } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

interface NoticeProps {
  notice: StepNotice | undefined
  /** How grave it is where it doesn't say so itself. */
  severity?: `${MessageSeverity}`
}

export function Notice({ notice, severity = MessageSeverity.Info }: NoticeProps) {
  if (!notice) return null
  const { icon, title, description, variant = 'standard' } = notice
  const symbol = icon === false ? { icon: false } : icon && { icon: <Icon icon={icon} /> }
  return (
    <Alert severity={notice.severity ?? severity} variant={variant} {...symbol}>
      {description ? (
        <>
          <AlertTitle>
            <Markup html={title} />
          </AlertTitle>
          <Markup component="div" html={description} />
        </>
      ) : (
        <Markup html={title} />
      )}
    </Alert>
  )
}
