import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

interface SearchResultsProps {
  results: { id: string; title: string; icon?: IconDescriptor | undefined }[]
  onChoose(id: string): void
}

/** What was found, a line each. */
export function SearchResults({ results, onChoose }: SearchResultsProps) {
  const { classes } = useStyles()
  return (
    <ul className={classes.results} aria-live="polite">
      {results.map(({ id, title, icon }) => (
        <li key={id}>
          <ButtonBase className={classes.result} onClick={() => onChoose(id)}>
            <span className={classes.title}>{title}</span>
            <Icon icon={icon ?? { icon: 'chevron_right' }} />
          </ButtonBase>
        </li>
      ))}
    </ul>
  )
}

interface NothingFoundProps {
  icon?: IconDescriptor | undefined
  /** May hold markup. */
  text: string | undefined
}

export function NothingFound({ icon, text }: NothingFoundProps) {
  const { classes } = useStyles()
  if (!text) return null
  return (
    <div role="status" className={classes.nothing}>
      <Icon icon={icon ?? { icon: 'search_off' }} classesIcon={classes.icon} />
      <Markup component="p" html={text} />
    </div>
  )
}

const useStyles = makeStyles({ name: 'SearchResults' })(({ palette, shape, spacing }) => ({
  results: {
    display: 'grid',
    gap: 1,
    margin: 0,
    padding: 0,
    overflow: 'hidden',
    borderRadius: shape.borderRadius,
    listStyle: 'none',
  },
  result: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: spacing(1.5),
    width: '100%',
    minHeight: 56,
    padding: spacing(1.5, 2),
    background: palette.background.paper,
    font: 'inherit',
    textAlign: 'start',
    '&:focus-visible': { outlineOffset: -3 },
    '& > :last-child': { color: palette.action.active },
  },
  title: { minWidth: 0, overflowWrap: 'anywhere' },
  nothing: { display: 'grid', justifyItems: 'center', gap: spacing(1.5), marginTop: spacing(5), textAlign: 'center' },
  icon: { fontSize: 48, color: palette.action.active },
}))
