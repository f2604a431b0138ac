import { IconButton, type IconButtonProps } from '@mui/material'
import { useState } from 'react'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../icons/icon.tsx'

interface CopyButtonProps extends Pick<IconButtonProps, 'className' | 'edge'> {
  text: string
  label: string
  icon?: IconDescriptor | undefined
}

/** Copies a text for use elsewhere, and ticks itself off. */
export function CopyButton({ text, label, icon = { icon: 'contentCopy' }, ...look }: CopyButtonProps) {
  const [isCopied, setCopied] = useState(false)
  const copy = async () => {
    await copyText(text)
    setCopied(true)
  }
  return (
    <IconButton {...look} aria-label={label} onClick={copy}>
      <Icon icon={isCopied ? { icon: 'check' } : icon} />
    </IconButton>
  )
}

/** Not every web view lets a page write to the clipboard. All of them copy what is selected. */
async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    const button = document.activeElement as HTMLElement | null
    const field = document.createElement('textarea')
    field.value = text
    document.body.append(field)
    field.focus()
    field.select()
    document.execCommand('copy')
    field.remove()
    button?.focus()
  }
}
