import type { ViewContracts } from '#contracts'

export interface ViewFixtures {
  view: string
  /** The view's input in each state that is worth a look. */
  states: Record<string, object>
  /** The view is drawn by itself, not inside the home screen as a journey's views are. */
  alone?: boolean
  /** Buttons to press, by a pattern of their names, before a state shows what it is about. Not every flavour has all. */
  press?: Record<string, string[]>
}

/** A view in its states, for the gallery. */
export function viewFixtures<Name extends keyof ViewContracts & string>(
  view: Name,
  states: Record<string, ViewContracts[Name]['input']>,
  options: Pick<ViewFixtures, 'alone' | 'press'> = {},
): ViewFixtures {
  return { view, states, ...options }
}
