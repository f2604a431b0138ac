/*
 * Shows that tests are running, in one of two forms. With `backgroundLayout` it is a single icon
 * with a title and a description; otherwise it is a title above a row of pictures that fade in one
 * after another. It sends no events and offers nothing to press.
 */
import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsTestsExecutionView } from '#contracts/diagnostics'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/** Says that tests are running. What they look at appears picture by picture. */
export function OrvaliteDiagnosticsTestsExecution(props: ViewProps<DiagnosticsTestsExecutionView>) {
  // The defaults give `Icon` a string and a type even when the view names neither.
  const { backgroundLayout, progressIndicationIcon = '', progressIndicationIconType = 'material', strings } = props
  const { progressIndicationIcons = [] } = props
  const { classes } = useStyles()
  if (backgroundLayout) {
    return (
      <Page isCentred>
        <Icon
          icon={{ icon: progressIndicationIcon, iconType: progressIndicationIconType }}
          classesIcon={classes.backgroundIcon}
        />
        <Markup component="h2" variant="h2" aria-live="polite" html={strings.test_background_execution_title} />
        <Markup component="p" html={strings.test_background_execution_description} />
      </Page>
    )
  }
  // The pictures start fading together, but their durations grow with their place: the first takes
  // 0s and is there at once, the third takes 2s. They are decoration, hence hidden from screen
  // readers.
  return (
    <Page isCentred>
      <Markup
        component="h2"
        variant="h2"
        aria-live="polite"
        className={classes.title}
        html={strings.test_execution_title}
      />
      <div className={classes.icons} aria-hidden>
        {progressIndicationIcons.map((icon, place) => (
          <span key={icon.icon} className={classes.icon} style={{ animationDuration: `${place}s` }}>
            <Icon icon={icon} materialProps={{ fontSize: 'inherit' }} />
          </span>
        ))}
      </div>
    </Page>
  )
}

/**
 * Opacity holds at 0.2 for the first fifth, so a picture that takes 5s stays faint for one second.
 */
const fadeIn = keyframes({
  '0%, 20%': { opacity: 0.2 },
  '40%': { opacity: 0.3 },
  '60%': { opacity: 0.5 },
  '80%': { opacity: 0.9 },
  '100%': { opacity: 1 },
})

/**
 * The `animation` in `icon` names no duration; the inline style on the element supplies it.
 */
const useStyles = makeStyles({ name: 'DiagnosticsTestsExecution' })(({ palette, spacing }) => ({
  backgroundIcon: { width: 75, height: 75, fontSize: 60, color: palette.primary.main },
  title: { maxWidth: 260 },
  icons: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: spacing(1), color: palette.primary.main },
  icon: { display: 'grid', fontSize: 60, animation: `${fadeIn} ease-out`, '& img': { maxWidth: 60 } },
}))
