/*
 * Shows the outcome of a trade-in check as a page with a success or refusal text on top and a card
 * below for the offer, further steps and actions. The outer component holds the one piece of
 * state, which explanation is open, and hands Summary the callbacks that open it. Summary splits
 * the work between Success or Refusal above and Offer inside the card. Buttons that end the view
 * call done with a status code, while opening an explanation or following a link in it only
 * reports an event.
 */
import { Alert, Chip, Divider, Paper } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TradeinAction, TradeinSummaryView } from '#contracts/trade-in'
import { EligibilityResult, QuotesStatusCode } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { PromotionBanner } from '../../home/on-boarding/promotion-banner.tsx'
import { QuoteList } from '../../trade-in/offer-parts.tsx'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { pageMargin } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { Explanation } from './explanation.tsx'
import { ground } from './ground.ts'
import { OfferCode, priceStyles } from './offer-code.tsx'

type Props = ViewProps<TradeinSummaryView>

/** Celebrates what the phone is worth, or says why nothing, and leads on from a card with all that belongs to it. */
export function QuessiteTradeinSummary(props: Props) {
  const { partialQuotesPrompt, quotesExplainedPrompt, done, event } = props
  // One value covers both explanations, so they can't be open at the same time.
  const [opened, open] = useState<'explanation' | 'partialQuotes'>()
  // Turns the opened name into its content: 'explanation' gives quotesExplainedPrompt,
  // 'partialQuotes' gives partialQuotesPrompt, and nothing opened gives undefined. If the prompt
  // itself is undefined, nothing is drawn and the page stays usable, since inert depends on this
  // content and not on the name.
  const explanation = opened === 'explanation' ? quotesExplainedPrompt : opened && partialQuotesPrompt
  const close = () => open(undefined)
  // Ends the summary with the same status as the retry button of a refusal.
  const retry = () => done({ statusCode: QuotesStatusCode.Retry })
  // Closing either explanation only returns to the page. Choosing an option differs: under
  // 'partialQuotes' it ends the summary with Retry, under 'explanation' it just closes.
  return (
    <>
      <div inert={explanation !== undefined}>
        <Summary
          {...props}
          onExplain={() => {
            open('explanation')
            event('explainOpen', null)
          }}
          onFindOut={() => {
            open('partialQuotes')
            event('retryScreenOpen', null)
          }}
        />
      </div>
      {explanation && (
        <Explanation
          content={explanation}
          onClose={close}
          onChoose={opened === 'partialQuotes' ? retry : close}
          onLink={address => event('openLink', address)}
        />
      )}
    </>
  )
}

/**
 * The two ways to open an explanation, kept apart from the view's props because the state behind
 * them lives in the outer component.
 */
interface SummaryProps extends Props {
  onExplain(): void
  onFindOut(): void
}

/**
 * onExplain is taken out here because only Offer uses it, and it is handed over by name. The rest,
 * with onFindOut in it, is spread on to the parts below.
 */
function Summary({ onExplain, ...props }: SummaryProps) {
  const { additionalContent, eligibleBackgroundUri, quotes, state } = props
  const { classes, cx } = useStyles()
  const isEligible = state === EligibilityResult.Eligible
  // The picture belongs to an offer, so a refusal ignores it even when the address is set. Both
  // cases keep the page's own class for their ground.
  const picture = isEligible && eligibleBackgroundUri
  const { title, icon, steps = [], actions } = additionalContent
  // With no quotes, title, icon or steps, the card is drawn without shadow or background, so that
  // actions left on their own don't sit in a box. One step is enough to bring the box back.
  const isBare = !quotes && !title && !icon && steps.length === 0
  // The offer has the first of them already.
  const below = quotes ? actions.slice(1) : actions
  // Without quotes Offer draws no action button, so the card lists every action. The steps and
  // buttons come after Offer, which keeps the price and its main action on top.
  return (
    <Page
      classes={{
        root: cx(classes.container, isEligible ? classes.eligible : classes.ineligible),
        content: classes.wrapper,
      }}
      style={picture ? { backgroundImage: `url(${JSON.stringify(picture)})` } : undefined}
    >
      {isEligible ? <Success {...props} /> : <Refusal {...props} />}
      <Paper elevation={isBare ? 0 : 3} className={cx(classes.stepsBox, isBare && classes.withoutBox)}>
        <Offer {...props} onExplain={onExplain} />
        {title && (
          <div className={classes.additionContentTitleContainer}>
            <Markup component="h2" variant="h4" html={title} />
            <Divider />
          </div>
        )}
        <Icon icon={icon} classesIcon={classes.icon} />
        {steps.map((step, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
          <div key={index} className={classes.stepsDividerContainer}>
            <Markup component="h3" variant="h5" html={step.title} />
            <Markup component="p" className={classes.quoteDescription} html={step.body} />
          </div>
        ))}
        {below.length > 0 && (
          <div className={classes.additionalActionsContent}>
            {below.map(action => (
              <ActionButton key={action.id} {...props} action={action} />
            ))}
          </div>
        )}
      </Paper>
    </Page>
  )
}

/**
 * The button needs both a caption and partialQuotesPrompt, because pressing it opens that prompt
 * and would otherwise show nothing.
 */
function Success(props: Omit<SummaryProps, 'onExplain'>) {
  const { eligibilityMessage: message, partialQuotesPrompt, onFindOut } = props
  const { classes } = useStyles()
  return (
    <div className={classes.topText}>
      <Icon icon={message.icon} classesIcon={classes.icon} />
      <Markup component="h1" variant="h1" className={classes.messageTitle} html={message.title} />
      <Markup component="div" className={classes.messageDesc} html={message.description} />
      <Restriction {...props} />
      {message.buttonCaption && partialQuotesPrompt && (
        <CustomMuiButton
          fullWidth
          variant="outlined"
          color="inherit"
          className={classes.findOutMore}
          onClick={onFindOut}
        >
          <Markup html={message.buttonCaption} />
        </CustomMuiButton>
      )}
    </div>
  )
}

/**
 * Reads message and reason from eligibilityMessage, where Success reads title and description.
 * Both buttons end the summary, the cross with Close and the other with Retry, and the second
 * appears only when it has a caption.
 */
function Refusal(props: Props) {
  const { eligibilityMessage: message, done } = props
  const { classes, cx } = useStyles()
  // 'topTextDark' is a fixed class name next to the generated one, so it stays the same for style
  // sheets outside this component.
  return (
    <div className={cx(classes.refusal, 'topTextDark')}>
      <CloseButton className={classes.closeBtn} onClick={() => done({ statusCode: QuotesStatusCode.Close })} />
      <Markup component="h1" variant="h1" className={classes.messageTitle} html={message.message} />
      <Markup component="div" className={classes.messageDesc} html={message.reason} />
      <Restriction {...props} />
      {message.retryButtonCaption && (
        <CustomMuiButton
          fullWidth
          variant="contained"
          className={classes.findOutMore}
          onClick={() => done({ statusCode: QuotesStatusCode.Retry })}
        >
          <Markup html={message.retryButtonCaption} />
        </CustomMuiButton>
      )}
    </div>
  )
}

/** How long the customer has to wait to try again. */
function Restriction({ restrictionMessage }: Pick<Props, 'restrictionMessage'>) {
  const { classes } = useStyles()
  if (!restrictionMessage) return null
  // The message is rendered as plain text, so tags in it would show as typed, unlike the texts
  // that go through Markup.
  return (
    <Alert severity="info" className={classes.restriction}>
      {restrictionMessage}
    </Alert>
  )
}

/** Every one of them ends the summary. */
function ActionButton({ action, state, done }: Props & { action: TradeinAction }) {
  // The action's id is passed on as the status code, so whoever receives done tells the buttons
  // apart by it.
  const { classes } = useStyles()
  const { id, type, variant, strings } = action
  // A primary action is filled unless its variant says outlined; any other type is outlined
  // whatever its variant. Filled buttons take the primary colour for an eligible phone and the
  // secondary one otherwise, while outlined ones stay primary in both cases.
  const isFilled = type === 'primary' && variant !== 'outlined'
  return (
    <CustomMuiButton
      fullWidth
      disableElevation
      variant={isFilled ? 'contained' : 'outlined'}
      color={isFilled && state !== EligibilityResult.Eligible ? 'secondary' : 'primary'}
      className={isFilled ? '' : classes.secondaryButton}
      onClick={() => done({ statusCode: id })}
    >
      <Markup html={strings.caption} />
    </CustomMuiButton>
  )
}

/** What is paid, how that is meant, the code for it and the way on. */
function Offer(props: Props & { onExplain(): void }) {
  const {
    additionalContent,
    quotes,
    quotesHeader,
    quotesExplainedCaption,
    quoteFourthOption: fourth,
    onExplain,
  } = props
  // isAlternate outranks showQuotesHeadlinesOnly: with both set the full list is shown. It also
  // leaves out the promotion and swaps the OfferCode for PlainCode.
  const { bonusPerOffer, quotesReferenceCode: reference, useAlternateQuoteSummaryStructure: isAlternate } = props
  const { classes } = useStyles()
  // Drawn here only when there are quotes. With three actions and quotes, this one follows the
  // price and Summary lists the other two; without quotes, Summary lists all three. The two
  // conditions have to change together, or an action shows twice or not at all.
  const [first] = additionalContent.actions
  // The fourth option sits within the block of quotesExplainedCaption, so without that caption it
  // isn't shown even when it is given.
  return (
    <>
      {quotesHeader && (
        <div className={classes.topContainer}>
          <Markup component="h2" variant="h3" html={quotesHeader.title} />
          <Markup component="p" className={classes.quoteDescription} html={quotesHeader.description} />
        </div>
      )}
      {quotes &&
        (props.showQuotesHeadlinesOnly && !isAlternate ? (
          <Headlines quotes={quotes} />
        ) : (
          <QuoteList quotes={quotes} classes={classes} />
        ))}
      {bonusPerOffer && !isAlternate && (
        <div className={classes.promotionBannerContainer}>
          <PromotionBanner content={bonusPerOffer} />
        </div>
      )}
      {quotesExplainedCaption && (
        <>
          {fourth && (
            <div className={classes.fourthQuote}>
              <Icon icon={fourth.icon} />
              <div className={classes.fourthQuoteHeadlines}>
                <Markup component="h3" variant="h5" html={fourth.title} />
                <Markup component="div" className={classes.quoteDescription} html={fourth.description} />
              </div>
            </div>
          )}
          <CustomMuiButton fullWidth onClick={onExplain}>
            <Markup html={quotesExplainedCaption} />
          </CustomMuiButton>
          <Divider />
        </>
      )}
      {reference && (isAlternate ? <PlainCode {...props} /> : <OfferCode reference={reference} />)}
      {/* Some themes show it here, too. */}
      <Markup component="div" className={classes.finalAssessment} html={reference?.description} />
      {quotes && first && (
        <div className={classes.additionalActionsContent}>
          <ActionButton {...props} action={first} />
        </div>
      )}
    </>
  )
}

/** One price for all ways to be paid. */
function Headlines({ quotes }: { quotes: NonNullable<Props['quotes']> }) {
  const { classes } = useStyles()
  // The price is the first value that isn't empty: quotes worth nothing given, £240 and £215 show
  // £240. The titles are all listed beside it, so this layout suits quotes that share one price.
  return (
    <div className={classes.quotesPriceHeadlines}>
      <p className={classes.qPrice}>{quotes.find(({ value }) => value)?.value}</p>
      <ul className={classes.q}>
        {quotes.map(({ title }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: quotes have no names, and stay as they are
          <li key={index}>{title}</li>
        ))}
      </ul>
    </div>
  )
}

/** The code as a line to read out. */
function PlainCode({ quotesReferenceCode: reference }: Props) {
  // Offer has already checked the reference, but its type still allows undefined here, hence the
  // optional access.
  const { classes } = useStyles()
  // The expiry and description don't depend on the code. The title goes with the code, so without
  // a code neither of them appears.
  return (
    <div className={classes.expirationContainer}>
      {reference?.expiration && <Chip size="small" className={classes.chip} label={reference.expiration} />}
      <Markup component="p" className={classes.referenceCodeDescription} html={reference?.description} />
      {reference?.code && (
        <div className={classes.orderNumberContainer}>
          <Markup component="h3" variant="h4" html={reference.title} />
          <span className={classes.orderNumber}>{reference.code}</span>
        </div>
      )}
    </div>
  )
}

const useStyles = makeStyles({ name: 'TradeinSummary' })(theme => {
  const { palette, spacing, typography } = theme
  const success = ground(theme, 'success')
  // The const assertion keeps 'column' a literal type. As a plain string it would not fit
  // flexDirection once it is spread into the styles below.
  const column = { display: 'flex', flexDirection: 'column' } as const
  // priceStyles comes first, so an entry of the same name below replaces it. In eligible, size and
  // position serve the picture that Summary sets inline. In the promotion container, borderWidth
  // has to follow border, because the shorthand would reset it and draw all four sides. A step
  // gets its line only when another step stands right before it. The price is capped at 3rem: with
  // a root size of 16px that is 48px, reached at a width of 300px, while 250px gives 40px.
  return {
    ...priceStyles(theme),
    container: {},
    eligible: { ...success, backgroundSize: 'cover', backgroundPosition: 'center' },
    ineligible: {},
    wrapper: { '&&&': { gap: spacing(3), padding: `${spacing(4)} ${pageMargin('text', 12)}` } },
    topText: { ...column, alignItems: 'center', gap: spacing(1), padding: spacing(0, 2), textAlign: 'center' },
    refusal: { ...column, gap: spacing(1), padding: spacing(0, 1) },
    closeBtn: { alignSelf: 'flex-end', margin: spacing(-2, -1, 0, 0) },
    messageTitle: {},
    messageDesc: {},
    findOutMore: { maxWidth: 480, marginTop: spacing(1) },
    restriction: {},
    icon: { alignSelf: 'center', maxWidth: '100%', fontSize: 64 },
    stepsBox: { ...column, gap: spacing(2), padding: spacing(3, 2.5), borderRadius: 24 },
    withoutBox: { padding: spacing(0, 1), background: 'none' },
    topContainer: {},
    additionContentTitleContainer: { ...column, gap: spacing(1.5), marginTop: spacing(1) },
    stepsDividerContainer: { '& + &': { paddingTop: spacing(2), borderTop: `1px solid ${palette.divider}` } },
    additionalActionsContent: { ...column, gap: spacing(1), marginTop: spacing(1) },
    secondaryButton: { background: palette.background.paper },
    quotesPriceHeadlines: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 3) },
    qPrice: { margin: 0, fontSize: 'min(3rem, 16vw)', fontWeight: 700, lineHeight: 1.1, color: palette.primary.main },
    q: { margin: 0, padding: 0, fontWeight: 700, listStyle: 'none' },
    promotionBannerContainer: {
      padding: spacing(2, 0),
      border: `1px solid ${palette.divider}`,
      borderWidth: '1px 0',
    },
    fourthQuote: {
      display: 'flex',
      gap: spacing(2),
      paddingTop: spacing(2),
      borderTop: `1px solid ${palette.divider}`,
    },
    fourthQuoteHeadlines: { flex: 1, minWidth: 0 },
    finalAssessment: { display: 'none' },
    expirationContainer: { ...column, gap: spacing(1) },
    chip: { alignSelf: 'flex-end' },
    referenceCodeDescription: { color: palette.text.secondary },
    orderNumberContainer: { display: 'flex', flexWrap: 'wrap', alignItems: 'baseline', gap: spacing(0.5, 1) },
    orderNumber: { fontSize: typography.h4.fontSize, fontWeight: 600, overflowWrap: 'anywhere' },
  }
})
