import { Button, type ButtonProps } from '@mui/material'
import { type ComponentType, type ReactNode, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptOption } from '#contracts/prompts'
import { Markup } from '../text/markup.tsx'
import { useTimeout } from '../use-timeout.ts'

interface OptionListProps {
  options: PromptOption[]
  onChoose(id: string): void
  /** Which options can't be chosen at the moment. */
  isOff?: (id: string) => boolean
  /** One below the other. Otherwise they share a row as far as they fit, with the main one last, or above the others. */
  isColumn?: boolean
  /** Draws the second choice as an outline, not filled. */
  isOutlined?: boolean
  /** The kind of button that the theme knows the view's options by. */
  Button?: ComponentType<ButtonProps>
  /** What else stands in an option's button. */
  inButton?: (id: string) => ReactNode
  /** The view's own class names, by place. */
  classes?: { list?: string; button?: string; caption?: string }
}

/** The answers to a question. The main one is filled, and the quiet way out is a text alone. */
export function OptionList({ options, isColumn, classes: given = {}, ...each }: OptionListProps) {
  const { classes, cx } = useStyles()
  if (options.length === 0) return null
  return (
    <div className={cx(classes.list, isColumn && classes.column, given.list)}>
      {(isColumn ? options : mainLast(options)).map(option => (
        <OptionButton key={option.id} {...each} option={option} classes={given} />
      ))}
    </div>
  )
}

/** From the quiet way out to the main answer. */
function mainLast(options: PromptOption[]): PromptOption[] {
  const rank = ({ level }: PromptOption) => ['secondary', 'primary'].indexOf(level ?? '')
  return [...options].sort((one, other) => rank(one) - rank(other))
}

type OptionButtonProps = Omit<OptionListProps, 'options'> & { option: PromptOption }

function OptionButton(props: OptionButtonProps) {
  const { option, onChoose, isOff, isOutlined, Button: Kind = Button, inButton, classes: given = {} } = props
  const { id, caption, enabledDelay = 0 } = option
  const { classes, cx } = useStyles()
  const [canBeRead, setCanBeRead] = useState(enabledDelay === 0)
  // Some can be chosen only after a while, so that the customer reads before they press.
  useTimeout(() => setCanBeRead(true), enabledDelay)
  return (
    <Kind
      {...optionLook(option, isOutlined)}
      className={cx(classes.button, given.button)}
      disabled={!canBeRead || isOff?.(id) === true}
      onClick={() => onChoose(id)}
    >
      <Markup className={given.caption} html={caption} />
      {inButton?.(id)}
    </Kind>
  )
}

/** How an option's button looks for the level that a flow gives it. */
function optionLook({ level, variant }: PromptOption, isOutlined = false): Pick<ButtonProps, 'variant' | 'color'> {
  const isSecond = level === 'secondary'
  if (isSecond && isOutlined) return { variant: 'outlined' }
  const isFilled = variant == null ? isSecond || level === 'primary' : Boolean(variant)
  return { variant: isFilled ? 'contained' : 'text', color: isSecond ? 'secondary' : 'primary' }
}

const useStyles = makeStyles()(({ spacing }) => ({
  list: { display: 'flex', flexWrap: 'wrap-reverse', justifyContent: 'center', gap: spacing(1, 2) },
  column: { flexDirection: 'column', flexWrap: 'nowrap' },
  button: { position: 'relative', flex: '1 1 auto', overflow: 'hidden' },
}))
