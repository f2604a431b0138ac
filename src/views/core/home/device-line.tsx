/*
 * Draws a strip with the phone's name and, under it, the facts that the name leaves open.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HomeDeviceInfo } from '#contracts'
import { deviceName } from '../../widgets/device-name.ts'

/** Names the phone by its nickname, and says what it is where that doesn't. */
export function DeviceLine(device: HomeDeviceInfo) {
  const { model, nickname, capacity, capacityUnit = '' } = device
  const { classes } = useStyles()
  // Nickname `Mia`, model `A`, capacity 128 and unit `GB` give `A, 128GB`; without the nickname
  // only `128GB` is left. Missing facts are filtered out before joining, so no stray comma
  // appears.
  const facts = [nickname && model, capacity && `${capacity}${capacityUnit}`].filter(Boolean)
  return (
    <div className={classes.deviceInfo}>
      <Typography variant="body2">{deviceName(device)}</Typography>
      <Typography variant="body2" className={classes.desc}>
        {facts.join(', ')}
      </Typography>
    </div>
  )
}

/**
 * The side padding keeps the text in a centred column of at most 992px: 1200px of width gives
 * 104px per side.
 */
const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, alpha }) => ({
  deviceInfo: {
    padding: '17px max(24px, 50% - 496px)',
    background: alpha(palette.primary.main, 0.2),
    overflowWrap: 'anywhere',
  },
  desc: { color: palette.text.secondary },
}))
