import type { TypographyProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

interface IconTextProps {
  icon?: IconDescriptor | undefined
  description: string | undefined
  variant?: TypographyProps['variant']
}

/** The title of a box, after the picture of what it is about. */
export function IconText({ icon, description, variant = 'body1' }: IconTextProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.container}>
      <Icon icon={icon} classesIcon={classes.iconContainer} />
      <Markup component="h3" variant={variant} className={classes.title} html={description} />
    </div>
  )
}

const useStyles = makeStyles({ name: 'IconText' })(({ palette, spacing }) => ({
  container: { display: 'flex', alignItems: 'center', gap: spacing(1) },
  iconContainer: { flexShrink: 0, maxWidth: 24, maxHeight: 24, color: palette.primary.main },
  title: {},
}))
