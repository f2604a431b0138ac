/*
 * Turns the state and result of one test into a small labelled chip. look picks an icon name and
 * the key of a caption from the state, and leaves finished tests to resultLook, which goes by the
 * result. ResultChip then looks both up in the icons and strings of the view and adds a colour.
 * Information is a special case on top: it changes the icon and colour of a finished test but not
 * its caption.
 */
import { CircularProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsTest, ResultCaptions, ResultIcon, ResultIcons } from '#contracts/diagnostics'
import { TestOutcome } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

export interface ResultChipProps {
  test: DiagnosticsTest
  strings: ResultCaptions
  indicationIcons?: ResultIcons | undefined
  /** Tests whose result is information, neither good nor bad. */
  infoTestsIds?: string[] | undefined
}

/** Says in a word, an icon and a colour how far a test is, or how it ended. */
export function ResultChip({ test, strings, indicationIcons = {}, infoTestsIds = [] }: ResultChipProps) {
  const { classes, cx } = useStyles()
  const { state, result } = test
  const isInfo = state === 'done' && infoTestsIds.includes(test.id)
  // Only the icon is replaced, so a test listed as information still says in words how it ended.
  const { icon, caption } = isInfo ? { ...look(test), icon: 'info' as const } : look(test)
  // The class name is put together from the result, so a result of 1 picks resultColor1. Renaming
  // those styles breaks the lookup without an error, because the cast hides it from the type
  // checker.
  const color = classes[`resultColor${state === 'notAvailable' ? 'NotAvailable' : result}` as keyof typeof classes]
  // Colours and the customChipResult class names are for outcomes only. A test that is waiting or
  // executing keeps the plain chip. One that is done with result 1 gets customChipResult-1.
  const isResult = !isInfo && (state === 'done' || state === 'notAvailable')
  return (
    <span
      className={cx(
        classes.chip,
        isInfo ? classes.infoColor : isResult && color,
        isResult && `customChipResult customChipResult${state === 'done' ? `-${result}` : 'NotAvailable'}`,
      )}
    >
      {state === 'executing' && <CircularProgress size={20} aria-hidden />}
      {icon && indicationIcons[icon]?.icon && (
        <Icon icon={indicationIcons[icon]} classesIcon={classes.icon} materialProps={{ fontSize: 'small' }} />
      )}
      <Markup html={state === 'notAvailable' ? 'N/A' : caption && strings[caption]} />
    </span>
  )
}

interface Look {
  icon?: ResultIcon
  /** Which of the view's captions tells it. */
  caption?: string | undefined
}

/**
 * The caption is a key into the strings, not the text itself. A missing state means not performed,
 * while a state without a case here, such as waiting, gets neither icon nor caption.
 */
function look(test: DiagnosticsTest): Look {
  switch (test.state) {
    case undefined:
      return { icon: 'notPerformed', caption: 'test_not_performed_caption' }
    case 'executing':
      return {
        caption: test.interactionType === 'interactive' ? 'test_running_waiting_caption' : 'test_running_caption',
      }
    case 'notAvailable':
      return { icon: 'na' }
    case 'done':
      return resultLook(test)
    default:
      return {}
  }
}

/**
 * A test can name its own caption for passing or failing. That too is used as a key, and an empty
 * one falls back to the general caption.
 */
function resultLook({ result, testSuccessCaption, testFailCaption }: DiagnosticsTest): Look {
  switch (result) {
    case TestOutcome.Pass:
      return { icon: 'success', caption: testSuccessCaption || 'test_success_caption' }
    case TestOutcome.Fail:
      return { icon: 'fail', caption: testFailCaption || 'test_failed_caption' }
    case TestOutcome.Aborted:
      return { icon: 'aborted', caption: 'test_aborted_caption' }
    case TestOutcome.Skipped:
      return { icon: 'skipped', caption: 'test_skipped_caption' }
    case TestOutcome.NotSupported:
      return { icon: 'notSupported', caption: 'test_not_supported_caption' }
    default:
      return {}
  }
}

const useStyles = makeStyles({ name: 'CustomStatusChip' })(({ palette, spacing }) => {
  // The border names no colour and so takes that of the text. The background is a tenth of the
  // same colour and otherwise transparent.
  const tinted = (color: string) => ({
    border: '1px solid',
    background: `color-mix(in srgb, ${color} 10%, transparent)`,
    color,
  })
  return {
    chip: {
      display: 'inline-flex',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing(0.75),
      minWidth: 100,
      minHeight: 32,
      padding: spacing(0.25, 1.5),
      borderRadius: 16,
      color: palette.primary.main,
      fontSize: '0.875rem',
      fontWeight: 600,
      '&:empty': { visibility: 'hidden' },
    },
    icon: { maxWidth: 20, maxHeight: 20 },
    infoColor: tinted(palette.info.main),
    resultColor0: tinted(palette.success.main),
    resultColor1: tinted(palette.error.main),
    resultColor2: tinted(palette.text.primary),
    resultColor3: tinted(palette.info.main),
    resultColor4: {},
    resultColor5: {},
    resultColor6: {},
    resultColor7: tinted(palette.warning.main),
    resultColor8: {},
    resultColorNotAvailable: { border: '1px dashed', background: 'transparent', color: palette.text.primary },
  }
})
