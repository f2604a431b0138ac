import { Button, ButtonBase } from '@mui/material'
import { filesize } from 'filesize'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { StorageItem, StorageOptimizationView } from '#contracts/health'
import { localNumbers } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { useRefreshOnReturn } from '../widgets/home/use-refresh-on-return.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { HeaderBlock } from '../widgets/layout/header-block.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { ClosableHeading } from './parts/closable-heading.tsx'

/** Shows what takes up the storage, and leads to where some of it can be cleared. */
export function StorageOptimization(props: ViewProps<StorageOptimizationView>) {
  const { itemList, designCapacity, tips = [], closeButtonIcon, strings, done, event } = props
  const { classes } = useStyles()
  useRefreshOnReturn(() => event('refresh'))
  const items = itemList.toSorted((one, other) => other.size - one.size)
  const list = (type: StorageItem['type'], title: string | undefined) => (
    <Section title={title}>
      {items
        .filter(item => item.type === type)
        .map(item => (
          <Line key={item.id} item={item} onPress={() => event('action', { itemId: item.id })} />
        ))}
    </Section>
  )
  return (
    <Page>
      <ClosableHeading closeIcon={closeButtonIcon} onClose={() => done()}>
        <HeaderBlock title={strings.storage_optimization_bar_chart_title} />
      </ClosableHeading>
      <div className={classes.bar}>
        {items.map(({ id, color, size }) => (
          <span key={id} style={{ width: `${(size / designCapacity) * 100}%`, background: color }} />
        ))}
      </div>
      {list('files', strings.storage_optimization_files_subtitle)}
      {list('apps', strings.storage_optimization_apps_subtitle)}
      {list('others', strings.storage_optimization_others_subtitle)}
      {tips.length > 0 && (
        <Section title={strings.storage_optimization_tips_subtitle}>
          {tips.map(({ body, linkCaption }) => (
            <div key={body} className={classes.tip}>
              <Markup html={body} />
              <Button>
                <Markup html={linkCaption} />
              </Button>
            </div>
          ))}
        </Section>
      )}
    </Page>
  )
}

function Section({ title, children }: { title: string | undefined; children: ReactNode[] }) {
  const { classes } = useStyles()
  return (
    <section className={classes.section}>
      <Markup component="h3" variant="h5" html={title} />
      {children.length > 0 && <div className={classes.list}>{children}</div>}
    </section>
  )
}

function Line({ item, onPress }: { item: StorageItem; onPress(): void }) {
  const { classes } = useStyles()
  const { caption, color, size, actionAvailable } = item
  const content = (
    <>
      <span className={classes.colour} style={{ background: color }} />
      <span className={classes.texts}>
        <Markup className={classes.caption} html={caption} />
        <span className={classes.size}>
          <bdi>{localNumbers(filesize(size, { round: size < 1024 ** 3 ? 0 : 1 }))}</bdi>
        </span>
      </span>
    </>
  )
  if (!actionAvailable) return <div className={classes.line}>{content}</div>
  return (
    <ButtonBase className={classes.line} onClick={onPress}>
      {content}
      <MaterialIcon icon="chevron_right" className={classes.arrow} />
    </ButtonBase>
  )
}

const useStyles = makeStyles({ name: 'StorageOptimization' })(({ palette, shape, spacing }) => ({
  bar: {
    display: 'flex',
    height: 20,
    overflow: 'hidden',
    borderRadius: 10,
    background: palette.action.disabledBackground,
    '& > *': { flexShrink: 0 },
  },
  section: { display: 'grid', gap: spacing(1), '&:not(:empty)': { marginTop: spacing(3) } },
  list: { overflow: 'hidden', borderRadius: shape.borderRadius, background: palette.background.paper },
  line: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    width: '100%',
    minHeight: 56,
    padding: spacing(1, 2),
    font: 'inherit',
    textAlign: 'start',
    '&:focus-visible': { outlineOffset: -3 },
    // Room for the arrow that others have.
    'div&': { paddingInlineEnd: `calc(${spacing(3.5)} + 22px)` },
  },
  colour: { flex: 'none', width: 22, height: 22, borderRadius: 6 },
  /** Large text has the size below the caption. */
  texts: { display: 'flex', flexWrap: 'wrap', flex: 1, gap: spacing(0, 1.5), minWidth: 0 },
  caption: { flex: '1 1 5em', minWidth: 0, overflowWrap: 'anywhere' },
  size: { marginInlineStart: 'auto', whiteSpace: 'nowrap' },
  arrow: { width: 22, color: palette.action.active },
  tip: { display: 'grid', justifyItems: 'start', padding: spacing(2) },
}))
