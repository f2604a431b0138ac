import type { AppDownloadView } from '#contracts/stores'
import { MessageSeverity } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Notice } from './notice.tsx'
import { ResultLines } from './result-lines.tsx'
import { StepPage } from './step-page.tsx'

/** Which apps the phone gets. */
export function AppDownload({ strings, resultList = [], alerts = [], actions, done }: ViewProps<AppDownloadView>) {
  return (
    <StepPage title={strings.title} actions={actions} onAction={({ id }) => done({ action: id })}>
      <ResultLines results={resultList.map(line => ({ ...line, severity: MessageSeverity.Success }))} />
      {alerts.map((alert, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a notice is its place
        <Notice key={place} notice={alert} />
      ))}
    </StepPage>
  )
}
