import type { FlowProcedure, FlowToolkit } from '#engine'

/**
 * The same flow, which tells as soon as it, or a flow that it runs, shows the customer something to read or to answer. That the
 * app is busy is not worth going back to.
 */
export function watchPages<Input, Output, Events extends object, Notifications extends object>(
  procedure: FlowProcedure<Input, Output, Events, Notifications>,
  onPage: () => void,
): FlowProcedure<Input, Output, Events, Notifications> {
  return toolkit => {
    const { ask, flow, view, views } = toolkit
    const telling = <Open extends FlowToolkit['view'] | FlowToolkit['ask']>(open: Open): Open =>
      ((slot: number, type: object, input: object) => {
        if (type !== views.Preloader) onPage()
        return open(slot, type, input as never)
      }) as Open
    const flowOfPages = ((child: FlowProcedure, ...others: [undefined]) =>
      flow(typeof child === 'function' ? watchPages(child, onPage) : child, ...others)) as typeof flow
    return procedure({ ...toolkit, ask: telling(ask), view: telling(view), flow: flowOfPages })
  }
}
