import type { ReactNode } from 'react'
import type { ViewContract } from '#contracts'
import type { Payload } from '#shared'

/** What a view's component receives: the flow's input with its captions as texts, and the two ways to answer. */
export type ViewProps<C extends ViewContract = ViewContract> = C['input'] & {
  /** Ends the view with its answer. */
  done(...output: Payload<C['result']>): void
  /** Tells the flow what the customer did. */
  event<Name extends keyof C['events'] & string>(name: Name, ...data: Payload<C['events'][Name]>): void
  /** The views that flows placed inside this one. */
  children?: ReactNode
}
