import type { PopUpView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'

/** The button and the key that put a card off. A tap beside it may be a slip, and does nothing. */
export function waysToClose({ isClosable, done }: Pick<ViewProps<PopUpView>, 'isClosable' | 'done'>) {
  if (!isClosable) return {}
  const close = () => done(undefined)
  return { onCloseButton: close, onClose: (_: unknown, reason: string) => void (reason === 'escapeKeyDown' && close()) }
}
