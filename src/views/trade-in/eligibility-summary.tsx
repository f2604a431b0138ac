/*
 * Shows the outcome of an eligibility check in one of two ways. If the configuration brings its
 * own elements, they make up the whole page; otherwise the page is put together from a verdict, a
 * panel on what comes next and a row of buttons. Buttons end the view through `done` with a status
 * code, while links to the results and flow actions go out through `event` and leave the view
 * open.
 */
import { ButtonBase, Paper } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { EligibilitySummaryView } from '#contracts/trade-in'
import { EligibilityResult } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { DynamicElements, type PressedElement } from './dynamic-elements.tsx'

/**
 * Shared by the parts below, so the page can hand its props on whole and each part picks what it
 * needs.
 */
type Props = ViewProps<EligibilitySummaryView>

/** Whether the phone is eligible, why not, what comes next, and the ways on. */
export function EligibilitySummary(props: Props) {
  const { state, additionalContent, eligibleBackgroundUri, elements, done, event } = props
  const { classes, cx } = useStyles()
  const isEligible = state === EligibilityResult.Eligible
  // Either false, undefined or an address; only an eligible phone gets the background.
  const picture = isEligible && eligibleBackgroundUri
  // An element may carry both actions, and then the event goes out before the view is ended. Only
  // their presence counts: an empty object is enough, so doneAction: {} on the button 'continue'
  // calls done with the status code 'continue'.
  const press = ({ id = '', action: { doneAction, flowAction } }: PressedElement) => {
    if (flowAction) event('actionSelected', { id, action: flowAction })
    if (doneAction) done({ statusCode: id })
  }
  // Worked out before the branch, since both kinds of page use it. JSON.stringify puts the address
  // in quotes and escapes any quote within it, so brackets or spaces can't end the CSS url()
  // early.
  const look = {
    classes: { root: cx(classes.container, picture && classes.onPicture) },
    style: picture ? { backgroundImage: `url(${JSON.stringify(picture)})` } : undefined,
  }
  // Any list takes over, even an empty one, and then the verdict, the panel, the actions and the
  // retry button are not drawn.
  if (elements) {
    return (
      <Page {...look}>
        <DynamicElements elements={elements} onHandleClick={press} />
      </Page>
    )
  }
  // All of this content is optional; the defaults let the page draw with the verdict alone.
  const { title, icon, steps = [], actions = [] } = additionalContent ?? {}
  // Actions don't count, because they stand in the page's button row and not in the panel. Content
  // with only a 'close' action therefore gets a button but no empty box.
  const hasMore = Boolean(title || icon || steps.length > 0)
  return (
    <Page
      {...look}
      actions={
        <>
          <RetryButton {...props} />
          {actions.map(({ id, type, strings }) => (
            <CustomButton
              key={id}
              variant={type === 'primary' ? 'contained' : 'outlined'}
              color={type === 'primary' && !isEligible ? 'secondary' : 'primary'}
              onClick={() => done({ statusCode: id })}
            >
              <Markup html={strings.caption} />
            </CustomButton>
          ))}
        </>
      }
    >
      <Verdict {...props} />
      {hasMore && (
        <Paper elevation={0} className={classes.panel}>
          <Markup component="h3" variant="h4" className={classes.panelTitle} html={title} />
          {icon && <Icon icon={icon} classesIcon={classes.panelIcon} />}
          {steps.map((step, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
            <div key={index}>
              <Markup component="h4" variant="h5" html={step.title} />
              <Markup component="p" className={classes.stepBody} html={step.body} />
            </div>
          ))}
        </Paper>
      )}
    </Page>
  )
}

/** The verdict in words, if the words are those for the verdict. */
function Verdict({ state, eligibilityMessage: message, ...props }: Props) {
  // State and message shape must agree: an eligible phone needs a message with `title`, an
  // ineligible one a message with `message`. The `in` checks also narrow the union for TypeScript.
  // Any other pair, or another state, shows no verdict.
  const { classes } = useStyles()
  if (state === EligibilityResult.Eligible && 'title' in message) {
    return (
      <VerdictText {...props} className={classes.eligible} title={message.title} text={message.description}>
        {message.icon && <Icon icon={message.icon} classesIcon={classes.icon} />}
      </VerdictText>
    )
  }
  if (state === EligibilityResult.Ineligible && 'message' in message) {
    return (
      <VerdictText {...props} title={message.message} text={message.reason}>
        {message.icon && <Icon icon={message.icon} classesIcon={classes.failIcon} />}
      </VerdictText>
    )
  }
  return null
}

/**
 * One shape for both verdicts, so the caller maps either message onto title and text and passes
 * the icon as children, in the colour that fits.
 */
interface VerdictTextProps extends Pick<Props, 'showResults' | 'strings' | 'event'> {
  title: string
  text?: string | undefined
  className?: string
  children: ReactNode
}

/**
 * Opening the results only raises an event; whoever listens decides what to show next. The strings
 * may be absent, hence the default.
 */
function VerdictText({ title, text, className, children, showResults, strings = {}, event }: VerdictTextProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.verdict, className)}>
      {children}
      <Markup component="h2" variant="h1" html={title} />
      <Markup component="div" className={classes.description} html={text} />
      {showResults && (
        <ButtonBase className={classes.results} onClick={() => event('summaryResults', null)}>
          {strings.eligibility_summary_test_details_recommendations_caption}
          <Icon icon={{ icon: 'chevron_right' }} />
        </ButtonBase>
      )}
    </div>
  )
}

function RetryButton({ state, eligibilityMessage: message, done }: Props) {
  // Three conditions for a retry: the phone was refused, the message is of that kind, and it has a
  // caption for the button. 'retry' travels the same way as the ids of the other actions, so an
  // action with that id would look the same to the receiver.
  if (state !== EligibilityResult.Ineligible || !('message' in message) || !message.retryButtonCaption) return null
  return (
    <CustomButton variant="contained" onClick={() => done({ statusCode: 'retry' })}>
      {message.retryButtonCaption}
    </CustomButton>
  )
}

/**
 * Both icon classes set width, height and fontSize alike, so that a picture and a font glyph come
 * out at the same size.
 */
const useStyles = makeStyles({ name: 'EligibilitySummary' })(({ palette, shape, spacing }) => ({
  container: {},
  onPicture: { backgroundSize: 'cover', backgroundPosition: 'center' },
  verdict: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(3, 0),
    textAlign: 'center',
  },
  eligible: {},
  icon: { width: 72, height: 72, fontSize: 72, color: palette.success.main },
  failIcon: { width: 72, height: 72, fontSize: 72, color: palette.error.main },
  description: { color: palette.text.secondary },
  results: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    width: '100%',
    minHeight: 48,
    marginTop: spacing(1),
    padding: spacing(1, 0),
    borderBlock: `1px solid ${palette.divider}`,
    font: 'inherit',
    textAlign: 'start',
  },
  panel: { display: 'grid', gap: spacing(2), padding: spacing(2.5), borderRadius: shape.borderRadius },
  panelTitle: { paddingBottom: spacing(1.5), borderBottom: `1px solid ${palette.divider}` },
  panelIcon: { justifySelf: 'center', fontSize: 48, maxWidth: '100%', color: palette.primary.main },
  stepBody: { color: palette.text.secondary },
}))
