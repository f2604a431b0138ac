/*
 * Fits a shared category selection to this view by handing it two render functions, one for a
 * test's badge and one for the start button. The shared part passes in the selection, its length
 * in seconds and the function that starts the tests.
 */
import { Avatar, Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsCategorySelectionView } from '#contracts/diagnostics'
import type { ViewProps } from '../display/view-props.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { isAppleDevice } from '../widgets/phone/user-agent.ts'
import { clockTime } from '../widgets/text/clock-time.ts'
import { CategorySelection } from './selection/category-selection.tsx'

/** The customer chooses what to test. The button that starts it says how long that takes. */
export function DiagnosticsCategorySelection(props: ViewProps<DiagnosticsCategorySelectionView>) {
  // The spread of `props` must come first, so that the empty `event` replaces the view's own. A
  // test's badge is its type's first letter: 'manual' gives M, and a test without a type counts as
  // 'auto' and gives A.
  const { classes } = useStyles()
  return (
    <CategorySelection
      {...props}
      event={() => {}}
      badge={({ interactionType = 'auto' }) => (
        <Avatar className={classes.badge} aria-hidden>
          {interactionType.charAt(0).toUpperCase()}
        </Avatar>
      )}
      actions={({ selected, seconds }, start) => (
        <Button
          variant="contained"
          disableRipple={isAppleDevice()}
          disabled={selected.length === 0}
          endIcon={<MaterialIcon icon="ChevronRight" />}
          onClick={start}
        >
          {`${props.strings.start_test} (est. ${clockTime(seconds)}min)`}
        </Button>
      )}
    />
  )
}

const useStyles = makeStyles({ name: 'DiagnosticsCategorySelection' })(({ palette }) => ({
  badge: { width: 20, height: 20, background: palette.grey[600], color: palette.common.white, fontSize: 12 },
}))
