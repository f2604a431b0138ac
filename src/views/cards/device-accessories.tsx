import { CircularProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DeviceAccessoriesView } from '#contracts/cards'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** Says how it goes with something that belongs to the phone, such as a key for signing in. */
export function DeviceAccessories({ strings, ...states }: ViewProps<DeviceAccessoriesView>) {
  const { classes } = useStyles()
  const outcomes = [
    [states.deviceAccessoriesInProgress, strings.deviceAccessoriesInProgress, <CircularProgress key="" aria-hidden />],
    [states.errorDeviceAccessories, strings.errorDeviceAccessories, <Sign key="" icon="error" />],
    [states.deviceNotEligible, strings.deviceNotEligible, <Sign key="" icon="block" />],
    [states.resetFIDO2keySuccess, strings.resetFIDO2keySuccess, <Sign key="" icon="check_circle" />],
  ] as const
  return (
    <Page title={strings.title} isCentred classes={{ root: classes.container }}>
      <div role="status" className={classes.states}>
        {outcomes.map(
          ([isShown, text, sign]) =>
            isShown && (
              <div key={text}>
                {sign}
                <Markup component="p" variant="h4" html={text} />
              </div>
            ),
        )}
      </div>
    </Page>
  )
}

function Sign({ icon }: { icon: string }) {
  const { classes } = useStyles()
  return <Icon icon={{ icon, accessibilityOptions: { ariaHidden: true } }} classesIcon={classes.sign} />
}

const useStyles = makeStyles({ name: 'DeviceAccessories' })(({ palette, spacing }) => ({
  container: {},
  sign: { color: palette.primary.main, fontSize: 56 },
  states: { display: 'grid', gap: spacing(3), '& p': { marginTop: spacing(2) } },
}))
