import { IconButton, useTheme } from '@mui/material'
import type { DiagnosticsSummaryView, SummaryCategory } from '#contracts/diagnostics'
import { isFailedTest, isSkippedTest, Severity } from '#shared'
import { InstructionsPanel } from '../../diagnostics/results/instructions-panel.tsx'
import { ResultChip } from '../../diagnostics/results/result-chip.tsx'
import { passedLine } from '../../diagnostics/results/result-groups.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { type LayoutButton, TessalineDiagnosticsCategoryLayout } from './layouts.tsx'
import { CustomAccordion, Row, RowList, RowText } from './rows.tsx'

type SummaryProps = ViewProps<DiagnosticsSummaryView>

/** What a run has found, a row for each category. Those with advice lead to it. */
export function TessalineDiagnosticsSummary(props: SummaryProps) {
  const { categories, strings, instructions = [], isTestDisplayed } = props
  const promoted = categories.find(({ isPromoted }) => isPromoted)?.suggestions?.[0]
  return (
    <TessalineDiagnosticsCategoryLayout
      {...(promoted
        ? { topBanner: { icon: promoted.icon, ...promoted.strings } }
        : { title: strings.title, subtitle: passedLine(categories, strings) })}
      buttons={waysOn(props)}
      postButtonsElement={instructions.length > 0 && <InstructionsPanel instructions={instructions} />}
    >
      <RowList>
        {categories
          .filter(({ isPromoted }) => !isPromoted)
          .map(category =>
            isTestDisplayed ? (
              <CategoryWithTests key={category.id} {...props} category={category} />
            ) : (
              <Category key={category.id} {...props} category={category} />
            ),
          )}
      </RowList>
    </TessalineDiagnosticsCategoryLayout>
  )
}

function waysOn({ strings, done, event, ...shown }: SummaryProps): LayoutButton[] {
  const { retest_all_button_caption: again, finish_button_caption, continue_button_caption } = strings
  const buttons: (LayoutButton | false | undefined | '')[] = [
    !shown.hideRetestButton &&
      again && {
        caption: again,
        oppositePosition: true,
        onClick: () => event('retest', { runNonExecutedTests: false }),
      },
    shown.showFinishButton && {
      caption: finish_button_caption,
      oppositePosition: true,
      onClick: () => done({ finish: true }),
    },
    (shown.showContinueButton || !isMobileDevice()) && {
      caption: continue_button_caption,
      primary: true,
      endIcon: 'arrow_forward',
      onClick: () => done({ continue: true }),
    },
  ]
  return buttons.filter(button => typeof button === 'object')
}

type CategoryProps = SummaryProps & { category: SummaryCategory }

function Category({ category, ...props }: CategoryProps) {
  const { id: categoryId, title, categoryIcon, drillDownAvailable } = category
  const open = () => props.event('categorySelected', { categoryId })
  return (
    <Row
      icon={categoryIcon}
      title={title}
      description={found({ ...props, category })}
      onPress={drillDownAvailable ? open : undefined}
    >
      <Standing {...props} category={category} />
    </Row>
  )
}

function CategoryWithTests({ category, ...props }: CategoryProps) {
  const { id: categoryId, title, categoryIcon, drillDownAvailable, didTheTestRun, tests = [] } = category
  const advice = found({ ...props, category })
  const standing = <Standing {...props} category={category} />
  return (
    <CustomAccordion
      startsOpen
      title={<RowText icon={categoryIcon} title={title} description={advice} />}
      end={
        drillDownAvailable ? (
          <IconButton
            aria-label={`${title}: ${advice}`}
            onClick={() => props.event('categorySelected', { categoryId })}
          >
            {standing}
          </IconButton>
        ) : (
          standing
        )
      }
    >
      {didTheTestRun && tests.length > 0 && (
        <RowList>
          {tests.map(test => (
            <Row key={test.id} isPart title={test.title} description={test.description}>
              <ResultChip test={test} strings={props.strings} indicationIcons={props.indicationIcons} />
            </Row>
          ))}
        </RowList>
      )}
    </CustomAccordion>
  )
}

/** The way to the advice or, where there is none, how the tests went. */
function Standing({ category, infoTestsIds, indicationIcons = {} }: CategoryProps) {
  const { error, success, text } = useTheme().palette
  const { drillDownAvailable, didTheTestRun, tests = [] } = category
  const hasFailed = tests.some(test => isFailedTest(test, { infoTestsIds, showSkippedTestResult: true }))
  const { drillDown, fail, success: passed, notPerformed } = indicationIcons
  const glyph = (icon: string) => ({ icon, iconType: 'material' }) as const
  const [icon, color] = drillDownAvailable
    ? [drillDown ?? glyph('arrow_forward_ios'), drillDown ? error.main : text.secondary]
    : hasFailed
      ? [fail ?? glyph('clear'), error.main]
      : !didTheTestRun || tests.some(isSkippedTest)
        ? [notPerformed ?? glyph('cancel'), text.secondary]
        : [passed ?? glyph('done'), success.main]
  return (
    <span style={{ display: 'inline-flex', flexShrink: 0, padding: 8, color }}>
      <Icon icon={icon} uriProps={{ width: 24 }} />
    </span>
  )
}

const countNames = {
  [Severity.Critical]: 'critical',
  [Severity.Major]: 'warning',
  [Severity.Minor]: 'info',
  [Severity.Blocker]: 'critical',
}

/** How much advice there is, the gravest first: "1 urgent, 2 important". */
function found({ category, infoTestsIds, strings }: CategoryProps) {
  const { didTheTestRun, numberOfSuggestions = {}, tests = [] } = category
  if (!didTheTestRun) return strings.category_not_performed
  const counts = Object.entries(numberOfSuggestions)
    .filter(([, count]) => count > 0)
    .toSorted(([one], [other]) => Number(one) - Number(other))
    .map(([severity, count]) => {
      const name = countNames[Number(severity) as Severity]
      return `${count} ${strings[`severity_count_${count === 1 ? 'singular' : 'plural'}_${name}`]}`
    })
  // Without advice, all is well only where nothing failed or was skipped.
  return (
    counts.join(', ') || (tests.some(test => isFailedTest(test, { infoTestsIds })) ? '' : strings.no_recommendations)
  )
}
