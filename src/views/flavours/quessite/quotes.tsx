/*
 * Shows a trade-in offer on a card: the quotes, an optional button that opens an explanation, the
 * code to keep and one button for each action. Presses leave through two callbacks, done for an
 * action without an id and event for the two ids it knows. The explanation is local state, and
 * while it is open the card behind it is inert, so focus and clicks can't reach it.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { QuotesView } from '#contracts/trade-in'
import type { ViewProps } from '../../display/view-props.ts'
import { QuoteList } from '../../trade-in/offer-parts.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { kitSettings } from '../../widgets/kit-settings.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { CardPage } from './card-page.tsx'
import { Explanation } from './explanation.tsx'
import { OfferCode, priceStyles } from './offer-code.tsx'

/** What the phone is worth, with the code to keep and the ways on. */
export function QuessiteQuotes(props: ViewProps<QuotesView>) {
  const { quotes, quotesHeader, quotesExplainedCaption, quotesExplainedPrompt, actions, done, event } = props
  const { quotesReferenceCode: reference, eligibleBackgroundUri: picture } = props
  const { classes } = useStyles()
  const [isExplained, explain] = useState(false)
  // At most one of the two branches runs, since a missing id can't equal either name. An id other
  // than 'continue' or 'decline' does nothing, so a new action has to be added here before its
  // button works.
  const press = (id: string | undefined) => {
    if (!id) done(undefined)
    if (id === 'continue' || id === 'decline') event(id, id)
  }
  // JSON.stringify puts the picture's address in double quotes and escapes quotes inside it, so
  // spaces or brackets in the address don't end the CSS url() early.
  return (
    <>
      <div inert={isExplained}>
        <CardPage
          title={quotesHeader?.title}
          subtitle={quotesHeader?.description}
          classes={{ root: classes.container, actions: classes.actions }}
          style={picture ? { background: `center / cover url(${JSON.stringify(picture)})` } : undefined}
          actions={actions.map(({ id, caption, ...look }) => (
            <CustomMuiButton key={id ?? caption} variant="contained" {...kitSettings(look)} onClick={() => press(id)}>
              <Markup html={caption} />
            </CustomMuiButton>
          ))}
        >
          <QuoteList quotes={quotes} classes={classes} />
          {quotesExplainedCaption && quotesExplainedPrompt && (
            <CustomMuiButton
              fullWidth
              className={classes.explain}
              onClick={() => {
                explain(true)
                event('explainOpen', null)
              }}
            >
              <Markup html={quotesExplainedCaption} />
            </CustomMuiButton>
          )}
          {reference && <OfferCode reference={reference} />}
        </CardPage>
      </div>
      {isExplained && quotesExplainedPrompt && (
        <Explanation content={quotesExplainedPrompt} onClose={() => explain(false)} />
      )}
    </>
  )
}

const useStyles = makeStyles({ name: 'Quotes' })(theme => ({
  ...priceStyles(theme),
  container: {},
  explain: { borderRadius: 0, borderBottom: `1px solid ${theme.palette.divider}` },
  actions: { flexFlow: 'row wrap', justifyContent: 'flex-end', '& > *': { flex: '1 0 auto' } },
}))
