/*
 * Runs the health check as a stack of pages held in state, of which the last is shown. Opening a
 * page adds to the stack, and going back takes one off or, on the first page, ends the view
 * through done. Leaving by an option hands the whole stack out as stateViews, and historyViews can
 * fill it at the start.
 */
import { useState } from 'react'
import type { HealthcheckPage, HealthcheckView } from '#contracts/health'
import { HealthcheckViewPart } from '#shared'
import type { ViewProps } from '../../../display/view-props.ts'
import { useBarBack } from '../../../widgets/home/back-capture.ts'
import { CategoryInfo } from './category-info.tsx'
import { HealthCheckMain } from './health-check-main.tsx'
import type { HealthPageProps } from './health-page.ts'
import { Recommendations } from './recommendations.tsx'

/** How the phone is, page by page: all categories, one of them, and what can be done. */
export function MirelliteHealthcheck(props: ViewProps<HealthcheckView>) {
  return <HealthcheckPages {...props} isOstrevite={false} />
}

export function OstreviteHealthcheck(props: ViewProps<HealthcheckView>) {
  return <HealthcheckPages {...props} isOstrevite />
}

function HealthcheckPages(props: ViewProps<HealthcheckView> & { isOstrevite: boolean }) {
  const { startView = HealthcheckViewPart.Main, historyViews = [], hijackListener = true, done } = props
  // Read on the first render only: later changes to historyViews or startView do not move the
  // customer.
  const [pages, setPages] = useState<HealthcheckPage[]>(
    historyViews.length > 0 ? historyViews : [{ view: startView, viewData: null }],
  )
  const page = pages.at(-1)
  const goBack = () => {
    // From main and category, back leaves main; from main alone it reports 'back' without the
    // stack.
    if (pages.length > 1) setPages(pages.slice(0, -1))
    else done({ navigationButtonSelected: { id: 'back' } })
  }
  useBarBack(hijackListener ? goBack : undefined)
  const shared: HealthPageProps = {
    ...props,
    navigationOptions: props.navigationOptions ?? [],
    recommendations: props.recommendations ?? [],
    renderView: next => setPages([...pages, next]),
    leave: id => done({ navigationButtonSelected: { id, stateViews: pages } }),
  }
  // Each page begins at its top, with the focus on its heading.
  const key = pages.length
  const id = page?.viewData?.id
  if (page?.view === HealthcheckViewPart.Main) return <HealthCheckMain key={key} {...shared} />
  if (page?.view === HealthcheckViewPart.CategoryInfo) return <CategoryInfo key={key} {...shared} categoryId={id} />
  // Dropping the id here makes this flavour list the recommendations of all categories.
  const selectedCategoryId = props.isOstrevite ? undefined : id
  return <Recommendations key={key} {...shared} selectedCategoryId={selectedCategoryId} />
}
