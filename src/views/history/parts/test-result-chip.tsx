/*
 * Turns a state into a small labelled pill with a colour and an icon. One table maps the state to
 * both a look, which names a style class, and a key into the icons that the caller supplies. The
 * caller can replace the icon alone, or ask for an info chip whose look ignores the state.
 */
import { alpha } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { ResultIndicationIcons } from '#contracts/history'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/**
 * Each of these needs a style of the same name in useStyles, as the chip reads classes by it.
 */
type Look = 'fail' | 'aborted' | 'error' | 'skipped' | 'notSupported' | 'success'

const failed = ['fail', 'testFailed'] as const
const aborted = ['aborted', 'testAborted'] as const
const skipped = ['skipped', 'testSkipped'] as const

/** Sessions, tests and transfers share these words. */
const looks: Partial<Record<string, readonly [Look, keyof ResultIndicationIcons]>> = {
  Fail: failed,
  Failed: failed,
  NotFound: failed,
  Incomplete: aborted,
  Cancel: aborted,
  Aborted: aborted,
  Error: ['error', 'testNA'],
  Skipped: skipped,
  Timeout: skipped,
  NotSupported: ['notSupported', 'testNotSupported'],
  InProgress: ['success', 'testInProgress'],
}

interface TestResultChipProps {
  state?: string | null | undefined
  icons?: ResultIndicationIcons | undefined
  /** In place of the state's own. */
  icon?: IconDescriptor | undefined
  /** It tells something and is neither good nor bad. */
  showInfoChip?: boolean | undefined
  /** May hold markup. */
  children?: string | undefined
}

/** What came of something, in a word. */
export function TestResultChip({ state, icons, icon, showInfoChip, children }: TestResultChipProps) {
  const { classes, cx } = useStyles()
  // Success isn't in the table and gets its look from this fallback. So does a missing state or
  // one without an entry, so a new state that means failure has to be added above.
  const [look, iconName] = looks[state ?? ''] ?? ['success', 'testPassed']
  const shown = icon ?? icons?.[showInfoChip ? 'testInfo' : iconName]
  // The state itself becomes a class name too, but not on an info chip.
  const className = showInfoChip ? classes.info : cx(classes[look], 'testResultChip', state)
  return (
    <span className={cx(classes.root, className)}>
      <Icon icon={shown} classesIcon={classes.icon} materialProps={{ fontSize: 'inherit' }} />
      <Markup html={children} />
    </span>
  )
}

const useStyles = makeStyles({ name: 'TestResultChip' })(({ palette, spacing }) => {
  // These colours need root before them in cx, as its border shorthand would otherwise reset
  // borderColor. In error, the dashed border comes after the spread and resets it to the current
  // colour, which is the same one.
  const inColour = (colour: string) => ({ color: colour, borderColor: colour, background: alpha(colour, 0.1) })
  return {
    root: {
      display: 'inline-flex',
      alignItems: 'center',
      gap: spacing(0.5),
      padding: spacing(0.25, 1.25),
      border: '1px solid',
      borderRadius: 20,
      fontSize: '0.875rem',
      fontWeight: 600,
    },
    icon: { flex: 'none', width: '1.1em', height: '1.1em', fontSize: '1.1em' },
    fail: inColour(palette.error.main),
    aborted: inColour(palette.text.secondary),
    error: { ...inColour(palette.text.secondary), background: 'none', border: '2px dashed' },
    skipped: inColour(palette.info.main),
    notSupported: inColour(palette.warning.main),
    success: inColour(palette.success.main),
    info: inColour(palette.info.main),
  }
})
