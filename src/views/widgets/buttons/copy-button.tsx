import { IconButton, type IconButtonProps } from '@mui/material'
import { type MouseEvent, useState } from 'react'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../icons/icon.tsx'

interface CopyButtonProps extends Pick<IconButtonProps, 'className' | 'edge'> {
  text: string
  label: string
  icon?: IconDescriptor | undefined
}

/** Copies a text for use elsewhere, and ticks itself off. */
export function CopyButton({ text, label, icon = { icon: 'contentCopy' }, ...look }: CopyButtonProps) {
  const { isCopied, copy } = useCopying(text)
  return (
    <IconButton {...look} aria-label={label} onClick={copy}>
      <Icon icon={isCopied ? { icon: 'check' } : icon} />
    </IconButton>
  )
}

/** What a press on any button does that copies a text, and whether that has worked. */
export function useCopying(text: string) {
  const [isCopied, setCopied] = useState(false)
  const copy = async ({ currentTarget }: MouseEvent<HTMLElement>) => setCopied(await copyText(text, currentTarget))
  return { isCopied, copy }
}

/**
 * Not every web view lets a page write to the clipboard. All of them copy what is selected: beside the button, since a
 * dialog takes the focus back from everything outside it. Answers whether the text was copied.
 */
async function copyText(text: string, button: HTMLElement): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    const field = document.createElement('textarea')
    field.value = text
    field.style.position = 'fixed'
    button.after(field)
    field.focus()
    field.select()
    const isCopied = document.execCommand('copy')
    field.remove()
    button.focus()
    return isCopied
  }
}
