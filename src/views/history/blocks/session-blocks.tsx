import { makeStyles } from 'tss-react/mui'
import { pickTimelineSectionProps, type TimelineBlockProps } from '../model/block-props.ts'
import { verdictOf } from '../model/session-facts.ts'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'
import { EligibilityAccordion } from '../sections/eligibility-accordion.tsx'
import { GradeAccordion } from '../sections/grade-accordion.tsx'
import { HealthcheckAccordion, HealthcheckComponent } from '../sections/healthcheck.tsx'
import { SuggestionsAccordion } from '../sections/suggestions-accordion.tsx'
import { TestsAccordion } from '../sections/tests-accordion.tsx'
import { Wipe } from '../sections/wipe.tsx'

type BlockProps = TimelineBlockProps & { defaultExpanded?: boolean }

export function TroubleshootSessionBlock({ defaultExpanded = false, ...props }: BlockProps) {
  const { minimalView, session, timelineViewables } = props
  const section = pickTimelineSectionProps(props)
  return (
    <div className={useTroubleshootStyles().classes.root}>
      <HealthcheckAccordion {...{ minimalView, session, timelineViewables, defaultExpanded }} />
      <TestsAccordion {...section} defaultExpanded={defaultExpanded} />
      <SuggestionsAccordion {...section} defaultExpanded={defaultExpanded} />
    </div>
  )
}

export function DiagnosticsSessionBlock(props: BlockProps) {
  const section = pickTimelineSectionProps(props)
  return (
    <div className={useDiagnosticsStyles().classes.root}>
      <TestsAccordion {...section} />
      <SuggestionsAccordion {...section} />
      <GradeAccordion {...section} />
    </div>
  )
}

export function EligibilitySessionBlock(props: BlockProps) {
  return (
    <div className={useEligibilityStyles().classes.root}>
      <EligibilityAccordion {...pickTimelineSectionProps(props)} results={props.session.eligibility} />
    </div>
  )
}

export function HealthcheckSessionBlock({ session: { healthcheck }, timelineViewables, minimalView }: BlockProps) {
  const { classes } = useHealthcheckStyles()
  if (!healthcheck?.length) return null
  return (
    <div className={classes.root}>
      <HealthcheckComponent data={healthcheck} timelineViewables={timelineViewables} minimalView={minimalView} />
    </div>
  )
}

/** It has but one section, which is open. */
export function WipeSessionBlock(props: BlockProps) {
  return <Wipe {...pickTimelineSectionProps(props)} defaultExpanded />
}

export function FlashSessionBlock({
  session: { sessionInfo, flashInfo },
  strings: { flash, sessionStateCaption },
  minimalView,
}: BlockProps) {
  const { classes } = useFlashStyles()
  if (!flash) return null
  const verdict = verdictOf(sessionInfo)
  const result = { success: flash.successResult, failure: flash.failureResult }
  const { preOsVersion, postOsVersion } = flashInfo ?? {}
  const steps = [
    [flash.resultTitle, verdict ? result[verdict] : sessionStateCaption.InProgress, verdict !== 'failure'],
    [flash.deviceTitle, `${flash.devicePrefix} ${preOsVersion ?? 'N/A'}`, preOsVersion],
    [flash.softwareTitle, `${flash.softwarePrefix} ${postOsVersion ?? 'N/A'}`, postOsVersion],
  ] as const
  return (
    <div>
      {steps.map(([title, description, isGood]) => (
        <TimelineAccordion
          key={title}
          title={title}
          description={description}
          overrideIcon={isGood ? 'done' : 'close'}
          minimalView={minimalView}
          additionalClassName={classes.noArrow}
        />
      ))}
    </div>
  )
}

// Themes reach each kind of session by its name.
const useTroubleshootStyles = makeStyles({ name: 'Troubleshoot' })({ root: {} })
const useDiagnosticsStyles = makeStyles({ name: 'Diagnostics' })({ root: {} })
const useEligibilityStyles = makeStyles({ name: 'Eligibility' })({ root: {} })
const useHealthcheckStyles = makeStyles({ name: 'Healthcheck' })({ root: {} })
const useFlashStyles = makeStyles({ name: 'Flash' })({
  noArrow: { pointerEvents: 'none', '& .MuiAccordionSummary-expandIconWrapper': { display: 'none' } },
})
