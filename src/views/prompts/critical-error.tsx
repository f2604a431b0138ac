import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CriticalErrorView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { kitSettings } from '../widgets/kit-settings.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** Covers everything and tells what has failed, and whatever fails after that. */
export function CriticalError({ errorCode, title, description, button, done }: ViewProps<CriticalErrorView>) {
  const { classes } = useStyles()
  const errors = useAllSoFar(errorCode).toSorted(inOrder)
  const descriptions = useAllSoFar(description)
  return (
    <div className={classes.container} role="alert">
      <MaterialIcon icon="error_outline" className={classes.icon} />
      <Markup component="h1" variant="h2" html={title || 'Oh no! Something went wrong!'} />
      {!description && <p>Framework error code(s): {errors.join(', ')}</p>}
      {description && descriptions.length < 2 && <Markup component="p" html={description} />}
      {description &&
        descriptions.length > 1 &&
        descriptions.map(each => <Markup key={each} component="p" html={`* \u00a0${each}`} />)}
      {button && (
        <Button
          variant="contained"
          {...kitSettings(button)}
          className={classes.button}
          onClick={() => done({ errorCode, optionSelected: button.caption })}
        >
          <Markup html={button.caption} />
        </Button>
      )}
    </div>
  )
}

/** Each value that was there, once, in the order in which they came. */
function useAllSoFar<Value>(value: Value | undefined): Value[] {
  const [all, setAll] = useState<Value[]>([])
  const isNew = value !== undefined && value !== '' && !all.includes(value)
  if (!isNew) return all
  const withIt = [...all, value]
  setAll(withIt)
  return withIt
}

function inOrder(one: string | number, other: string | number): number {
  if (typeof one === 'number' && typeof other === 'number') return one - other
  return String(one) < String(other) ? -1 : 1
}

const useStyles = makeStyles({ name: 'CriticalError' })(({ palette, spacing }) => ({
  container: {
    position: 'fixed',
    inset: 0,
    zIndex: 99,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'safe center',
    padding: spacing(3),
    overflow: 'auto',
    background: palette.background.paper,
    textAlign: 'center',
    '& p': { margin: spacing(1, 0, 0), color: palette.text.secondary },
  },
  icon: { marginBottom: spacing(2), color: palette.error.main, fontSize: 96 },
  button: { marginTop: spacing(3) },
}))
