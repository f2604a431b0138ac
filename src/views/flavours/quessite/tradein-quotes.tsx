/*
 * Shows up to three panels from one list of quotes: what the phone may be worth, the active offer
 * with its code, and an expired offer. The list is searched by state, and a panel whose quote is
 * missing is left out. Only the active panel leads on, through a button that calls done. All three
 * grow into view over one second.
 */
import { Chip, Grow } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView, OnboardingQuote } from '#contracts/home'
import { QuoteState } from '#shared'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { CodeTicket } from './code-ticket.tsx'

/**
 * The texts and the two layout switches have the types of the onboarding view's input, so a change
 * in that contract shows up here when types are checked.
 */
interface TradeinQuotesProps
  extends Pick<OnBoardingView['input'], 'strings' | 'showDeviceFriendlyName' | 'showAlternateHistoryPanelStructure'> {
  quotes: OnboardingQuote[]
  done(): void
}

/** What the phone may be worth, the offer that holds with its code, and one that has run out. */
export function QuessiteTradeinQuotes(props: TradeinQuotesProps) {
  const { quotes, strings } = props
  const { classes } = useStyles()
  // Takes the first quote of a state, so a second one of the same state is ignored, and gives
  // undefined when there is none.
  const quoteOf = (type: QuoteState) => quotes.find(quote => quote.type === type)
  const initial = quoteOf(QuoteState.Initial)
  const active = quoteOf(QuoteState.Active)
  const expired = quoteOf(QuoteState.Expired)
  // With the title 'Up to £240' and the value '£240' the value line is left out, as the title
  // contains it. With the title 'Your phone' it is shown, and so it is when the title is missing.
  // The active panel also needs a reference code, or the whole panel is dropped. The expired title
  // falls back to the general quote title when it is missing or empty.
  return (
    <>
      {initial && (
        <Grow in timeout={1000}>
          <div className={classes.quoteSubject}>
            <Icon icon={initial.icon} classesIcon={classes.quoteSubjectIcon} />
            <div className={classes.quoteSubjectTextContainer}>
              <Markup component="h2" variant="h5" className={classes.quoteTitle} html={initial.title} />
              {/* Some titles name it already. */}
              {!initial.title?.includes(initial.value ?? '') && (
                <Markup component="p" variant="h1" className={classes.value} html={initial.value} />
              )}
              <Markup component="div" variant="body2" html={initial.description} />
            </div>
          </div>
        </Grow>
      )}
      {active?.referenceCode && <ActiveQuote {...props} quote={active} code={active.referenceCode} />}
      {expired && (
        <Grow in timeout={1000}>
          <div className={classes.uniqueCodeOverallContainerDisabled}>
            <div className={classes.uniqueCodeExplanationContainerDisabled}>
              <Markup
                component="h2"
                variant="h5"
                html={strings.on_boarding_expired_quote_title || strings.on_boarding_quote_title}
              />
              <Markup component="p" className={classes.uniqueCodeExplanationDisabled} html={expired.model} />
            </div>
            <Chip
              size="small"
              className={classes.uniqueCodeExpirationDaysDisabled}
              label={<Markup html={strings.on_boarding_expired_quote_caption} />}
            />
          </div>
        </Grow>
      )}
    </>
  )
}

/**
 * Gets the code as a prop of its own because the caller has already checked that it is there. That
 * gives CodeTicket a plain string, where quote.referenceCode may be undefined.
 */
function ActiveQuote(props: TradeinQuotesProps & { quote: OnboardingQuote; code: string }) {
  const { quote, code, strings, showDeviceFriendlyName, showAlternateHistoryPanelStructure, done } = props
  const { classes } = useStyles()
  // Made once and put in one of two places by showAlternateHistoryPanelStructure: in the row of
  // the title, or in the outer row beside title and description. Without expiresIn there is no
  // chip in either.
  const time = quote.expiresIn && (
    <Chip
      size="small"
      color="success"
      className={classes.uniqueCodeExpirationDays}
      label={<Markup html={quote.expiresIn} />}
    />
  )
  // showDeviceFriendlyName chooses the line under the title: the quote's description when it is
  // set, otherwise its model.
  return (
    <Grow in timeout={1000}>
      <div className={classes.uniqueCodeOverallContainer}>
        <div className={classes.uniqueCodeExplanationFlexContainer}>
          <div className={classes.uniqueCodeExplanationContainer}>
            <div className={classes.uniqueCodeExplanationFlexContainer}>
              <Markup component="h2" variant="h4" html={strings.on_boarding_quote_title} />
              {showAlternateHistoryPanelStructure && time}
            </div>
            <Markup
              component="div"
              className={classes.activeQuoteDescription}
              html={showDeviceFriendlyName ? quote.description : quote.model}
            />
          </div>
          {!showAlternateHistoryPanelStructure && time}
        </div>
        <Markup
          component="p"
          variant="body2"
          className={classes.uniqueCodeExplanation}
          html={strings.on_boarding_quote_unique_code_caption}
        />
        <CodeTicket code={code} icon={quote.icon} />
        <CustomMuiButton fullWidth variant="contained" className={classes.uniqueButton} onClick={done}>
          <Markup html={strings.on_boarding_quote_button_caption} />
        </CustomMuiButton>
      </div>
    </Grow>
  )
}

const useStyles = makeStyles({ name: 'TradeinQuotes' })(({ palette, spacing }) => {
  // The padding and corners shared by all three panels. Each spreads it first and adds its own
  // border or background, so a change here keeps them alike.
  const box = { padding: spacing(2), borderRadius: 12 }
  // The value's size is capped at 1.875rem and shrinks on narrow screens: with a root size of 16px
  // the cap is 30px, while a screen 240px wide gives 26.4px. uniqueCodeExplanationFlexContainer is
  // used twice in the active panel, once inside the other, so a change to it moves both rows.
  return {
    quoteSubject: {
      ...box,
      display: 'flex',
      alignItems: 'center',
      gap: spacing(2),
      border: `1px solid ${palette.info.main}`,
    },
    quoteSubjectIcon: { flexShrink: 0, width: 40, fontSize: 40, color: palette.info.main },
    quoteSubjectTextContainer: { flex: 1, minWidth: 0 },
    quoteTitle: { fontWeight: 700 },
    value: { fontSize: 'min(1.875rem, 11vw)', color: palette.info.main },
    uniqueCodeOverallContainer: {
      ...box,
      display: 'flex',
      flexDirection: 'column',
      gap: spacing(1.5),
      border: `2px solid ${palette.success.light}`,
    },
    uniqueCodeExplanationFlexContainer: {
      display: 'flex',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: spacing(1),
      justifyContent: 'space-between',
    },
    uniqueCodeExplanationContainer: {},
    uniqueCodeExpirationDays: {},
    activeQuoteDescription: {},
    uniqueCodeExplanation: { color: palette.text.secondary },
    uniqueButton: {},
    uniqueCodeOverallContainerDisabled: {
      ...box,
      display: 'flex',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing(1),
      background: palette.background.default,
      color: palette.text.secondary,
    },
    uniqueCodeExplanationContainerDisabled: {},
    uniqueCodeExplanationDisabled: {},
    uniqueCodeExpirationDaysDisabled: {},
  }
})
