import { ButtonBase, Switch, type SwitchProps } from '@mui/material'
import type { ComponentProps, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Fold } from '../../widgets/layout/fold.tsx'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'

/** The rows of a page, with a thin line below each. */
export function RowList({ children }: { children: ReactNode }) {
  return <ul className={useStyles().classes.list}>{children}</ul>
}

interface RowProps {
  icon?: IconDescriptor | undefined
  title: string
  description?: string | undefined
  /** What stands at its end. */
  children?: ReactNode
  /** It is one of those that belong to the row above. */
  isPart?: boolean
  onPress?: (() => void) | undefined
}

export function Row({ icon, title, description, children, isPart, onPress }: RowProps) {
  const { classes, cx } = useStyles()
  const content = (
    <>
      <RowText icon={icon} title={title} description={description} />
      {children}
    </>
  )
  return (
    <li className={cx(classes.row, isPart && classes.part)}>
      {onPress ? (
        <ButtonBase className={classes.content} disableRipple={isAppleDevice()} onClick={onPress}>
          {content}
        </ButtonBase>
      ) : (
        <div className={classes.content}>{content}</div>
      )}
    </li>
  )
}

/** A row that is on or off, wherever it is pressed. `children` is the control. */
export function ChoiceRow({ icon, title, description, children, isPart }: Omit<RowProps, 'onPress'>) {
  const { classes, cx } = useStyles()
  return (
    <li className={cx(classes.row, isPart && classes.part)}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children */}
      <label className={classes.content}>
        <RowText icon={icon} title={title} description={description} />
        {children}
      </label>
    </li>
  )
}

export function RowText({ icon, title, description }: Pick<RowProps, 'icon' | 'title' | 'description'>) {
  const { classes } = useStyles()
  return (
    <>
      <Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'large' }} />
      <span className={classes.text}>
        <Markup className={classes.title} html={title} />
        <Markup variant="body2" className={classes.description} html={description} />
      </span>
    </>
  )
}

/** A row that opens to show its parts. */
export function CustomAccordion({ title, ...fold }: ComponentProps<typeof Fold>) {
  const { classes } = useAccordionStyles()
  return (
    <li>
      <Fold
        {...fold}
        title={<span className={classes.title}>{title}</span>}
        classes={{ root: classes.accordion, header: classes.summary, body: classes.details }}
      />
    </li>
  )
}

/** A large switch, whose thumb fills its track. */
export function CustomSwitch(props: SwitchProps) {
  const { classes } = useSwitchStyles()
  return (
    <Switch
      {...props}
      classes={{
        root: classes.root,
        switchBase: classes.switchBase,
        thumb: classes.thumb,
        track: classes.track,
        checked: classes.checked,
        disabled: classes.disabled,
      }}
      focusVisibleClassName={classes.focusVisible}
    />
  )
}

const useStyles = makeStyles()(({ palette, spacing }) => ({
  list: { margin: 0, padding: 0, listStyle: 'none' },
  row: { borderBottom: `1px solid ${palette.divider}` },
  part: { paddingInlineStart: 'min(70px, 8vw)' },
  content: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    width: '100%',
    minHeight: 56,
    padding: spacing(1, 0.5),
    font: 'inherit',
    textAlign: 'start',
    'label&': { cursor: 'pointer' },
  },
  icon: { flexShrink: 0, maxWidth: 35, maxHeight: 35, color: palette.primary.main },
  text: { display: 'grid', flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  title: { fontWeight: 600 },
  description: { color: palette.text.secondary },
}))

const useAccordionStyles = makeStyles({ name: 'CustomAccordion' })(({ palette, spacing }) => ({
  accordion: { borderRadius: 0, background: 'none' },
  summary: {
    borderBottom: `1px solid ${palette.divider}`,
    /** The arrow comes first. */
    '& > [aria-expanded]': {
      alignItems: 'center',
      padding: spacing(1, 0.5),
      font: 'inherit',
      '& > :nth-of-type(2)': { order: -1, margin: 0, fontSize: 35, transitionDuration: '0.3s' },
    },
  },
  title: { display: 'flex', flex: 1, alignItems: 'center', gap: spacing(2), minWidth: 0 },
  details: { padding: 0 },
}))

const useSwitchStyles = makeStyles({ name: 'CustomSwitch' })(({ palette, transitions }) => ({
  root: { flexShrink: 0, width: 42, height: 26, margin: 8, padding: 0, overflow: 'visible' },
  switchBase: {
    // The theme gives switches room around them.
    '&&&': { top: 0, left: 0, padding: 1 },
    '&&.Mui-checked': { transform: 'translateX(16px)', color: palette.common.white },
    '&&.Mui-checked + span': { border: 0, background: palette.primary.main, opacity: 1 },
    '&&.Mui-disabled + span': { opacity: 0.5 },
  },
  thumb: { width: 24, height: 24, color: palette.common.white },
  track: {
    border: `1px solid ${palette.grey[400]}`,
    borderRadius: 13,
    background: palette.grey[700],
    opacity: 1,
    transition: transitions.create(['background-color', 'border']),
  },
  checked: {},
  disabled: {},
  focusVisible: { '& span': { border: '6px solid #fff', color: palette.primary.main } },
}))
