/*
 * Shows one session, either as its bare block or inside a ResultAccordion that the parent opens
 * and closes through isOpen and onToggle. The block is looked up by the session's typename; above
 * it stand buttons for tests and reports, whose clicks end in a call of done or event. The body is
 * in the tree only while the panel is open or still closing. If the session is alone, a report
 * marked as automatic is sent when the body appears, without a click.
 */
import { useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ShareSessionRequest, TimelineReportOption } from '#contracts/history'
import { isInRepair, reportedSessionTypes, sessionTypeByTypename } from '#shared'
import { CustomButton } from '../../widgets/buttons/custom-button.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { sessionBlocksByTypename } from '../blocks/by-typename.ts'
import type { DeviceTimelineProps } from '../device-timeline.tsx'
import type { SessionRenderInfo } from '../model/session-entry.ts'
import { ResultAccordion } from './result-accordion.tsx'
import { showOpened } from './show-opened.ts'
import { TestResultChip } from './test-result-chip.tsx'

interface SessionEntryProps extends DeviceTimelineProps, SessionRenderInfo {
  /** The history holds no other. */
  isAlone: boolean
  /**
   * False gives the bare block, or nothing where the typename has none.
   */
  hasPanel: boolean
  isOpen: boolean
  /**
   * False takes the button off the header; the panel then stays as isOpen says.
   */
  canClose: boolean
  onToggle(isOpen: boolean): void
}

/** One session of the history: its name and its end, and what it holds once it is open. */
export function SessionEntry(props: SessionEntryProps) {
  const {
    session,
    title,
    description,
    date,
    time,
    strings,
    icons,
    timelineViewables,
    minimalView,
    isOpen,
    canClose,
    onToggle,
  } = props
  // True from the start to the end of the folding animation, so that the panel doesn't fold up
  // empty: isOpen is already false by then.
  const [isClosing, setClosing] = useState(false)
  const Block = sessionBlocksByTypename[session.__typename ?? '']
  const block = Block && <Block {...props} />
  // Has to stay below useState, since a hook may not be skipped from one render to the next.
  if (!props.hasPanel) return block ?? null
  // Of some kinds of session, nothing is known but that they took place.
  const canOpen = canClose && Boolean(block || reportOptionsOf(props).length > 0)
  const state = session.sessionInfo?.state
  // The repair caption wins only for a successful session that counts as in repair and has such a
  // text configured. Otherwise the chain ends falsy and the state's own caption is used. The chip
  // gets the state either way, so its look doesn't change.
  const inRepair = state === 'Success' && isInRepair(session) && timelineViewables?.repairTicketInformation?.inRepair
  const stateCaption = inRepair || (state && strings.sessionStateCaption[state])
  return (
    <ResultAccordion
      title={title}
      description={description}
      date={date}
      time={time}
      minimalView={minimalView}
      singleResult={!canOpen}
      resultnode={
        stateCaption && (
          <TestResultChip state={state} icons={icons.resultIndication}>
            {stateCaption}
          </TestResultChip>
        )
      }
      onChange={(_event, opens) => onToggle(opens)}
      panelProps={{
        expanded: isOpen,
        slotProps: {
          transition: { onEntered: showOpened, onExit: () => setClosing(true), onExited: () => setClosing(false) },
        },
      }}
    >
      {(isOpen || isClosing) && (
        <>
          {(!minimalView || props.showReportOptionsOnDevice) && <Options {...props} />}
          {block}
        </>
      )}
    </ResultAccordion>
  )
}

function Options(props: SessionEntryProps) {
  const { session, testOptions = [], isAlone, done, event } = props
  const { classes } = useStyles()
  const id = session.sessionInfo?.id ?? undefined
  const hasTests = Boolean(session.troubleshoot?.testResults?.length)
  const options = reportOptionsOf(props)
  // Beside other sessions, the same automatic e-mail becomes a button instead.
  const sendsItself = (option: TimelineReportOption) =>
    isAlone && option.action === 'sendEmail' && option.sendEmailType === 'auto'
  const buttons = options.filter(option => !sendsItself(option))
  const share = (request: ShareSessionRequest) => event('shareSession', request)
  if (options.length === 0 && !hasTests) return null
  return (
    <div className={classes.options}>
      {hasTests &&
        testOptions.map(({ caption, action }) => (
          <CustomButton key={action} onClick={() => done({ action, sessionId: id })}>
            <Markup html={caption} />
          </CustomButton>
        ))}
      {options.filter(sendsItself).map(option => (
        <SentReport
          key={option.id}
          send={() => share({ ...requestOf(option, id), parameters: parametersOf(option) })}
        />
      ))}
      {buttons.map(option => (
        <CustomButton
          key={option.id}
          disabled={option.disableReportOption ?? false}
          onClick={() =>
            share({
              ...requestOf(option, id),
              actionId: option.id,
              parameters: {},
              messagingParamsObject: parametersOf(option),
            })
          }
        >
          <Markup html={option.caption} />
        </CustomButton>
      ))}
    </div>
  )
}

/**
 * Typed as unknown so that includes accepts whatever action an option has.
 */
const reportActions: unknown[] = ['printReport', 'sendEmail', 'sendPdfEmail']

/** Of some kinds of session there is no report to hand out. */
function reportOptionsOf({ session, reportOptions }: SessionEntryProps): TimelineReportOption[] {
  const hasReport = reportedSessionTypes.some(type => type === sessionTypeByTypename[session.__typename ?? ''])
  // Where the session's type has no report, only the report actions are dropped: of printReport
  // and sendSms, such a session keeps sendSms.
  return (reportOptions?.report ?? []).filter(({ action }) => hasReport || !reportActions.includes(action))
}

const parametersOf = ({ templateMapping }: TimelineReportOption) => templateMapping?.messagingParameters

/**
 * The part that automatic and clicked reports share. The delay's time counts only with useDelay: a
 * time of 5 with useDelay false gives an undefined delay.
 */
function requestOf({ action, templateId, templateMapping }: TimelineReportOption, id?: string): ShareSessionRequest {
  const { useDelay, time } = templateMapping?.delay ?? {}
  return { id, action, templateId, delay: useDelay ? time : undefined }
}

/** Has the report sent by itself, once. */
function SentReport({ send }: { send(): void }) {
  // The effect below has no dependency list and runs after each render, so this ref is what limits
  // it to one send for as long as the component stays mounted.
  const isSent = useRef(false)
  useEffect(() => {
    if (!isSent.current) send()
    isSent.current = true
  })
  return null
}

const useStyles = makeStyles()(({ spacing }) => ({
  options: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: spacing(0, 1),
    marginBottom: spacing(1),
  },
}))
