/*
 * Builds the closing screen of a check from cards: the verdict with its follow-up steps, the
 * customer reference, and one card for each promotion. Most parts appear only if their data is
 * there. Pressing the close button or an action ends the view through done with a status code,
 * while the row that leads to the test details only sends an event. The verdict, the copyable
 * value and the action buttons are small components of their own, fed from the same props.
 */
import { ButtonBase, Paper, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { EligibilitySummaryView, SummaryAction } from '#contracts/trade-in'
import { EligibilityResult, EligibilityStringKey, EligibilitySummaryExit, formatDate, sessionTime } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { useCopying } from '../../widgets/buttons/copy-button.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { pageMargin } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { CodeTicket } from './code-ticket.tsx'
import { ground } from './ground.ts'

type Props = ViewProps<EligibilitySummaryView>

/** How a check ended, what comes next, and the number by which our people find it. A card for each. */
export function QuessiteEligibilitySummary(props: Props) {
  const { additionalContent, promotions = [], strings = {}, timeline, valueToCopy, done, event } = props
  const { eligibleBackgroundUri: picture, useBackgroundImage, showResults } = props
  const { classes } = useStyles()
  // The fallback covers null as well as undefined. Without additional content there are no steps
  // and no actions, so both parts vanish from the first card.
  const { title, steps = [], actions = [] } = additionalContent ?? {}
  // An empty reference counts as none, and its whole card is then left out, heading and
  // description included.
  const reference = timeline?.eligibility?.customerReference
  // The picture needs both an address and the flag. As an inline style it overrides the coloured
  // band of the container class; otherwise style stays undefined and the band shows.
  // JSON.stringify puts the address in double quotes and escapes those inside it, so a space or
  // bracket does not end the url() early. Promotions use their caption as the React key, so
  // captions have to differ from each other.
  return (
    <Page
      classes={{ root: classes.container, content: classes.wrapper }}
      style={
        picture && useBackgroundImage ? { background: `center / cover url(${JSON.stringify(picture)})` } : undefined
      }
    >
      <div className={classes.top}>
        <Markup
          component="h1"
          variant="h3"
          className={classes.title}
          html={strings[EligibilityStringKey.EligibilitySummaryTitle]}
        />
        <CloseButton className={classes.closeBtn} onClick={() => done({ statusCode: EligibilitySummaryExit.Close })} />
      </div>
      <Paper elevation={3} className={classes.card}>
        <Message {...props} />
        {valueToCopy && <ValueToCopy {...valueToCopy} />}
        {showResults && (
          <ButtonBase className={classes.suggestionContainer} onClick={() => event('summaryResults', null)}>
            <span className={classes.suggestionTitle}>
              {strings[EligibilityStringKey.EligibilitySummaryTestDetailsRecommendationsCaption]}
            </span>
            <Icon icon={{ icon: 'chevron_right' }} classesIcon={classes.suggestionIcon} />
          </ButtonBase>
        )}
        {steps.length > 0 && (
          <div className={classes.additionalContentBox}>
            <Markup component="h3" variant="h5" className={classes.bold} html={title} />
            <ol className={classes.list}>
              {steps.map((step, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
                <li key={index} className={classes.listItem}>
                  <Markup component="div" variant="h5" html={step.title} />
                  <Markup component="div" className={classes.normal} html={step.body} />
                </li>
              ))}
            </ol>
          </div>
        )}
        <Actions actions={actions} done={done} />
      </Paper>
      {reference && (
        <Paper elevation={3} className={classes.card}>
          <Markup
            component="h3"
            variant="h5"
            html={strings[EligibilityStringKey.EligibilitySummaryCustomerReferenceCaption]}
          />
          <CodeTicket code={reference} />
          <Markup
            component="p"
            className={classes.normal}
            html={strings[EligibilityStringKey.EligibilitySummaryCustomerReferenceDescription]}
          />
        </Paper>
      )}
      {promotions.map(({ caption, imageUri, actions: ways = [] }) => (
        <Paper key={caption} elevation={3} className={classes.card}>
          {imageUri && <img src={imageUri} alt="" className={classes.externalContentImageHolder} />}
          <Typography component="h3" variant="h4">
            {caption}
          </Typography>
          <Actions actions={ways} done={done} />
        </Paper>
      ))}
    </Page>
  )
}

/** The verdict, with the day of the check. */
function Message({
  state,
  eligibilityMessage: message,
  showResults,
  strings = {},
  timeline,
  timelineViewables,
}: Props) {
  const { classes, cx } = useStyles()
  // Any state other than Eligible gets the error colour on the icon, not just an outright refusal.
  const isEligible = state === EligibilityResult.Eligible
  // The message comes in two shapes, told apart by the presence of the title key. One with a title
  // gives title and description; the other gives its message as the heading, followed by
  // extendedMessage or, if that is empty, by reason.
  const [title, description] =
    'title' in message
      ? [message.title, message.description]
      : [message.message, message.extendedMessage || message.reason]
  const caption = strings[EligibilityStringKey.EligibilitySummaryDateCaption]
  // The fallback applies only to a missing format: with ?? an empty string would be passed on as
  // it is.
  const pattern = timelineViewables?.dateFormat ?? 'DD/MM/YYYY'
  // Without session info the && stops before sessionTime is called, and there is no date. The line
  // is drawn only if showResults, the caption and the date are all there, so neither a caption
  // without a date nor a date without a caption appears.
  const date = timeline?.sessionInfo && formatDate(sessionTime(timeline.sessionInfo, 'firstTime'), pattern)
  return (
    <div className={classes.messageContainer}>
      <Icon icon={message.icon} classesIcon={cx(classes.messageHeaderIcon, !isEligible && classes.refused)} />
      <Markup component="h2" variant="h2" className={classes.messageInfo} html={title} />
      {showResults && caption && date && (
        <Typography variant="body2" className={classes.messageDate}>
          {caption}: {date}
        </Typography>
      )}
      <Markup component="div" className={classes.messageDescription} html={description} />
    </div>
  )
}

/** A value with a button that copies it, but not the words that follow it. */
function ValueToCopy({ value, valueAfter, buttonCaption }: NonNullable<Props['valueToCopy']>) {
  const { classes } = useStyles()
  // The hook gets the value alone, while the ticket shows it with valueAfter attached. For a value
  // of "AB12" followed by " in store" the ticket reads "AB12 in store" and the button copies
  // "AB12". The ticket's own button is hidden because it would copy the whole text. The flag
  // isCopied switches the icon to a check mark.
  const { isCopied, copy } = useCopying(value)
  return (
    <div className={classes.code}>
      <CodeTicket hidesCopy code={`${value}${valueAfter ?? ''}`} />
      <CustomMuiButton
        variant="contained"
        startIcon={<Icon icon={{ icon: isCopied ? 'check' : 'contentCopy' }} />}
        onClick={copy}
      >
        {buttonCaption}
      </CustomMuiButton>
    </div>
  )
}

/**
 * Serves both the follow-up actions and those of each promotion. The host receives nothing but the
 * id of the pressed action as the status code, so two promotions that use the same id cannot be
 * told apart there.
 */
function Actions({ actions, done }: Pick<Props, 'done'> & { actions: SummaryAction[] }) {
  const { classes } = useStyles()
  // The card is a flex column with a gap, where even an empty box would add one more gap; null
  // adds none. The check stands after the hook, which has to run on every render.
  if (actions.length === 0) return null
  // Only the type "primary" gives a filled button in the primary colour. Every other type is drawn
  // outlined in the secondary one.
  return (
    <div className={classes.additionalContentActions}>
      {actions.map(({ id, type, strings }) => (
        <CustomMuiButton
          key={id}
          fullWidth
          disableElevation
          variant={type === 'primary' ? 'contained' : 'outlined'}
          color={type === 'primary' ? 'primary' : 'secondary'}
          onClick={() => done({ statusCode: id })}
        >
          <Markup html={strings.caption} />
        </CustomMuiButton>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'EligibilitySummary' })(theme => {
  const { palette, spacing } = theme
  // The two colours are used together: the background fills the band at the top of the page, and
  // the text colour goes to the row that lies on it. The close button inherits that colour, so a
  // change of the band needs no change there.
  const { backgroundColor, color } = ground(theme)
  // With as const, "column" keeps its literal type. As a plain string it would not fit what
  // flexDirection accepts once spread into the rules below.
  const column = { display: 'flex', flexDirection: 'column' } as const
  // The second gradient stop at 0 is moved up to the first, which gives the band a hard edge at
  // 144px. The negative margins of the promotion picture cancel the padding of its card: with a
  // spacing unit of 8px, that is -24px against 24px at the top and -20px against 20px at the
  // sides. The hidden overflow of the card then cuts the picture to the rounded corners. If the
  // padding changes, those margins have to follow.
  return {
    container: { background: `linear-gradient(${backgroundColor} 144px, transparent 0) ${palette.background.default}` },
    wrapper: { '&&&': { gap: spacing(2), padding: `${spacing(1)} ${pageMargin('text', 12)} ${spacing(3)}` } },
    top: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingInlineStart: spacing(1),
      color,
    },
    title: { flex: 1, minWidth: 0 },
    closeBtn: { marginInlineStart: 'auto', color: 'inherit' },
    card: { ...column, gap: spacing(2), padding: spacing(3, 2.5), borderRadius: 24, overflow: 'hidden' },
    messageContainer: { ...column, alignItems: 'center', gap: spacing(1), textAlign: 'center' },
    messageHeaderIcon: { width: 64, fontSize: 64, color: palette.success.main },
    refused: { color: palette.error.main },
    messageInfo: {},
    messageDate: { color: palette.text.secondary },
    messageDescription: { alignSelf: 'stretch', textAlign: 'start' },
    code: { ...column, gap: spacing(1) },
    suggestionContainer: {
      display: 'flex',
      justifyContent: 'space-between',
      minHeight: 48,
      padding: spacing(1, 0),
      borderBlock: `1px solid ${palette.divider}`,
      font: 'inherit',
      textAlign: 'start',
    },
    suggestionTitle: {},
    suggestionIcon: { color: palette.primary.main },
    additionalContentBox: { ...column, gap: spacing(1.5) },
    bold: { fontWeight: 700 },
    normal: { color: palette.text.secondary },
    list: { ...column, gap: spacing(1.5), margin: 0, paddingInlineStart: spacing(3) },
    listItem: { paddingInlineStart: spacing(0.5), '&::marker': { fontWeight: 700, color: palette.primary.main } },
    additionalContentActions: { ...column, gap: 15 },
    externalContentImageHolder: {
      alignSelf: 'stretch',
      maxWidth: 'none',
      maxHeight: 180,
      margin: spacing(-3, -2.5, 0),
      objectFit: 'cover',
    },
  }
})
