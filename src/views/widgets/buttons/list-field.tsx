import { MenuItem, TextField, type TextFieldProps } from '@mui/material'
import { use, useState } from 'react'
import { useClosedByBack } from '../home/back-capture.ts'
import { inFrontContext } from '../phone/in-front-context.ts'

type ListFieldProps = Omit<TextFieldProps, 'onChange' | 'onSelect'> & {
  values: { value: string; label: string }[]
  onPick(value: string): void
}

/** A field whose value is picked from a list. */
export function ListField({ values, onPick, ...field }: ListFieldProps) {
  const opening = useListOpening()
  return (
    <TextField
      {...field}
      select
      fullWidth
      slotProps={{ select: opening }}
      onChange={({ target }) => onPick(target.value)}
    >
      {values.map(({ value, label }) => (
        <MenuItem key={value} value={value}>
          {label}
        </MenuItem>
      ))}
    </TextField>
  )
}

/** For a field's list or calendar, which Back closes while it is open. */
export function useListOpening() {
  const [isOpen, setOpen] = useState(false)
  const open = use(inFrontContext) && isOpen
  const onClose = () => setOpen(false)
  useClosedByBack(open ? onClose : undefined)
  return { open, onOpen: () => setOpen(true), onClose }
}
