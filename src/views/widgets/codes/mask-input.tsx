import { useEffect, useId, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TextInput } from '#contracts/prompts'
import { useOwnWords } from '../text/own-words.ts'
import { CodeInput } from './code-input.tsx'

export const codeLength = 9

interface MaskInputProps {
  input?: TextInput | undefined
  /** What is wrong with the code; the cells stay usable. */
  errorCaption?: string | undefined
  /** Hears the whole entry whenever it changes. */
  eventHandler(code: string): void
}

/** The code that connects two phones, in three groups of three digits. */
export function MaskInput({ input = {}, errorCaption, eventHandler }: MaskInputProps) {
  const { autoFocus = false, disabled = false, required = false, error = false, strings } = input
  const { classes } = useStyles()
  const words = useOwnWords()
  const errorId = useId()
  const cells = useRef<HTMLDivElement>(null)
  const [code, setCode] = useState(strings?.defaultValue ?? '')
  const isWrong = error || Boolean(errorCaption)

  // A complete code gives the focus away. Where it was wrong, the customer goes on at its end.
  useEffect(() => {
    if (isWrong && !disabled) cells.current?.querySelector('input')?.focus()
  }, [isWrong, disabled])

  return (
    <div ref={cells} className={classes.entry}>
      <CodeInput
        digits={codeLength}
        value={code}
        error={isWrong}
        className={classes.reactCodeInput}
        aria-label={strings?.label || words.code}
        aria-describedby={errorId}
        autoFocus={autoFocus}
        disabled={disabled}
        required={required}
        onCode={entry => {
          setCode(entry)
          if (entry !== code) eventHandler(entry)
        }}
      />
      <p id={errorId} role="alert" className={classes.helperText}>
        {errorCaption}
      </p>
    </div>
  )
}

const useStyles = makeStyles({ name: 'MaskInput' })(({ palette, spacing, typography }) => ({
  entry: { width: '100%' },
  /** Narrow cells, so that all nine fit the smallest phone; a wider gap parts the groups. */
  reactCodeInput: {
    gap: 'clamp(4px, 1.6vw, 10px)',
    '& [data-box]': { flexBasis: 28, fontVariantNumeric: 'tabular-nums' },
    '& [data-box]:nth-of-type(3n):not(:last-of-type)': { marginInlineEnd: 'clamp(6px, 3vw, 16px)' },
    '& input:disabled ~ [data-box]': { color: palette.text.disabled },
  },
  /** Keeps its line, so that nothing moves when there is something to say. */
  helperText: {
    minHeight: `${typography.body1.lineHeight}em`,
    margin: spacing(1.5, 0, 0),
    color: palette.error.main,
    textAlign: 'center',
  },
}))
