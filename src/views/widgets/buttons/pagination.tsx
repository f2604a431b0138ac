/*
 * Draws four page buttons around a caption and reports the page that a press asks for. It holds no
 * page number itself: the caller has to pass the new currentPage back before anything moves. One
 * helper draws all four buttons and decides which of them are hidden.
 */
import { CircularProgress, IconButton } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../icons/icon.tsx'
import { useOwnWords } from '../text/own-words.ts'

interface PaginationProps {
  /** From 1. */
  currentPage: number
  /**
   * May be 0 for an empty table; then no button leads anywhere.
   */
  pages: number
  icons: Record<'firstPage' | 'lastPage' | 'previousPage' | 'nextPage', IconDescriptor>
  /** Where the reader is, such as "2 of 5". */
  strings: { pagination: string }
  /** The next page is on its way. */
  preloader?: boolean
  classes?: Partial<Record<'preloader' | 'left' | 'pagination' | 'previous' | 'next' | 'hidden', string>>
  onPageChange(page: number): void
}

/** Leads through the pages of a table. What leads nowhere keeps its place, unseen. */
export function Pagination(props: PaginationProps) {
  const { currentPage, pages, icons, strings, preloader, classes: given, onPageChange } = props
  // The caller's class names are added to the ones of the same key here, not put in their place.
  const { classes, cx } = useStyles(undefined, { props: { classes: given } })
  const words = useOwnWords()
  const button = (icon: keyof typeof icons, page: number, className?: string) => {
    // On page 1 of 5, first (1) is the current page and previous (0) is out of range, so both
    // hide, while last (5) and next (2) stay.
    const leads = page !== currentPage && page >= 1 && page <= pages
    return (
      <IconButton
        color="primary"
        className={cx(className, !leads && classes.hidden)}
        aria-label={`${page} / ${pages}`}
        onClick={() => onPageChange(page)}
      >
        <Icon icon={icons[icon]} />
      </IconButton>
    )
  }
  return (
    <nav className={classes.root}>
      <span className={classes.preloader}>
        {preloader && <CircularProgress size={24} aria-label={words.loading} />}
      </span>
      <span className={classes.left}>
        {button('firstPage', 1)}
        <span className={classes.pagination}>{strings.pagination}</span>
        {button('lastPage', pages)}
      </span>
      {button('previousPage', currentPage - 1, classes.previous)}
      {button('nextPage', currentPage + 1, classes.next)}
    </nav>
  )
}

/**
 * A hidden button keeps its width, so the others don't shift under the pointer, yet it can't be
 * focused or pressed. The preloader's box is as large as its spinner for the same reason. The
 * empty rules give themes and callers a class to style.
 */
const useStyles = makeStyles({ name: 'Pagination' })(({ spacing }) => ({
  root: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: spacing(2.5) },
  preloader: { width: 24, height: 24 },
  left: { display: 'flex', alignItems: 'center', marginInlineEnd: spacing(1) },
  pagination: { minWidth: 95, textAlign: 'center' },
  previous: {},
  next: {},
  hidden: { visibility: 'hidden' },
}))
