import { useTheme } from '@mui/material'
import type { CategoryState, DiagnosticsTestsExecutionView } from '#contracts/diagnostics'
import { InstructionsPanel } from '../../diagnostics/results/instructions-panel.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { CustomLoader } from '../../widgets/layout/custom-loader.tsx'
import { TessalineDiagnosticsCategoryLayout } from './layouts.tsx'
import { Row, RowList } from './rows.tsx'

type ExecutionProps = ViewProps<DiagnosticsTestsExecutionView>

/** Lists what is tested, each with how far it is. */
export function TessalineDiagnosticsTestsExecution(props: ExecutionProps) {
  const { categories = [], instruction, strings, interactiveTestsStarted } = props
  const title = (interactiveTestsStarted && strings.interactive_test_execution_title) || strings.test_execution_title
  return (
    <TessalineDiagnosticsCategoryLayout
      title={title}
      // How long it takes is up to the person who does them.
      subtitle={interactiveTestsStarted ? undefined : strings.test_execution_description}
      postButtonsElement={
        instruction && Object.values(instruction).some(Boolean) && <InstructionsPanel instructions={[instruction]} />
      }
    >
      <RowList>
        {categories.map(({ id, title, description, categoryIcon, executeState }) => (
          <Row key={id} icon={categoryIcon} title={title} description={description}>
            <Progress state={executeState} strings={strings} />
          </Row>
        ))}
      </RowList>
    </TessalineDiagnosticsCategoryLayout>
  )
}

function Progress({ state, strings }: { state: CategoryState | undefined; strings: ExecutionProps['strings'] }) {
  const { text, success, warning, error } = useTheme().palette
  if (state === 'executing') return <CustomLoader size={20} />
  const { test_success_caption: good, test_failed_caption: bad, test_running_waiting_caption: waiting } = strings
  const looks: Partial<Record<CategoryState, [icon: string, color: string, name: string | undefined]>> = {
    pending: ['hourglass_empty', text.secondary, waiting],
    doneGood: ['done', success.main, good],
    doneWarning: ['warning', warning.main, bad],
    doneBad: ['help', error.main, bad],
    doneError: ['close', error.main, bad],
  }
  const [icon, color, name] = looks[state ?? 'disabled'] ?? []
  return (
    icon && (
      <span role="img" aria-label={name} style={{ color }}>
        <MaterialIcon icon={icon} />
      </span>
    )
  )
}
