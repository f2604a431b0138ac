/*
 * Shows the quotes for a phone with their actions, and swaps the whole page for an explanation
 * when asked. The swap is local state: the explain button sets it and onClose of OfferExplanation
 * clears it, while choices leave through done or event. QuoteList and ReferenceCode get their
 * classes from here, built from the shared offerStyles under this view's own name.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { QuotesView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { OfferExplanation, offerStyles, QuoteList, ReferenceCode } from './offer-parts.tsx'

/** What the phone is worth, in each way to be paid, and the ways on. */
export function Quotes(props: ViewProps<QuotesView>) {
  const { quotes, quotesHeader, quotesExplainedCaption, quotesExplainedPrompt, actions, done, event } = props
  const { quotesReferenceCode: reference, eligibleBackgroundUri: picture } = props
  const { classes } = useStyles()
  const [isExplained, explain] = useState(false)
  // Without a prompt the page stays, even if the flag is set, since there would be nothing to
  // show.
  if (isExplained && quotesExplainedPrompt) {
    return <OfferExplanation explanation={quotesExplainedPrompt} onClose={() => explain(false)} event={event} />
  }
  // An action without an id ends the view with no answer; 'continue' and 'decline' go out as
  // events named after the id.
  const press = (id: string | undefined) => {
    if (!id) done(undefined)
    if (id === 'continue' || id === 'decline') event(id, id)
  }
  // JSON.stringify puts quotes round the picture's address, so that a space or bracket in it can't
  // end the url() early.
  return (
    <Page
      title={quotesHeader?.title}
      subtitle={quotesHeader?.description}
      style={picture ? { background: `center / cover url(${JSON.stringify(picture)})` } : undefined}
      actions={actions.map(({ id, caption, variant }) => (
        <CustomButton
          key={id ?? caption}
          variant={variant === 'outlined' || variant === 'text' ? variant : 'contained'}
          onClick={() => press(id)}
        >
          <Markup html={caption} />
        </CustomButton>
      ))}
    >
      <QuoteList quotes={quotes} classes={classes} />
      {quotesExplainedCaption && quotesExplainedPrompt && (
        <CustomButton
          onClick={() => {
            explain(true)
            event('explainOpen', null)
          }}
        >
          <Markup html={quotesExplainedCaption} />
        </CustomButton>
      )}
      {reference && <ReferenceCode reference={reference} classes={classes} />}
    </Page>
  )
}

const useStyles = makeStyles({ name: 'Quotes' })(offerStyles)
