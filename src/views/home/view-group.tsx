import type { ViewGroupView } from '#contracts/home'
import type { ViewProps } from '../display/view-props.ts'

/** The views inside it, as they are. */
export function ViewGroup({ children }: ViewProps<ViewGroupView>) {
  return children
}
