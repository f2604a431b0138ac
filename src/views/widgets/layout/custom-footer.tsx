import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HomeFooter } from '#contracts/home'
import { CopyButton } from '../buttons/copy-button.tsx'
import { Markup } from '../text/markup.tsx'
import { useOwnWords } from '../text/own-words.ts'
import { pageMargin } from './page-width.ts'

interface CustomFooterProps extends HomeFooter {
  /** Below the links of the open menu, which leaves no room for links of its own. */
  isInMenu?: boolean | undefined
  event(name: 'footerSelection', data: { id: string }): void
}

/** The footer of home screens: links, facts about the app, and the installation's identifier to copy. */
export function CustomFooter(props: CustomFooterProps) {
  const { links = [], details = [], title, isInMenu, accessibilityOptions, frameworkId, event } = props
  const { classes, cx } = useStyles()
  return (
    <footer
      role="contentinfo"
      className={isInMenu ? classes.overflowMenuFooter : classes.body}
      tabIndex={accessibilityOptions?.tabIndex || -1}
      aria-label={accessibilityOptions?.ariaLabel}
    >
      {isInMenu && <Markup component="p" variant="body2" className={classes.footerTitle} html={title} />}
      {!isInMenu && links.length > 0 && (
        <>
          <ul className={classes.list}>
            {links.map(({ id, caption }) => (
              <li key={id} className={classes.listItem}>
                <ButtonBase className={classes.listItemText} onClick={() => event('footerSelection', { id })}>
                  <Markup variant="body2" html={caption} />
                </ButtonBase>
              </li>
            ))}
          </ul>
          <hr className={cx(classes.divider, classes.thin)} />
        </>
      )}
      <div className={classes.bottomItems}>
        {details.length > 0 && (
          <div className={cx(classes.secondaryList, isInMenu && classes.overflowMenuFooterDetails)} aria-hidden>
            {details.map(({ id, caption, value }) => (
              <span key={id} className={isInMenu ? classes.overflowMenuListItem : classes.secondaryListItem}>
                <Markup variant="body2" className={classes.secondaryListItemText} html={`${caption}: ${value}`} />
              </span>
            ))}
          </div>
        )}
        {frameworkId && <FrameworkId {...frameworkId} isInMenu={isInMenu} />}
      </div>
    </footer>
  )
}

type FrameworkIdProps = NonNullable<HomeFooter['frameworkId']> & Pick<CustomFooterProps, 'isInMenu'>

function FrameworkId({ caption, copyIcon, frameworkId = '', isInMenu }: FrameworkIdProps) {
  const words = useOwnWords()
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.frameworkIdContainer, isInMenu && classes.inLine)}>
      <CopyButton
        className={classes.frameworkIdButton}
        text={frameworkId}
        label={copyIcon?.accessibilityOptions?.alt ?? words.copy}
        icon={{ icon: 'contentCopy', ...copyIcon }}
      />
      <Markup variant="body2" className={classes.frameworkIdCaption} html={caption} />
    </div>
  )
}

const useStyles = makeStyles({ name: 'CustomFooter' })(({ palette, spacing }) => ({
  body: {
    paddingBottom: spacing(1),
    ...(palette.mode === 'dark'
      ? { background: palette.background.paper, color: palette.text.primary }
      : { background: palette.text.primary, color: palette.background.paper }),
    textAlign: 'center',
  },
  list: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'center',
    margin: '0 auto',
    padding: spacing(1, 2),
    listStyle: 'none',
  },
  listItem: { '& + &': { borderInlineStart: '1px solid currentColor' } },
  listItemText: { minHeight: 44, padding: spacing(0, 1.5) },
  divider: { width: '100%', margin: 0, border: 0, borderTop: '1px solid currentColor' },
  thin: { opacity: 0.3 },
  footerTitle: { fontWeight: 700, textTransform: 'uppercase' },
  secondaryList: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: spacing(0.5, 2),
    padding: spacing(2),
  },
  secondaryListItem: {},
  secondaryListItemText: {},
  overflowMenuListItem: {},
  bottomItems: {},
  overflowMenuFooter: {
    background: palette.background.paper,
    borderTop: `1px solid ${palette.divider}`,
    // In line with the links above it.
    padding: `${spacing(2)} ${pageMargin('wide')}`,
  },
  overflowMenuFooterDetails: {
    justifyContent: 'flex-start',
    padding: spacing(0.5, 0, 0),
    color: palette.text.secondary,
  },
  frameworkIdContainer: { display: 'flex', flexDirection: 'column', alignItems: 'center' },
  /** The icon, not its button, begins where the lines above it do. */
  inLine: { flexDirection: 'row', marginInlineStart: -10 },
  frameworkIdButton: { color: 'inherit' },
  frameworkIdCaption: { overflowWrap: 'anywhere' },
}))
