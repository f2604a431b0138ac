/*
 * Shows two lines of text about the phone: its name, and under it the facts that the name leaves
 * out.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HomeDeviceInfo } from '#contracts/home'
import { pageMargin } from '../../widgets/layout/page-width.ts'
import { deviceName } from '../../widgets/text/device-name.ts'

/** Names the phone by its nickname, and says what it is where that doesn't. */
export function DeviceLine(device: HomeDeviceInfo) {
  const { model, nickname, capacity, capacityUnit = '' } = device
  const { classes, cx } = useStyles()
  // The model is listed only beside a nickname. Nickname 'Work', model 'X1' and 64 with 'GB' give
  // "X1, 64GB"; without the nickname it is "64GB". A missing or zero capacity is dropped, so no
  // stray comma is left.
  const facts = [nickname && model, capacity && `${capacity}${capacityUnit}`].filter(Boolean)
  return (
    <div className={cx(classes.primaryBackground, classes.deviceInfo)}>
      <Typography variant="body2">{deviceName(device)}</Typography>
      <Typography variant="body2" className={cx(classes.grey600, classes.desc)}>
        {facts.join(', ')}
      </Typography>
    </div>
  )
}

const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, alpha }) => ({
  deviceInfo: { padding: `17px ${pageMargin('wide', 24)}`, overflowWrap: 'anywhere' },
  primaryBackground: { background: alpha(palette.primary.main, 0.2) },
  desc: {},
  grey600: { color: palette.text.secondary },
}))
