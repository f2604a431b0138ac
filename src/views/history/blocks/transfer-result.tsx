import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type {
  DataTransfer,
  ResultIndicationIcons,
  TimelineStrings,
  TimelineViewables,
  ViewableTransfer,
} from '#contracts/history'
import { TestOutcome, transferDataTypeMap } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { ResultLine, ResultLines } from '../parts/category-list.tsx'
import { DotsLoader } from '../parts/dots-loader.tsx'
import { TestResultChip } from '../parts/test-result-chip.tsx'

interface TransferResultProps {
  dataTransfers: DataTransfer[]
  title: string
  transferViewables: NonNullable<TimelineViewables['transfer']>
  icons: ResultIndicationIcons | undefined
  strings: TimelineStrings['test']
}

/** What was moved from one phone to another. */
export function TransferResult({ dataTransfers, title, transferViewables, icons, strings }: TransferResultProps) {
  const { classes } = useStyles()
  const moved = dataTransfers.flatMap(transfer => {
    const dataType = transferViewables.dataTypes.find(
      ({ type }) => transferDataTypeMap[type as keyof typeof transferDataTypeMap] === transfer.dataType,
    )
    return dataType?.name ? [{ transfer, dataType }] : []
  })
  if (moved.length === 0) return null
  return (
    <div className={classes.root}>
      <Typography component="h3" variant="h4">
        {title}
      </Typography>
      <ResultLines>
        {moved.map(({ transfer, dataType: { type, name, description, icon } }) => (
          <ResultLine key={type} result={<Mark {...{ transfer, name, icons, strings }} />}>
            <span className={classes.item}>
              <span className={classes.circle}>
                <Icon icon={icon} />
              </span>
              <span className={classes.text}>
                <Markup component="div" className={classes.name} html={name.caption} />
                <Markup html={description.caption} />
              </span>
            </span>
          </ResultLine>
        ))}
      </ResultLines>
    </div>
  )
}

const outcomes: Partial<Record<string, TestOutcome>> = {
  Complete: TestOutcome.Pass,
  Canceled: TestOutcome.Skipped,
  PartialTransferred: TestOutcome.Partial,
}

interface MarkProps extends Pick<TransferResultProps, 'icons' | 'strings'> {
  transfer: DataTransfer
  name: ViewableTransfer['dataTypes'][number]['name']
}

function Mark({ transfer: { state }, name: { statusIndication }, icons, strings }: MarkProps) {
  if (state === 'InProgress') return <DotsLoader />
  if (typeof statusIndication === 'object') return <Icon icon={statusIndication} />
  if (!state) return statusIndication ? <Icon icon={{ icon: statusIndication }} /> : null
  return (
    <TestResultChip state={state === 'Canceled' ? 'Failed' : state} icons={icons}>
      {strings.resultCaption[outcomes[state] ?? TestOutcome.Fail]}
    </TestResultChip>
  )
}

const useStyles = makeStyles({ name: 'TransferResult' })(({ palette, spacing, typography }) => ({
  root: { display: 'grid', gap: spacing(1) },
  item: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0.5, 2) },
  circle: {
    display: 'grid',
    placeContent: 'center',
    flex: 'none',
    width: 50,
    height: 50,
    borderRadius: '50%',
    background: palette.primary.main,
    color: palette.primary.contrastText,
  },
  /** Large text stands below the circle before a word of it breaks. */
  text: { flex: '1 1 5em' },
  name: { color: palette.primary.main, fontWeight: typography.fontWeightBold },
}))
