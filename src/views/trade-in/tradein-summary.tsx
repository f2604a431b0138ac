/*
 * Shows the outcome of a trade-in: for an eligible phone its quotes and codes, otherwise the
 * reason and a way to try again. TradeinSummary holds one piece of state, opened, and returns one
 * of four pages by it and the input: the explanation, the codes, the voucher layout or the plain
 * summary. Summary gets open to switch to the first two, and they get leave to come back. Its
 * actions go out as events with their id, while a retry goes through done.
 */
import { Alert, Paper } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TradeinAction, TradeinSummaryView } from '#contracts/trade-in'
import { EligibilityResult, QuotesStatusCode } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { PromotionBanner } from '../home/on-boarding/promotion-banner.tsx'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { ScannableCode } from '../widgets/codes/scannable-code.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { OfferExplanation, offerStyles, QuoteList, ReferenceCode } from './offer-parts.tsx'
import { TradeinVoucher } from './tradein-voucher.tsx'

type Props = ViewProps<TradeinSummaryView>

/** What the phone is worth and the code for it, or why we can't take it. */
export function TradeinSummary(props: Props) {
  const { quotesExplainedPrompt: explanation, scannableView, state, useVoucherLayout, event } = props
  // Undefined means that neither page is open. TradeinVoucher isn't handed open, so only Summary
  // sets a page here.
  const [opened, open] = useState<'explanation' | 'codes'>()
  const leave = () => open(undefined)
  // Asking for the explanation as well as the flag lets the view fall through to the summary if
  // new props no longer carry it; the codes page below does the same with scannableView.
  if (opened === 'explanation' && explanation) {
    return <OfferExplanation explanation={explanation} onClose={leave} event={event} />
  }
  if (opened === 'codes' && scannableView) return <CodesPage {...props} onClose={leave} />
  // The voucher layout is for eligible phones; a refused one gets the plain summary even with
  // useVoucherLayout set.
  if (state === EligibilityResult.Eligible && useVoucherLayout) return <TradeinVoucher {...props} />
  return <Summary {...props} open={open} />
}

interface SummaryProps extends Props {
  open(page: 'explanation' | 'codes'): void
}

/**
 * Takes open out of the props so that the rest can be spread into Offer and ActionButton. It reads
 * eligibilityMessage by state: title, description and icon when eligible, message, reason and
 * retryButtonCaption when not.
 */
function Summary({ open, ...props }: SummaryProps) {
  const { additionalContent, eligibilityMessage: message, eligibleBackgroundUri, scannableView, state } = props
  const { restrictionMessage, done } = props
  const { classes, cx } = useStyles()
  const isEligible = state === EligibilityResult.Eligible
  // The background picture is for eligible phones only. JSON.stringify quotes its address, so that
  // a space or bracket can't break the url().
  const picture = isEligible && eligibleBackgroundUri
  const { title, icon, steps = [], actions } = additionalContent
  // The panel needs a title, an icon or at least one step. With steps [] and nothing else, as for
  // a refused phone with only a Close action, this is false and no empty box is drawn.
  const hasMore = Boolean(title || icon || steps.length > 0)
  return (
    <Page
      classes={{ root: cx(classes.container, picture && classes.onPicture) }}
      style={picture ? { backgroundImage: `url(${JSON.stringify(picture)})` } : undefined}
      actions={
        <>
          {restrictionMessage && (
            <Alert severity="info" icon={false} className={classes.restriction}>
              {restrictionMessage}
            </Alert>
          )}
          {!isEligible && message.retryButtonCaption && (
            <CustomButton variant="contained" onClick={() => done({ statusCode: QuotesStatusCode.Retry })}>
              <Markup html={message.retryButtonCaption} />
            </CustomButton>
          )}
          {actions.map(action => (
            <ActionButton key={action.id} {...props} action={action} />
          ))}
        </>
      }
    >
      <div className={cx(classes.message, isEligible ? classes.eligible : classes.ineligible)}>
        {isEligible && <Icon icon={message.icon} classesIcon={classes.icon} />}
        <Markup component="h1" variant="h1" html={isEligible ? message.title : message.message} />
        <Markup
          component="div"
          className={classes.description}
          html={isEligible ? message.description : message.reason}
        />
      </div>
      <Offer {...props} onExplain={() => open('explanation')} />
      {isEligible && scannableView && (
        <CustomButton fullWidth variant="outlined" className={classes.below} onClick={() => open('codes')}>
          <Markup html={scannableView.showCodesButtonCaption} />
        </CustomButton>
      )}
      {hasMore && (
        <Paper elevation={0} className={classes.panel}>
          <Markup component="h2" variant="h4" className={classes.panelTitle} html={title} />
          {icon && <Icon icon={icon} classesIcon={classes.panelIcon} />}
          {steps.map((step, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
            <div key={index}>
              <Markup component="h3" variant="h5" html={step.title} />
              <Markup component="p" className={classes.description} html={step.body} />
            </div>
          ))}
        </Paper>
      )}
    </Page>
  )
}

function ActionButton({ action, state, event }: Props & { action: TradeinAction }) {
  // Filled only for a primary action that isn't set to outlined; all others are outlined. A
  // primary one turns to the secondary colour when the phone isn't eligible: type 'primary' with a
  // refused phone gives contained and secondary, no type gives outlined and primary.
  const { id, type, variant, strings } = action
  return (
    <CustomButton
      variant={type === 'primary' && variant !== 'outlined' ? 'contained' : 'outlined'}
      color={type === 'primary' && state !== EligibilityResult.Eligible ? 'secondary' : 'primary'}
      onClick={() => event('action', { actionId: id })}
    >
      <Markup html={strings.caption} />
    </CustomButton>
  )
}

/** What is paid, how that is meant, the code for it, and the way on. */
function Offer(props: Props & { onExplain(): void }) {
  const { quotes = [], quotesHeader, quotesExplainedCaption, quotesExplainedPrompt, quoteFourthOption: fourth } = props
  const { bonusPerOffer, quotesReferenceCode: reference, quotesHideButton, additionalContent, onExplain, event } = props
  const { classes } = useStyles()
  // The first action is repeated right below the offer, as well as among the page's actions,
  // unless quotesHideButton is set. The test uses props.quotes since the defaulted quotes would be
  // truthy even when none came. With actions continue and close, first is continue; with no
  // actions it is undefined and no button is drawn.
  const [first] = props.quotes && !quotesHideButton ? additionalContent.actions : []
  // onExplain swaps the page inside TradeinSummary; the event reports it to the flow.
  const explain = () => {
    onExplain()
    event('explainOpen', null)
  }
  return (
    <>
      {quotesHeader && (
        <div className={classes.header}>
          <Markup component="h2" variant="h3" html={quotesHeader.title} />
          <Markup component="p" className={classes.quoteDescription} html={quotesHeader.description} />
        </div>
      )}
      <QuoteList quotes={quotes} classes={classes} />
      {quotesExplainedCaption && fourth && (
        <Paper elevation={0} className={classes.fourth}>
          <Icon icon={fourth.icon} />
          <div>
            <Markup component="h3" variant="h5" html={fourth.title} />
            <Markup component="p" className={classes.quoteDescription} html={fourth.description} />
          </div>
        </Paper>
      )}
      {quotesExplainedCaption && quotesExplainedPrompt && (
        <CustomButton onClick={explain}>
          <Markup html={quotesExplainedCaption} />
        </CustomButton>
      )}
      {bonusPerOffer && (
        <div className={classes.below}>
          <PromotionBanner content={bonusPerOffer} />
        </div>
      )}
      {reference && <ReferenceCode reference={reference} classes={classes} />}
      {first && (
        <div className={classes.wayOn}>
          <ActionButton {...props} action={first} />
        </div>
      )}
    </>
  )
}

/** The codes that a store's scanner reads. */
function CodesPage({ scannableView, event, onClose }: Props & { onClose(): void }) {
  const { classes } = useStyles()
  // TradeinSummary renders this page only with a scannableView; the empty object is there because
  // the type still allows none.
  const { title, description, scannableCodes = [], backButtonCaption, doneButtonCaption } = scannableView ?? {}
  // The back capture and the Back button get the same onClose, which leads to the summary. The
  // done button only sends its action and leaves opened as it is.
  useClosedByBack(onClose)
  return (
    <Page
      title={title}
      subtitle={description}
      actions={
        <>
          <CustomButton variant="contained" onClick={() => event('action', { actionId: QuotesStatusCode.Continue })}>
            <Markup html={doneButtonCaption} />
          </CustomButton>
          <CustomButton variant="outlined" onClick={onClose}>
            <Markup html={backButtonCaption} />
          </CustomButton>
        </>
      }
    >
      <Paper elevation={0} className={classes.panel}>
        {scannableCodes.map(code => (
          <ScannableCode key={code.caption ?? code.code} {...code} />
        ))}
      </Paper>
    </Page>
  )
}

/**
 * offerStyles comes first, so an entry below with the same name replaces the shared one. It
 * supplies classes for QuoteList and ReferenceCode, which get them through Offer, and
 * quoteDescription, which isn't set here.
 */
const useStyles = makeStyles({ name: 'TradeinSummary' })(theme => {
  const { palette, shape, spacing } = theme
  return {
    ...offerStyles(theme),
    container: {},
    onPicture: { backgroundSize: 'cover', backgroundPosition: 'center' },
    message: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1), textAlign: 'center' },
    eligible: {},
    ineligible: { paddingTop: spacing(3) },
    icon: { width: 56, height: 56, fontSize: 56, color: palette.success.main, [lowScreen]: { display: 'none' } },
    description: { color: palette.text.secondary },
    header: { marginTop: spacing(3) },
    below: { marginTop: spacing(2) },
    wayOn: { display: 'grid', marginTop: spacing(2) },
    fourth: {
      display: 'flex',
      gap: spacing(2),
      marginTop: spacing(2),
      padding: spacing(2.5),
      borderRadius: shape.borderRadius,
    },
    panel: {
      display: 'grid',
      gap: spacing(2),
      marginTop: spacing(3),
      padding: spacing(2.5),
      borderRadius: shape.borderRadius,
    },
    panelTitle: { paddingBottom: spacing(1.5), borderBottom: `1px solid ${palette.divider}` },
    panelIcon: { justifySelf: 'center', fontSize: 48, maxWidth: '100%', color: palette.primary.main },
    restriction: { justifyContent: 'center' },
  }
})
