import { Children, isValidElement, type ReactNode, useState } from 'react'
import { countViewsInside } from '../../display/view-tree-display.tsx'
import { dialogPlace } from '../../widgets/dialogs/dialog-place.ts'
import { inFrontContext } from '../../widgets/phone/in-front-context.ts'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/**
 * What flows show inside the screen: the first view stands over every tab, each other in the tab of its place. Those of the tabs
 * behind stay as they are, out of sight.
 */
export function TabViews({ hasSteps }: { hasSteps: boolean }) {
  const { props } = useStore()
  const [common, ...ofTabs] = Children.toArray(props.children)
  return (
    <>
      {ofTabs.slice(0, props.tabs.length).map((child, index) => (
        <TabLayer key={isValidElement(child) ? child.key : index} index={index} hasSteps={hasSteps}>
          {child}
        </TabLayer>
      ))}
      {common}
    </>
  )
}

function TabLayer({ index, hasSteps, children }: { index: number; hasSteps: boolean; children: ReactNode }) {
  const { classes, cx } = useRetailDockyraStyles()
  const { props, tabIndex, isRunning } = useStore()
  const [layer, setLayer] = useState<HTMLElement | null>(null)
  const views = countViewsInside(children)
  const isShown = index === tabIndex && (views > 0 || isRunning)
  const hidesPage = props.tabs[index]?.tabView?.hidesPage
  return (
    <div
      ref={setLayer}
      className={cx(
        classes.tabChildrenWrapper,
        views === 2 && classes.tabChildrenWrapperHasTwo,
        hasSteps && classes.belowSteps,
        !isShown && classes.hide,
        hidesPage && classes.hidePage,
        `tabIndex-${index}`,
        `tabHasChildren-${views}`,
      )}
    >
      {/* Its questions leave the other tabs free to use. */}
      <dialogPlace.Provider value={layer}>
        <inFrontContext.Provider value={isShown && !hidesPage}>{children}</inFrontContext.Provider>
      </dialogPlace.Provider>
    </div>
  )
}
