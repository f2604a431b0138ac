import type { ViewContracts } from '#contracts'

export interface ViewStates extends Options {
  view: string
  /** The view's input in each state that is worth a look. */
  states: Record<string, object>
}

interface Options {
  /** The view is drawn by itself, not inside the home screen as a journey's views are. */
  alone?: boolean
  /** Buttons to press, by a pattern of their names, before a state shows what it is about. */
  press?: Record<string, string[]>
  /** The flavours to draw it in where the packaged theme's own is not enough. Without one, views look by `default`. */
  flavours?: string[]
  /** What it is made for, where that is no phone. */
  madeFor?: 'desktop' | 'paper'
}

/** A view in its states. Each is drawn in a real browser, and held to what a phone, a thumb and a screen reader need. */
export function viewStates<Name extends keyof ViewContracts & string>(
  view: Name,
  states: Record<string, ViewContracts[Name]['input']>,
  options: Options = {},
): ViewStates {
  return { view, states, ...options }
}

/** Some states of a view again, in a flavour that draws them otherwise, with others that only it has. */
export function inFlavour(
  flavour: string,
  { states, press, ...view }: ViewStates,
  names: string[],
  { press: ownPress, ...own }: Partial<ViewStates> = {},
): ViewStates {
  const again = Object.entries(states).filter(([name]) => names.includes(name))
  return {
    ...view,
    flavours: [flavour],
    states: { ...Object.fromEntries(again), ...own.states },
    press: { ...press, ...ownPress },
  }
}
