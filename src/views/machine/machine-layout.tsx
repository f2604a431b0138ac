/*
 * Lays out a machine's screen as a drawer on the left and a wrapping grid of tiles on the right.
 * The drawer shows, from top to bottom, a title with an optional back button, a list of facts, an
 * optional status strip and a footer, all from the props. The children become the tiles. The one
 * thing sent out is the back event, and no state is kept here.
 */
import { Divider, IconButton } from '@mui/material'
import { Children } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { MachineLayoutView } from '#contracts/machine'
import { MachineStatus } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'

/** What a machine is and how it does, beside the tiles of what it works on. */
export function MachineLayout(props: ViewProps<MachineLayoutView>) {
  // Children.map wraps each child in a grid item of its own. It also counts null and false inside
  // a list of children, so such a child still gets an empty item, while children that are missing
  // altogether give none.
  const { drawerTitle, drawerBackButton, drawerContent, drawerStatus, drawerFooter, children, event } = props
  const { classes, cx } = useStyles()
  const { back } = useOwnWords()
  // Content and status may each be left out. The empty object lets their fields read as undefined,
  // so the list of facts is skipped instead of the render failing.
  const { title, properties } = drawerContent ?? {}
  // The strip shows if at least one of the three is there. The status is compared with undefined
  // because an enum member can be a falsy value, which a plain truth test would drop. The same
  // comparison guards the colour, so a label or caption without a status keeps the usual text
  // colour.
  const { label, caption, status } = drawerStatus ?? {}
  return (
    <div className={classes.container}>
      <aside className={classes.drawer}>
        <header className={classes.drawerHeader}>
          {drawerBackButton?.show && (
            <IconButton
              className={classes.backButton}
              aria-label={back}
              disabled={!drawerBackButton.enable}
              onClick={() => event('back', {})}
            >
              <MaterialIcon icon="arrow_back" />
            </IconButton>
          )}
          <Markup component="h1" variant="h3" className={classes.drawerTitle} html={drawerTitle} />
        </header>
        <Divider className={classes.drawerHeaderDivider} />
        <div className={classes.drawerContent}>
          <Markup component="h2" variant="subtitle1" className={classes.drawerContentTitle} html={title} />
          {properties && (
            <dl className={classes.properties}>
              {Object.entries(properties).map(([key, fact]) => (
                <div key={key}>
                  <dt>{fact.label}</dt>
                  <dd>
                    <bdi>{fact.value}</bdi>
                  </dd>
                </div>
              ))}
            </dl>
          )}
        </div>
        {(label || caption || status !== undefined) && (
          <>
            <Divider />
            <p className={cx(classes.drawerStatus, status !== undefined && classes[statusClasses[status]])}>
              <span className={classes.drawerStatusLabel}>{label}</span>
              <span>{caption}</span>
            </p>
          </>
        )}
        <Divider />
        <Markup component="footer" variant="caption" className={classes.drawerFooter} html={drawerFooter} />
      </aside>
      <div className={classes.gridContainer}>
        {Children.map(children, child => (
          <div className={classes.gridItem}>{child}</div>
        ))}
      </div>
    </div>
  )
}

/**
 * Goes from a status to the name of the class that colours the strip. The const assertion keeps
 * the names as literals, so they can index classes. A new status needs an entry here and a class
 * of that name below.
 */
const statusClasses = {
  [MachineStatus.Ready]: 'machineStatusReady',
  [MachineStatus.Pending]: 'machineStatusPending',
  [MachineStatus.Unavailable]: 'machineStatusUnavailable',
} as const

/**
 * The drawer can be dragged wider, which CSS allows only where overflow isn't visible. In a
 * container 1000 pixels wide it can grow to 600. In one of 400 the limit of 60% would be 240, but
 * the minimum of 256 wins. Its content takes the spare height, which keeps the status and footer
 * at the bottom. Drawer and grid scroll apart from each other.
 */
const useStyles = makeStyles({ name: 'MachineLayout' })(({ palette, shape, spacing }) => ({
  container: { position: 'absolute', inset: 0, display: 'flex', background: palette.background.default },
  drawer: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    width: 280,
    minWidth: 256,
    maxWidth: '60%',
    overflow: 'hidden auto',
    resize: 'horizontal',
    background: palette.background.paper,
  },
  drawerHeader: { display: 'flex', alignItems: 'center', gap: spacing(1), minHeight: 64, padding: spacing(1, 2) },
  drawerHeaderDivider: { borderBottomWidth: 2 },
  drawerTitle: { flex: 1 },
  drawerContent: { flex: 1, padding: spacing(2) },
  drawerContentTitle: { marginBottom: spacing(1), fontWeight: 600 },
  properties: {
    display: 'grid',
    gap: spacing(1),
    margin: 0,
    '& > div': { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(1) },
    '& dd': { margin: 0, overflowWrap: 'anywhere', color: palette.text.secondary, fontSize: '0.875rem' },
  },
  drawerStatus: { display: 'flex', gap: spacing(1), margin: 0, padding: spacing(1.5, 2), fontWeight: 600 },
  drawerStatusLabel: { flex: 1 },
  drawerFooter: { padding: spacing(1.5, 2), textAlign: 'center', color: palette.text.secondary },
  backButton: {},
  machineStatusReady: { color: palette.success.main },
  machineStatusPending: { color: palette.warning.main },
  machineStatusUnavailable: { color: palette.error.main },
  gridContainer: {
    display: 'flex',
    flex: 1,
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    gap: spacing(2),
    padding: spacing(2),
    overflow: 'hidden auto',
  },
  gridItem: {
    position: 'relative',
    maxWidth: 280,
    overflow: 'hidden',
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
}))
