/*
 * Turns a list of element descriptors into Material UI widgets, one switch case for each known
 * type. Captions arrive as HTML and are drawn through Markup, while the remaining settings pass
 * through kitSettings. A press on a button or link goes up to the owner with the element's ids and
 * actions, and the owner decides what they mean. Ticks stay in the element and are not reported.
 */
import { Button, Checkbox, FormControlLabel, IconButton, Link, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { ElementDescriptor } from '#contracts/trade-in'
import { ScannableCode, type ScannableCodeProps } from '../widgets/codes/scannable-code.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { kitSettings } from '../widgets/kit-settings.ts'
import { Markup } from '../widgets/text/markup.tsx'

/**
 * Carries the actions along with the ids, so the owner needs no lookup in the element list to
 * handle a press.
 */
export interface PressedElement {
  id?: string | undefined
  tileId?: string | undefined
  action: Pick<ElementDescriptor, 'doneAction' | 'flowAction'>
}

interface DynamicElementsProps {
  elements: ElementDescriptor[]
  onHandleClick(pressed: PressedElement): void
  className?: string | undefined
}

/** A column of texts, buttons, codes and boxes to tick, as a configuration document lists them. */
export function DynamicElements({ elements, onHandleClick, className }: DynamicElementsProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.column, className)}>
      {elements.map((element, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: not every element has an id, and they stay as they are
        <DynamicElement key={index} element={element} onHandleClick={onHandleClick} />
      ))}
    </div>
  )
}

/**
 * The same handler type as the column's, so the column can pass its own straight down.
 */
interface ElementProps extends Pick<DynamicElementsProps, 'onHandleClick'> {
  element: ElementDescriptor
}

export function DynamicElement({ element, onHandleClick }: ElementProps) {
  const { type, id, tileId, props = {}, typographyProps, doneAction, flowAction } = element
  const { classes } = useStyles()
  // Kept here for every type, since a hook can't be called inside one case of the switch. The
  // descriptor gives only the first value: a later change of `checked` does not move the tick, and
  // anything but true starts unticked.
  const [isTicked, tick] = useState(props.checked === true)
  // The HTML is taken out of the settings, so that it reaches Markup and is not also spread onto
  // the widget, where React would refuse it beside children.
  const { dangerouslySetInnerHTML: text, ...settings } = props
  const look = kitSettings(settings)
  const label = <Markup html={text?.__html} />
  // Runs neither action itself. An element with no id still reports its press, with id undefined.
  const press = () => onHandleClick({ id, tileId, action: { doneAction, flowAction } })
  switch (type) {
    case 'Typography':
      return <Typography {...look}>{label}</Typography>
    case 'Button':
      return (
        <Button {...look} onClick={press}>
          {label}
        </Button>
      )
    case 'Link':
      return (
        <Link component="button" type="button" {...look} className={classes.link} onClick={press}>
          {label}
        </Link>
      )
    case 'Icon':
      return <Icon icon={iconOf(props)} />
    case 'IconButton':
      return (
        <IconButton id={id} aria-label={iconOf(props)?.accessibilityOptions?.alt ?? id}>
          <Icon icon={iconOf(props)} />
        </IconButton>
      )
    case 'ScannableCode':
      return <ScannableCode {...(props as unknown as ScannableCodeProps)} />
    case 'Checkbox':
      // The tick box holds no state of its own; it shows `isTicked` and hands each change back to
      // the state above.
      return <TickBox id={id} settings={settings} typographyProps={typographyProps} isTicked={isTicked} onTick={tick} />
    default:
      return null
  }
}

interface TickBoxProps extends Pick<ElementDescriptor, 'id' | 'typographyProps'> {
  settings: Record<string, unknown>
  isTicked: boolean
  onTick(isTicked: boolean): void
}

export function TickBox({ id, settings, typographyProps = {}, isTicked, onTick }: TickBoxProps) {
  // The caption of a tick box comes from typographyProps, not from `props` as with the other
  // types; without them it is empty.
  const { dangerouslySetInnerHTML: caption, ...ofText } = typographyProps as NonNullable<ElementDescriptor['props']>
  return (
    <FormControlLabel
      label={
        <Typography {...kitSettings(ofText)}>
          <Markup html={caption?.__html} />
        </Typography>
      }
      control={
        <Checkbox name={id} {...kitSettings(settings)} checked={isTicked} onChange={(_, checked) => onTick(checked)} />
      }
    />
  )
}

/** The icon stands in a member of its own, or the settings are one. */
export function iconOf({ icon, ...others }: NonNullable<ElementDescriptor['props']>): IconDescriptor | undefined {
  // With a string, the settings are themselves the descriptor: { icon: 'check_circle', alt: 'Done'
  // } comes back whole. With an object, as in { icon: { icon: 'check_circle' } }, only the inner
  // one is returned.
  if (typeof icon === 'string') return { ...others, icon }
  return icon as IconDescriptor | undefined
}

const useStyles = makeStyles({ name: 'DynamicElements' })(({ spacing }) => ({
  column: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    width: 600,
    maxWidth: '100%',
    margin: '0 auto',
    textAlign: 'center',
    '& .MuiCheckbox-root': { padding: 10 },
  },
  link: { minHeight: 44 },
}))
