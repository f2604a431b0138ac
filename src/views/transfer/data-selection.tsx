/*
 * Lists the kinds of data with their sizes and lets the sending phone choose among them. The
 * selection is local state, filled once from the defaults, while support, capacity and progress
 * are read from the props on each render. Changes go out as events as they happen, and the
 * continue button hands the selection to done. On the receiving phone the same list is drawn
 * without checkboxes, and a progress bar takes the place of the button on either phone.
 */
import { Button, Checkbox, FormControlLabel, LinearProgress } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DataSelectionView, SelectableDataType } from '#contracts/transfer'
import { TransferRole } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type Props = ViewProps<DataSelectionView>

/** What can be moved, by kind. Nothing can be chosen while that is still being counted. */
export function DataSelection(props: Props) {
  const { strings, dataTypes, exceededCapacity, progressBar, role, done, event } = props
  const { classes } = useStyles()
  // The initialiser runs on the first render only, so later changes to defaultSelected don't
  // overwrite what the customer has chosen. A kind without defaultSelected starts unselected.
  const [selection, setSelection] = useState(() =>
    dataTypes.map(({ type, defaultSelected = false }) => ({ type, isSelected: defaultSelected })),
  )
  // A missing role counts as the source, since only Target is ruled out.
  const isSource = role !== TransferRole.Target
  // The mere presence of a progress bar locks the checkboxes, even at 100 percent.
  const isCounting = progressBar !== undefined
  // Looks in the current props, because support can change while the selection stays as it was.
  const isSupported = (type: string) => dataTypes.some(each => each.type === type && each.isSupported)
  // A kind that is chosen from the start may turn out to have nothing in it.
  const chosen = selection.filter(({ type, isSelected }) => isSelected && isSupported(type))
  // The number to compare with chosen: with two supported kinds, two chosen tick the "select all"
  // box, one gives it the half state, and none leaves it empty.
  const supported = dataTypes.filter(each => each.isSupported)

  // Ticking selects just the supported kinds; clearing deselects them all. With contacts and
  // images supported and sms not, ticking gives true, true and false. One event reports the whole
  // change instead of one per kind.
  const selectAll = (isSelected: boolean) => {
    setSelection(selection.map(({ type }) => ({ type, isSelected: isSelected && isSupported(type) })))
    event('selectAll', { isSelected })
  }
  // Replaces the one matching entry and leaves the others and their order alone.
  const select = (type: string, isSelected: boolean) => {
    setSelection(selection.map(each => (each.type === type ? { type, isSelected } : each)))
    event('selectionChanged', { isSelected, type })
  }
  // A progress bar wins the actions area for either role. Without one, the source gets the
  // continue button, and the target gets nothing. The button stays off while the selection exceeds
  // the capacity or no supported kind is chosen; the alert above it explains the first case.
  return (
    <Page
      title={isSource ? strings.title : strings.titleAsTarget}
      classes={{ root: classes.container }}
      actions={
        progressBar ? (
          <Counting {...progressBar} />
        ) : (
          isSource && (
            <>
              {exceededCapacity && (
                <Markup component="p" role="alert" className={classes.error} html={strings.exceededCapacityCaption} />
              )}
              <Button
                variant="contained"
                disabled={exceededCapacity || chosen.length === 0}
                onClick={() => done({ selectedData: selection })}
              >
                <Markup html={strings.continueCaption} />
              </Button>
            </>
          )
        )
      }
    >
      <Sums {...props} isSource={isSource} />
      {isSource && (
        <FormControlLabel
          className={classes.all}
          label={<Markup variant="h5" html={strings.selectAllCaption} />}
          control={
            <Checkbox
              checked={chosen.length > 0 && chosen.length === supported.length}
              indeterminate={chosen.length > 0 && chosen.length < supported.length}
              disabled={isCounting}
              onChange={(_event, isChecked) => selectAll(isChecked)}
            />
          }
        />
      )}
      <ul className={classes.list}>
        {dataTypes.map(dataType => {
          // Matched by type, not by position. A kind that has no entry in the selection gets no
          // row, as there would be no value for its checkbox.
          const row = selection.find(({ type }) => type === dataType.type)
          return (
            row && (
              <DataTypeRow
                key={dataType.type}
                {...dataType}
                isSelected={row.isSelected}
                isOff={isCounting}
                onSelect={isSource ? isSelected => select(dataType.type, isSelected) : undefined}
              />
            )
          )
        })}
      </ul>
    </Page>
  )
}

function Sums({ aggregationData, exceededCapacity, isSource }: Props & { isSource: boolean }) {
  const { classes } = useStyles()
  // The receiving phone chooses nothing, so the total of the selection is dropped there. The other
  // sums stay in the order given.
  const rows = aggregationData.filter(({ type }) => isSource || type !== 'totalSelected')
  return (
    <dl className={classes.sums}>
      {rows.map(({ type, caption, value }) => (
        <div key={type} className={classes.sum}>
          <Markup component="dt" variant="h5" html={caption} />
          <Markup
            component="dd"
            className={exceededCapacity && type === 'totalSelected' ? classes.error : classes.value}
            html={value}
          />
        </div>
      ))}
    </dl>
  )
}

function Counting({ caption, percent }: NonNullable<Props['progressBar']>) {
  const { classes } = useStyles()
  // Ties the caption to the bar, so that a screen reader has a name for it. useId keeps the id
  // unique on the page.
  const id = useId()
  // A determinate bar takes values from 0 to 100, so anything outside is clamped: 120 becomes 100
  // and -5 becomes 0.
  return (
    <div className={classes.counting}>
      <Markup id={id} component="p" variant="body2" html={caption} />
      <LinearProgress
        variant="determinate"
        value={Math.min(Math.max(percent, 0), 100)}
        aria-labelledby={id}
        className={classes.bar}
      />
    </div>
  )
}

interface DataTypeRowProps extends SelectableDataType {
  isSelected: boolean
  /**
   * True while counting; it disables the checkbox whatever the kind supports.
   */
  isOff: boolean
  /** Absent where there is nothing to choose. */
  onSelect?: ((isSelected: boolean) => void) | undefined
}

function DataTypeRow({ caption, description, icon, isSupported, isSelected, isOff, onSelect }: DataTypeRowProps) {
  const { classes, cx } = useStyles()
  // As a label, the whole row toggles the checkbox inside it. Without a checkbox a plain div does.
  const Row = onSelect ? 'label' : 'div'
  // While counting, a selected kind keeps its tick even if it isn't supported yet. Once counting
  // is over, the tick needs support as well: a selected kind with isSupported false then shows an
  // empty, disabled box.
  return (
    <li className={classes.item}>
      <Row className={cx(classes.row, !isSupported && classes.unsupported)}>
        <span className={classes.badge}>
          <Icon icon={icon} classesIcon={classes.icon} />
        </span>
        <span className={classes.texts}>
          <Markup variant="h5" html={caption} />
          <Markup variant="body2" className={classes.description} html={description} />
        </span>
        {onSelect && (
          <Checkbox
            checked={isSelected && (isOff || isSupported)}
            disabled={isOff || !isSupported}
            onChange={(_event, isChecked) => onSelect(isChecked)}
          />
        )}
      </Row>
    </li>
  )
}

/**
 * Shared by the view and its parts. In an unsupported row all content turns to the secondary
 * colour, and the more specific checkbox rule then wins for the box. The divider sits between
 * items, so the first has none above it.
 */
const useStyles = makeStyles({ name: 'DataSelection' })(({ palette, shape, spacing }) => ({
  container: {},
  sums: { display: 'grid', gap: spacing(0.5), margin: spacing(2, 0) },
  sum: { display: 'flex', flexWrap: 'wrap', justifyContent: 'space-between', gap: spacing(0, 2) },
  value: { margin: 0 },
  error: { margin: 0, color: palette.error.main },
  all: { minHeight: 44 },
  list: {
    margin: spacing(1, 0, 0),
    padding: spacing(0, 1, 0, 2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    listStyle: 'none',
  },
  item: { '& + &': { borderTop: `1px solid ${palette.divider}` } },
  row: { display: 'flex', alignItems: 'center', gap: spacing(2), minHeight: 72, padding: spacing(1.5, 0) },
  unsupported: {
    '& *': { color: palette.text.secondary },
    '& .MuiCheckbox-root *': { color: palette.action.disabled },
  },
  badge: {
    display: 'grid',
    placeItems: 'center',
    flexShrink: 0,
    width: 44,
    height: 44,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.primary.main,
  },
  icon: { maxWidth: 24 },
  texts: { flex: 1, display: 'grid', minWidth: 0 },
  description: { color: palette.text.secondary },
  counting: { display: 'grid', gap: spacing(1), minHeight: 48, alignContent: 'center' },
  bar: { height: 8, borderRadius: 4 },
}))
