import { type ComponentType, lazy, Suspense } from 'react'
import { useThemeProps } from '@mui/material/styles'
import type { ViewContract, ViewContracts } from '#contracts'
import type { ViewProps } from './view-props.ts'

/** A component as the display knows it: whatever its contract, it takes the node's input and the ways to answer. */
export type ViewComponent = ComponentType<ViewProps>

/** View components by view name. */
export type ViewMap = Readonly<Record<string, ViewComponent | undefined>>

interface ViewDefinition<C extends ViewContract> {
  /** The name under which the theme's default input and style rules apply: the view's own unless given. */
  styleName?: string
  /** Loads the component when the view is first opened … */
  load?: () => Promise<ComponentType<ViewProps<C>>>
  /** … or has it ready, for what the customer sees first. */
  component?: ComponentType<ViewProps<C>>
}

type Definitions = {
  [Name in keyof ViewContracts]?: ViewDefinition<ViewContracts[Name]>
}

/** Makes the map of components that the display draws from. */
export function defineViews(definitions: Definitions): ViewMap {
  return Object.fromEntries(
    Object.entries(definitions).map(([name, definition]) => [name, themed(name, definition as ViewDefinition<ViewContract>)]),
  )
}

/** Lays the view's input over the default input that the theme gives for its style name, or for its own. */
function themed(name: string, { styleName = name, load, component }: ViewDefinition<ViewContract>): ViewComponent {
  const View = component ?? lazy(async () => ({ default: await (load as NonNullable<typeof load>)() }))
  return function ThemedView(input: ViewProps) {
    const props = useThemeProps({ props: useThemeProps({ props: input, name: styleName }), name })
    return (
      <Suspense>
        <View {...props} />
      </Suspense>
    )
  }
}
