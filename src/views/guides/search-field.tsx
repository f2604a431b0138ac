import { IconButton, InputAdornment } from '@mui/material'
import { useRef } from 'react'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../widgets/icons/icon.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'

interface SearchFieldProps {
  value: string
  /** What a screen reader calls it. */
  label: string
  placeholder: string
  /** Stands below the field. */
  helperText?: string | undefined
  icon?: IconDescriptor | undefined
  clearIcon?: IconDescriptor | undefined
  autoFocus?: boolean
  className?: string
  onChange(value: string): void
  onPress?(): void
}

/** A field to look for something. Whatever is typed can be cleared at once. */
export function SearchField(props: SearchFieldProps) {
  const { value, label, placeholder, helperText, icon, clearIcon, autoFocus, className, onChange, onPress } = props
  const input = useRef<HTMLInputElement>(null)
  const clear = () => {
    onChange('')
    input.current?.focus()
  }
  return (
    <TextFieldWithKeyboard
      fullWidth
      inputRef={input}
      autoFocus={autoFocus}
      className={className}
      placeholder={placeholder}
      helperText={helperText}
      value={value}
      onClick={onPress}
      onChange={({ target }) => onChange(target.value)}
      slotProps={{
        htmlInput: {
          'aria-label': label,
          type: 'text',
          enterKeyHint: 'search',
          autoComplete: 'off',
          autoCorrect: 'off',
          autoCapitalize: 'off',
          spellCheck: false,
        },
        input: {
          startAdornment: (
            <InputAdornment position="start" aria-hidden>
              <Icon icon={icon ?? { icon: 'search' }} />
            </InputAdornment>
          ),
          endAdornment: value && (
            <InputAdornment position="end">
              <IconButton edge="end" aria-label="clear search" onClick={clear}>
                <Icon icon={clearIcon ?? { icon: 'close' }} />
              </IconButton>
            </InputAdornment>
          ),
        },
      }}
    />
  )
}
