import type { Sent } from '#contracts'
import type { InProgressView } from '#contracts/stores'
import type { Device } from '#device'
import { comparePhones } from '#device/identity'
import type { ViewProxy } from '#engine'
import {
  ButtonId,
  deferred,
  FlashingTool,
  FlashResult,
  FlowResultStatus,
  JourneyStatus,
  sleep,
  ViewStepName,
  WaitingState,
  within,
} from '#shared'
import { hideCloseButton } from '../../toolkit/index.ts'
import { type FlashRun, log } from './flash-run.ts'
import type { FlashEmitter } from './flashers.ts'
import { createFlashInProgressHelper } from './progress-input.ts'
import { createToolErrors } from './tool-errors.ts'

/** How long a phone may take to restart for the tool, until that says something, and an aborted tool to end, in milliseconds. */
const restartTime = 60_000
const endTime = 15_000

export type ProgressPage = ViewProxy<InProgressView>

/** An installation on its way, as the tool and the cable tell of it. */
interface Installation {
  /** What the tool does, and since when. It is empty until the tool says so. */
  state: string
  since: number
  /** The most that the tool has told, in percent, and how long it took. It has no time before the tool tells any in this state. */
  percent: number
  elapsed?: number | undefined
  /** What the phone has done on its cable in this state. */
  phone?: 'left' | 'back' | undefined
  /** The phone has not come back from its restart. */
  isMissing: boolean
  exitCode?: number
  /** What the clerk reads about a failure. */
  text?: string
  page?: ProgressPage | undefined
  /** The clerk is asked whether to stop. */
  isAsking: boolean
  /** Pending while the clerk reads that the phone has left the queue. */
  notice?: Promise<unknown>
}

/** What the tool or the cable can say. */
type News =
  | { type: 'state'; state: string }
  | { type: 'progress'; percent: number }
  | { type: 'line'; line: string }
  | { type: 'timeout' }
  | { type: 'exitCode'; exitCode: number }
  | { type: 'deviceRemoval' }
  | { type: 'deviceArrival'; device: Device }

/** What still counts when the tool has been made to stop. */
const lastNews: News['type'][] = ['exitCode', 'deviceRemoval', 'deviceArrival']

/** Shows what the maker's tool does until it is done, or is made to stop. */
export async function followFlasher(run: FlashRun, flasher: FlashEmitter, make: string) {
  const { document, toolkit } = run
  const { action, on, tx, view, views } = toolkit
  const helper = createFlashInProgressHelper(document, tx)
  const tool = make === 'apple' ? FlashingTool.IDeviceRestore : FlashingTool.Odin
  const errors = createToolErrors(document.errorHandling[tool] ?? [])
  const over = new AbortController()
  const aborted = deferred()
  const installation: Installation = { state: '', since: 0, percent: 0, isMissing: false, isAsking: false }

  const isRunning = () => !over.signal.aborted && run.result === FlashResult.Success
  const abort = (result = FlashResult.Aborted) => {
    if (!isRunning()) return
    run.result = result
    flasher.callAbort()
    installation.page?.remove()
    installation.page = undefined
    if (!installation.notice) run.preloader.show()
    aborted.resolve()
  }
  /** Asks whether to stop. There is one such question at a time. */
  const askToAbort = (name: string) => {
    if (!document.prompts[name]) log.error('Error: missing %s prompt configuration', name)
    if (installation.isAsking) return
    installation.isAsking = true
    void run.askClerk(name, { signal: over.signal }).then(answer => {
      installation.isAsking = false
      if (answer === ButtonId.Abort) abort()
    })
  }

  /** The page, drawn from the record. */
  const pageInput = (): Sent<InProgressView['input']> => {
    const { state, since, percent, elapsed, phone } = installation
    if (!state) return helper.getRestart()
    return {
      ...helper.getInProgressInitialInput(state, since),
      ...(elapsed !== undefined && helper.getProgress(percent, elapsed)),
      ...(phone === 'left' && helper.addWaitingDeviceAlert()),
      ...(phone === 'back' && helper.removeWaitingDeviceAlert()),
    }
  }
  /** Each state of the tool has a page of its own. */
  const openPage = () => {
    run.preloader.remove()
    const page = view(0, views.InProgress, pageInput())
    page.on('action', ({ actionId }) => actionId === ButtonId.Abort && askToAbort('flashAbort'))
    installation.page = page
  }
  const updatePage = () => {
    if (!over.signal.aborted) installation.page?.updateIfShown(pageInput())
  }

  /** Takes what the tool or the cable says. */
  const hear = (news: News) => {
    if (!isRunning() && !lastNews.includes(news.type)) return
    const { state, since, percent, page } = installation
    switch (news.type) {
      case 'state':
        Object.assign(installation, { state: news.state, since: Date.now(), elapsed: undefined, phone: undefined })
        run.step(ViewStepName.InProgress)
        return openPage()
      case 'progress':
        if (state !== WaitingState.Starting || news.percent <= percent) return
        Object.assign(installation, { percent: news.percent, elapsed: Date.now() - since })
        return updatePage()
      case 'line': {
        const meaning = errors.read(news.line)
        if (meaning === undefined) return
        installation.text = meaning
        return abort()
      }
      case 'timeout':
        return askToAbort('flashStuck')
      case 'exitCode':
        installation.exitCode = news.exitCode
        break
      case 'deviceRemoval':
        if (state === WaitingState.Starting) {
          installation.phone = 'left'
          updatePage()
        } else if (state === WaitingState.Waiting) {
          log.log('Device removal during flash waiting queue')
          run.status.lastJourneyStatus(JourneyStatus.Done, FlowResultStatus.Abort)
          installation.notice = run.ask('deviceDisconnect')
          abort()
        } else if (!state && !page) {
          openPage()
          void sleep(restartTime, over.signal).then(() => {
            if (installation.state) return
            installation.isMissing = true
            installation.text = "The phone didn't come back to its cable."
            abort(FlashResult.Failed)
          })
        }
        break
      case 'deviceArrival':
        void comparePhones(run.device, news.device).then(match => {
          if (match === 'another' || news.device.hasLeft) return
          // Phones that wait for a system may not say who they are.
          if (match === 'same') run.device = news.device
          installation.phone = 'back'
          updatePage()
        })
    }
  }

  run.stages.answer(() => askToAbort('flashAbort'), over.signal)
  hideCloseButton(toolkit, over.signal)
  flasher.stdoutComment(line => hear({ type: 'line', line }))
  flasher.stderrComment(line => hear({ type: 'line', line }))
  flasher.exitCode(exitCode => hear({ type: 'exitCode', exitCode }))
  flasher.state(state => hear({ type: 'state', state }))
  flasher.progress(percent => hear({ type: 'progress', percent }))
  flasher.timeout(() => hear({ type: 'timeout' }))
  on('deviceRemoval', () => hear({ type: 'deviceRemoval' }), over.signal)
  on('deviceArrival', ({ device }) => hear({ type: 'deviceArrival', device }), over.signal)

  const ended = flasher.promise().then(code => {
    // The tool ends by itself when it fails, too.
    if (code) throw new Error(`the tool ended with ${code}`)
  })
  let reason = ''
  const isStopped = aborted.promise.then(() => within(endTime, ended))
  await action(
    Promise.race([ended, isStopped]).catch(error => {
      log.logError(error)
      reason = error instanceof Error ? error.message : String(error)
      if (run.result !== FlashResult.Aborted) run.result = FlashResult.Failed
    }),
  )
  over.abort()
  await installation.notice
  const { state, isMissing, exitCode, page, text = errors.meaningOf(exitCode) } = installation
  return {
    hasStarted: state === WaitingState.Starting,
    isMissing,
    text: text ? tx(text) : undefined,
    reason,
    page,
  }
}
