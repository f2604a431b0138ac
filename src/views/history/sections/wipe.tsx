/*
 * Tells whether a phone was erased and, if it was, whether that can be certified. wipeVerdict
 * settles the outcome, isCertified builds on it, and Wipe draws both, so the text and the
 * certificate cannot contradict each other. No verdict means that the wipe is still shown as in
 * progress.
 */
import { makeStyles } from 'tss-react/mui'
import type { WipeSession } from '#contracts/history'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { type Verdict, verdictOf } from '../model/session-facts.ts'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

/** Whether the phone was erased: as the wipe itself says or, where it says nothing, by how its session ended. */
export function wipeVerdict({ wipeInfo, sessionInfo }: WipeSession): Verdict | undefined {
  // Checking for a boolean lets null and undefined through to the session's state, while an
  // explicit false stands as a failure even if the session ended in success.
  if (typeof wipeInfo?.wipeSucceeded === 'boolean') return wipeInfo.wipeSucceeded ? 'success' : 'failure'
  return verdictOf(sessionInfo)
}

/** Whether nothing on the phone can be restored: cards that stayed in it are not erased. */
export function isCertified(session: WipeSession): boolean {
  // Only an explicit false withholds the certificate; where the check on cards is missing or null,
  // success is enough.
  return wipeVerdict(session) === 'success' && session.wipeInfo?.cardsRemovalValidation !== false
}

/** Whether a phone was erased, with the certificate for one that was. */
export function Wipe(props: TimelineSectionProps) {
  const { session, strings, timelineViewables, minimalView, defaultExpanded = false } = props
  const { classes } = useStyles()
  const wipe = timelineViewables?.wipe
  if (!wipe) return null
  const { caption, icon } = wipe
  const result = wipeVerdict(session)
  // Without a verdict the body holds just the in-progress text, under the more_horiz icon. With
  // one, the result is drawn if the viewables have captions, and the certificate joins it as a
  // second part.
  return (
    <TimelineAccordion
      title={wipe.title}
      description={wipe.description}
      islast
      overrideIcon={result ? { success: 'done', failure: 'close' }[result] : 'more_horiz'}
      minimalView={minimalView}
      panelProps={{ defaultExpanded }}
    >
      {!result && <Markup html={strings.sessionStateCaption.InProgress} />}
      {result && caption && (
        <div className={classes.parts}>
          <div className={classes.part}>
            <Icon icon={icon?.resultIcon[result]} classesIcon={classes[result]} materialProps={{ fontSize: 'large' }} />
            <Markup html={caption.result[result]} />
          </div>
          {isCertified(session) && (
            <div className={classes.part}>
              <Icon icon={icon?.certificationIcon} classesIcon={classes.certificate} />
              <Markup html={caption.certified} />
            </div>
          )}
        </div>
      )}
    </TimelineAccordion>
  )
}

/**
 * The names success and failure must match the values of Verdict, because Wipe looks them up as
 * classes[result]. The dividing line belongs to a part that follows another, so a result without a
 * certificate has none.
 */
const useStyles = makeStyles({ name: 'Wipe' })(({ breakpoints, palette, spacing }) => ({
  parts: {
    display: 'grid',
    gap: spacing(2),
    [breakpoints.up(768)]: {
      gridAutoFlow: 'column',
      justifyContent: 'start',
      '& > * + *': { maxWidth: 276, paddingInlineStart: spacing(2), borderInlineStart: `1px solid ${palette.divider}` },
    },
  },
  part: { display: 'flex', alignItems: 'center', gap: spacing(2) },
  success: { maxWidth: 66, maxHeight: 81, color: palette.success.main },
  failure: { maxWidth: 66, maxHeight: 81, color: palette.error.main },
  certificate: { maxWidth: 26, maxHeight: 36, color: palette.primary.main },
}))
