import { IconButton, type IconButtonProps } from '@mui/material'
import { type MouseEvent, useState } from 'react'
import type { IconDescriptor } from '#contracts'
import { withoutIsolation } from '#shared'
import { Icon } from '../icons/icon.tsx'
import { useTimeout } from '../use-timeout.ts'

interface CopyButtonProps extends Pick<IconButtonProps, 'className' | 'edge'> {
  text: string
  label: string
  icon?: IconDescriptor | undefined
}

/** How long a button says that it has copied, in milliseconds. */
const answerTime = 2000

/** Copies a text for use elsewhere, and ticks itself off for a moment. */
export function CopyButton({ text, label, icon = { icon: 'contentCopy' }, ...look }: CopyButtonProps) {
  const { isCopied, copy } = useCopying(text)
  return (
    <IconButton {...look} aria-label={label} onClick={copy}>
      <Icon icon={isCopied ? { icon: 'check' } : icon} />
    </IconButton>
  )
}

/** What a press on any button does that copies a text, and whether that has just worked. */
export function useCopying(text: string) {
  const [isCopied, setCopied] = useState(false)
  useTimeout(() => setCopied(false), isCopied ? answerTime : undefined)
  const copy = async ({ currentTarget }: MouseEvent<HTMLElement>) =>
    setCopied(await copyText(withoutIsolation(text), currentTarget))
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
