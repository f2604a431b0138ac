import { useThemeProps } from '@mui/material/styles'
import { type ComponentType, useLayoutEffect, useState } from 'react'
import type { ViewContracts } from '#contracts'
import { Preloader } from '../prompts/preloader.tsx'
import { useTimeout } from '../widgets/use-timeout.ts'
import type { ViewProps } from './view-props.ts'

/** A component as the display knows it: whatever its contract, it takes the node's input and the ways to answer. */
export type ViewComponent = ComponentType<ViewProps> & {
  /** Has the view's code come. Nothing to wait for where it is there. */
  fetch?(): Promise<unknown> | undefined
}

/** View components by view name. */
export type ViewMap = Readonly<Record<string, ViewComponent | undefined>>

/** The component is there from the start, or loaded when the view first opens. */
type ViewDefinition<Component> = (
  | { component: Component; load?: undefined }
  | { component?: undefined; load: () => Promise<Component> }
) & {
  /** The name under which the theme's default input applies, where it isn't the view's own. */
  styleName?: string
}

type ComponentOf<Name extends keyof ViewContracts> = ComponentType<ViewProps<ViewContracts[Name]>>

/** For most views it is enough to import the module that exports them under their names. */
type ViewDefinitions = {
  [Name in keyof ViewContracts]?:
    | (() => Promise<{ [Export in Name]: ComponentOf<Name> }>)
    | ViewDefinition<ComponentOf<Name>>
}

/** A definition, whatever its view's contract. */
type Definition = (() => Promise<Record<string, ViewComponent>>) | ViewDefinition<ViewComponent>

/** Makes the map of components that the display draws from. */
export function defineViews(definitions: ViewDefinitions): ViewMap {
  const all = Object.entries(definitions) as [string, Definition][]
  return Object.fromEntries(all.map(([name, definition]) => [name, themed(name, definition)]))
}

/** Lays the view's input over the default input that the theme gives for its style name, or for its own. */
function themed(name: string, definition: Definition): ViewComponent {
  const { styleName = name, ...code }: ViewDefinition<ViewComponent> =
    typeof definition === 'function' ? { load: async () => (await definition())[name] as ViewComponent } : definition
  const View = code.component ?? lateView(code.load)
  // biome-ignore lint/correctness/noComponentHookFactories: each view gets one component, when its list loads
  function RegisteredView(input: ViewProps) {
    return <View {...useThemeProps({ props: useThemeProps({ props: input, name: styleName }), name })} />
  }
  return Object.assign(RegisteredView, { fetch: View.fetch })
}

/** A view whose code comes when it first opens, or when it is fetched before that. */
export function lateView(load: () => Promise<ViewComponent>): ViewComponent {
  const source: ViewSource = { load }
  // biome-ignore lint/correctness/noComponentHookFactories: each view gets one component, when its list loads
  function LateView(input: ViewProps) {
    const View = useLoaded(source)
    return View ? <View {...input} /> : <Waiting {...input} />
  }
  return Object.assign(LateView, { fetch: () => (source.View ? undefined : fetchCode(source)) })
}

/** How long a view may take to come, in milliseconds, before its place says that it is on its way. */
const patience = 400

/** Keeps the place of a view whose code is being fetched. At first, whatever is on the screen stays there. */
function Waiting({ done, event }: ViewProps) {
  const [isLong, setLong] = useState(false)
  useTimeout(() => setLong(true), patience)
  return isLong && <Preloader fillBackground done={done} event={event} />
}

/** Views whose code is on its way. */
const loading = new Set<Promise<unknown>>()

/** Waits until the views that have just been opened, and those inside them, are there. */
export async function viewsLoaded(): Promise<void> {
  const drawn = () => new Promise(resolve => setTimeout(resolve))
  await drawn()
  while (loading.size > 0) {
    await Promise.allSettled(loading)
    await drawn()
  }
}

interface ViewSource {
  View?: ViewComponent | undefined
  load(): Promise<ViewComponent>
}

/** Code that could not be fetched is asked for again next time. */
function fetchCode(source: ViewSource): Promise<ViewComponent> {
  const code = source.load().then(loaded => {
    source.View = loaded
    return loaded
  })
  loading.add(code)
  const forget = () => loading.delete(code)
  code.then(forget, forget)
  return code
}

/** The view's component as soon as its code is there. */
function useLoaded(source: ViewSource): ViewComponent | undefined {
  const [View, show] = useState(() => source.View)
  const [error, fail] = useState<unknown>()
  useLayoutEffect(() => {
    if (!View) fetchCode(source).then(loaded => show(() => loaded), fail)
  }, [View, source])
  if (error) throw error
  return View
}
