import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

interface CategoryHeadingProps {
  title: string
  icon?: IconDescriptor | undefined
  /** How many tests of the category there are, or are chosen. */
  count?: string | undefined
}

/** Names a group of tests by its picture and its title. */
export function CategoryHeading({ title, icon, count }: CategoryHeadingProps) {
  const { classes } = useStyles()
  return (
    <span className={classes.heading}>
      {icon?.icon && (
        <span className={classes.badge} aria-hidden>
          <Icon icon={icon} classesIcon={classes.icon} />
        </span>
      )}
      <span className={classes.texts}>
        <Typography component="span" variant="h4" className={classes.title}>
          <Markup html={title} />
        </Typography>
        {count && (
          <Typography component="span" variant="body2" className={classes.count}>
            {count}
          </Typography>
        )}
      </span>
    </span>
  )
}

/** "2 of 5 selected", from "xx of xx selected". */
export function countText(count: number, total: number, caption = 'xx of xx selected'): string {
  const numbers = [count, total]
  return caption.replace(/xx/g, found => String(numbers.shift() ?? found))
}

const useStyles = makeStyles({ name: 'CategoryLayout' })(({ palette, spacing }) => ({
  heading: { display: 'flex', flex: 1, flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 1.5), minWidth: 0 },
  badge: {
    display: 'grid',
    flexShrink: 0,
    placeItems: 'center',
    width: 40,
    height: 40,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.primary.main,
  },
  icon: { maxWidth: 24, maxHeight: 24 },
  // Large text goes below the picture, where there is room for a long word.
  texts: { display: 'grid', flex: '1 1 6rem', minWidth: 0, overflowWrap: 'anywhere' },
  title: {},
  count: { color: palette.text.secondary },
}))
