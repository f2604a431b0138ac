/*
 * Draws one device as a set of wrapping cards: first its picture and facts, then one card for each
 * entry in cards. Data goes down from DeviceDashboard to Item, which picks the markup by the
 * item's type, and on to Field, which picks a control by the field's type, or to Usage for the pie
 * chart. A change goes back up through the onChange callback and leaves as a sectionFieldChange
 * event. No state is kept here, so a control goes on showing the value from the props until new
 * props bring another.
 */
import { Checkbox, MenuItem, Select, Switch } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DashboardField, DashboardItem, DeviceDashboardView } from '#contracts/machine'
import type { ViewProps } from '../display/view-props.ts'
import { PieChart } from '../widgets/charts/round-chart.tsx'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'

/**
 * The id is that of the field. A switch or checkbox passes a boolean, a selection the value of the
 * chosen option.
 */
type Change = (id: string, value: string | boolean) => void

/** What is known of one device, and what can be set on it. */
export function DeviceDashboard({ deviceInfo, cards, event }: ViewProps<DeviceDashboardView>) {
  const { classes, cx } = useStyles()
  // The controls on all cards share this one sender, and the event names no card or item. Field
  // ids therefore have to differ across the whole dashboard, not just within one list. Turning off
  // a switch with the id wifi sends { id: 'wifi', value: false }.
  const change: Change = (id, value) => event('sectionFieldChange', { id, value })
  return (
    <div className={classes.container}>
      <section className={cx(classes.card, classes.deviceInfoContainer)}>
        <div className={cx(classes.deviceImageContainer, classes.deviceImage)}>
          <img src={deviceInfo.imageUrl} alt="" />
        </div>
        <dl className={classes.list}>
          {deviceInfo.info.map(({ key, value }) => (
            <div key={key} className={classes.field}>
              <dt className={classes.name}>{key}</dt>
              <dd className={classes.value}>
                <bdi>{value}</bdi>
              </dd>
            </div>
          ))}
        </dl>
      </section>
      {cards.map(({ icon, title, items }) => (
        <section key={title} className={classes.card}>
          <h2 className={classes.heading}>
            <MaterialIcon icon={icon} className={classes.icon} />
            {title}
          </h2>
          <div className={cx(classes.sectionsContainer, classes.cardContent)}>
            {items.map((item, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: an item is its place
              <Item key={place} item={item} onChange={change} />
            ))}
          </div>
        </section>
      ))}
    </div>
  )
}

/**
 * The type tells the kinds of item apart, and each case narrows the union so that the fields of
 * that kind can be read.
 */
function Item({ item, onChange }: { item: DashboardItem; onChange: Change }) {
  const { classes } = useStyles()
  switch (item.type) {
    // A row is the icon, the name and whatever Field returns for the field's type. The id is the
    // React key as well, so two fields of one list can't share it.
    case 'sectionInfoList':
      return (
        <ul className={classes.list}>
          {item.items.map(field => (
            <li key={field.id} className={classes.field}>
              <MaterialIcon icon={field.icon} className={classes.icon} />
              <span className={classes.name}>{field.key}</span>
              <Field field={field} onChange={onChange} />
            </li>
          ))}
        </ul>
      )
    case 'sectionStatus':
      return (
        <div className={classes.sectionStatusContainer}>
          <MaterialIcon icon={item.icon} className={classes.sectionStatusIcon} />
          <h3>{item.key}</h3>
          <p className={classes.status}>{item.value}</p>
        </div>
      )
    // By now the item is narrowed to the chart's shape, which is what Usage takes, so it can be
    // spread as props.
    case 'usagePieChart':
      return <Usage {...item} />
    // An item of another type draws nothing, and the rest of its card still shows.
    default:
      return null
  }
}

/**
 * Turns one field into plain text or a control. The controls are controlled ones: they take their
 * value from the field and report a change through onChange without keeping it.
 */
function Field({ field, onChange }: { field: DashboardField; onChange: Change }) {
  const { classes } = useStyles()
  const { id, key } = field
  // The visible name is a plain span in Item that isn't tied to the control, so the control
  // carries the same words as its accessible name.
  const label = { 'aria-label': key }
  switch (field.type) {
    case 'text':
      return <span className={classes.value}>{field.value}</span>
    case 'checkbox':
    // Both components take the same props, so one element serves for the two. MUI hands the new
    // state to onChange as the second argument, which is why the event itself is ignored.
    case 'switch': {
      const Box = field.type === 'switch' ? Switch : Checkbox
      return (
        <Box
          color="primary"
          className={field.type === 'checkbox' ? classes.box : undefined}
          checked={field.value}
          onChange={(_, isOn) => onChange(id, isOn)}
          slotProps={{ input: label }}
        />
      )
    }
    // The label goes on the element that shows the choice, since that is what takes the focus in a
    // MUI select. With displayEmpty an empty value still shows its option's label instead of a
    // blank.
    case 'selection':
      return (
        <Select
          name={id}
          variant="standard"
          disableUnderline
          displayEmpty
          className={classes.select}
          value={field.value}
          onChange={({ target }) => onChange(id, target.value)}
          SelectDisplayProps={label}
        >
          {field.options.map(option => (
            <MenuItem key={option.value} value={option.value}>
              {option.label}
            </MenuItem>
          ))}
        </Select>
      )
    default:
      return null
  }
}

/**
 * Shows used against total, as a small pie and in words. Both numbers have to be in the same unit,
 * and used should be no more than total, since the first slice is their difference.
 */
function Usage({ total, totalLabel, used, usedLabel }: Extract<DashboardItem, { type: 'usagePieChart' }>) {
  const { classes, theme } = useStyles()
  const { grey, mode, primary } = theme.palette
  // Colours go with the slices by position: the primary colour for the part not used, grey for the
  // used part. Dark mode takes a darker grey.
  const backgroundColor = [primary.main, grey[mode === 'dark' ? 700 : 300]]
  // The pie needs parts that add up to the whole, so total itself isn't a slice. A total of 128
  // with 55 used gives the slices 73 and 55. Labels, data and colours must stay in the same order.
  const chart = { labels: [totalLabel, usedLabel], datasets: [{ data: [total - used, used], backgroundColor }] }
  return (
    <div className={classes.sectionUsagePieChartContainer}>
      <div className={classes.sectionUsagePieChart}>
        <PieChart chart={{ data: chart }} />
      </div>
      <p className={classes.sectionUsagePieChartContainerUsed}>
        <strong>{used}</strong> {usedLabel}
      </p>
      <span className={classes.usagePieChartSlash}>/</span>
      <p className={classes.sectionUsagePieChartContainerTotal}>
        <strong>{total}</strong> {totalLabel}
      </p>
    </div>
  )
}

/**
 * The container fills its nearest positioned ancestor and scrolls by itself. The picture is pushed
 * down by a quarter of its own height and cut by the round frame: one of 120 by 240 becomes 192 by
 * 384, moves down 96, and shows its top 96 pixels in the lower half. Rules left empty set no
 * style, but the markup looks their names up in classes.
 */
const useStyles = makeStyles({ name: 'DeviceDashboard' })(({ palette, shadows, shape, spacing }) => {
  // Shared by the used and the total amount. Without as const, flexDirection would widen to
  // string, which the style types don't accept.
  const amount = { display: 'flex', flexDirection: 'column', margin: 0, '& strong': { fontSize: '1.5rem' } } as const
  return {
    container: {
      position: 'absolute',
      inset: 0,
      display: 'flex',
      flexWrap: 'wrap',
      alignContent: 'flex-start',
      alignItems: 'flex-start',
      justifyContent: 'center',
      gap: 16,
      padding: 16,
      overflow: 'hidden auto',
      background: palette.background.default,
    },
    card: {
      minWidth: 'min(328px, 100%)',
      padding: spacing(2),
      borderRadius: shape.borderRadius,
      background: palette.background.paper,
    },
    cardContent: { paddingInline: 0 },
    deviceInfoContainer: {},
    deviceImageContainer: {
      width: 192,
      height: 192,
      margin: spacing(0, 'auto', 2),
      overflow: 'hidden',
      borderRadius: '50%',
      '& img': { width: '100%', transform: 'translateY(25%)' },
    },
    deviceImage: { boxShadow: shadows[3], background: palette.grey[palette.mode === 'dark' ? 700 : 100] },
    heading: { display: 'flex', alignItems: 'center', gap: spacing(1), margin: spacing(0, 0, 1), fontSize: '1.125rem' },
    icon: { color: palette.action.active },
    sectionsContainer: {},
    list: { margin: 0, padding: 0, listStyle: 'none' },
    field: {
      display: 'flex',
      alignItems: 'center',
      gap: spacing(1),
      minHeight: 44,
      borderBottom: `1px solid ${palette.divider}`,
    },
    name: { flex: 1 },
    value: { margin: 0, color: palette.text.secondary },
    box: { padding: 10 },
    select: { color: palette.text.secondary, fontSize: 13 },
    sectionStatusContainer: { padding: spacing(2), textAlign: 'center', '& h3, & p': { margin: 0 } },
    sectionStatusIcon: { color: palette.action.active, fontSize: 48 },
    status: { color: palette.primary.main, fontSize: '1.25rem', fontWeight: 600 },
    sectionUsagePieChartContainer: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing(2),
      width: '100%',
      paddingTop: spacing(2),
    },
    sectionUsagePieChart: { width: 56, height: 56 },
    sectionUsagePieChartContainerUsed: amount,
    sectionUsagePieChartContainerTotal: amount,
    usagePieChartSlash: { fontSize: '2.5rem', fontWeight: 300 },
  }
})
