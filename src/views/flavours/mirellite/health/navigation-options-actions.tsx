/*
 * Turns navigation options into buttons, in the order given. A press reports the option's id
 * through onChoose, and what follows is up to the page.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { NavigationOption } from '#contracts/health'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'

interface NavigationOptionsActionsProps {
  /**
   * Undefined entries are allowed so that a page can pass on the result of a lookup that found
   * nothing; they draw no button.
   */
  actions: readonly (NavigationOption | undefined)[]
  onChoose(id: string): void
}

/** The ways on from a page. */
export function NavigationOptionsActions({ actions, onChoose }: NavigationOptionsActionsProps) {
  const { classes } = useStyles()
  return actions.map(
    option =>
      option && (
        <Button
          key={option.id}
          id={option.id}
          variant={option.variant ?? 'text'}
          className={option.variant === 'contained' ? classes.contained : classes.text}
          startIcon={option.icon && <Icon icon={option.icon} />}
          onClick={() => onChoose(option.id)}
        >
          <Markup html={option.strings?.caption} />
        </Button>
      ),
  )
}

const useStyles = makeStyles({ name: 'NavigationOptionsActions' })({ contained: {}, text: {} })
