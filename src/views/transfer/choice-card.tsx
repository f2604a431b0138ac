import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

interface ChoiceCardProps {
  title: string
  description?: string | undefined
  icon?: IconDescriptor | undefined
  /** Points the way on. */
  arrow?: IconDescriptor | undefined
  onPress(): void
}

/** One of a few ways on, as large as what depends on it. */
export function ChoiceCard({ title, description, icon, arrow, onPress }: ChoiceCardProps) {
  const { classes } = useStyles()
  return (
    <ButtonBase className={classes.card} focusRipple onClick={onPress}>
      {icon && (
        <span className={classes.badge}>
          <Icon icon={icon} classesIcon={classes.icon} />
        </span>
      )}
      <span className={classes.texts}>
        <Markup variant="h4" html={title} />
        <Markup variant="body2" className={classes.description} html={description} />
      </span>
      <Icon icon={arrow ?? { icon: 'arrow_forward_ios' }} classesIcon={classes.arrow} />
    </ButtonBase>
  )
}

const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  card: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    width: '100%',
    minHeight: 90,
    padding: spacing(2, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    textAlign: 'start',
    '&:hover': { boxShadow: `inset 0 0 0 2px ${palette.action.focus}` },
  },
  badge: {
    display: 'grid',
    placeItems: 'center',
    flexShrink: 0,
    width: 52,
    height: 52,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.primary.main,
  },
  icon: { maxWidth: 28, fontSize: 28 },
  texts: { flex: 1, display: 'grid', gap: spacing(0.5), minWidth: 0 },
  description: { color: palette.text.secondary },
  arrow: { maxWidth: 24, color: palette.text.secondary, 'span&': { fontSize: 18 } },
}))
