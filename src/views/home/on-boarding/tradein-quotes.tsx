/*
 * Lays out up to three boxes, one for each state a trade-in quote can be in, and leaves out a box
 * whose quote is absent or hidden. The quotes are sorted out by type on each render and nothing is
 * kept in state. The active quote has the most to show, so it goes to a component of its own,
 * which passes its code on to a read-only field with a copy button. The only way back to the
 * caller is done, called by the button in the active box.
 */
import { Button, Chip, InputAdornment, Paper, TextField, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView, OnboardingQuote } from '#contracts/home'
import { QuoteState } from '#shared'
import { CopyButton } from '../../widgets/buttons/copy-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'

type OnBoardingInput = OnBoardingView['input']

interface TradeinQuotesProps
  extends Pick<OnBoardingInput, 'strings' | 'hideQuotes' | 'showActiveQuoteMissingRefCode' | 'hideReferenceCode'> {
  quotes: OnboardingQuote[]
  done(): void
}

/** What the customer was offered for their old phone: a first estimate, an offer that stands and one that has run out. */
export function TradeinQuotes(props: TradeinQuotesProps) {
  // The empty default lets quoteOf call includes when no list of hidden quotes was given.
  const { quotes, hideQuotes = [], showActiveQuoteMissingRefCode, strings } = props
  const { classes } = useStyles()
  // Takes the first quote of a type, so a second one of the same type is not shown. A type in
  // hideQuotes gives undefined however many quotes there are: with hideQuotes holding
  // QuoteState.Expired, expired is undefined and its box is left out.
  const quoteOf = (type: QuoteState) => quotes.find(quote => quote.type === type && !hideQuotes.includes(type))
  const initial = quoteOf(QuoteState.Initial)
  const active = quoteOf(QuoteState.Active)
  const expired = quoteOf(QuoteState.Expired)
  return (
    <div className={classes.container}>
      {initial && (
        <div className={classes.initial}>
          <Icon icon={initial.icon} classesIcon={classes.icon} />
          <Markup component="h2" variant="h5" className={classes.title} html={initial.title} />
          <Markup component="p" variant="h2" className={classes.quoteValue} html={initial.value} />
          <Markup component="div" variant="body2" className={classes.desc} html={initial.description} />
        </div>
      )}
      {active && (active.referenceCode || showActiveQuoteMissingRefCode) && <ActiveQuote {...props} quote={active} />}
      {expired && (
        <Paper elevation={0} className={classes.expired}>
          <Markup
            component="h2"
            variant="h5"
            className={classes.title}
            html={strings.on_boarding_expired_quote_title}
          />
          <Typography component="p" variant="inherit" className={classes.expiredText}>
            {expired.model}
          </Typography>
          <Chip size="small" label={<Markup html={strings.on_boarding_expired_quote_caption} />} />
        </Paper>
      )}
    </div>
  )
}

/**
 * Drawn only for an active quote that has a reference code, or for one without when
 * showActiveQuoteMissingRefCode is set, so referenceCode may be missing here.
 */
function ActiveQuote({ quote, strings, hideReferenceCode, done }: TradeinQuotesProps & { quote: OnboardingQuote }) {
  const { classes } = useStyles()
  const { description, expiresIn, referenceCode, icon } = quote
  // Caption and field both hang on this one value, so they come and go together. The parent tested
  // the quote's own referenceCode, not this: with a code 'AB1' and hideReferenceCode set, the box
  // still stands with its description and button, only without the code.
  const code = hideReferenceCode ? undefined : referenceCode
  return (
    <div className={classes.active}>
      <Markup component="h2" variant="h5" className={classes.title} html={strings.on_boarding_quote_title} />
      <Markup component="div" className={classes.activeText} html={description} />
      {code && (
        <Markup
          component="p"
          variant="body2"
          className={classes.codeText}
          html={strings.on_boarding_quote_unique_code_caption}
        />
      )}
      {expiresIn && (
        <Chip size="small" color="success" className={classes.activeChip} label={<Markup html={expiresIn} />} />
      )}
      {code && <ReferenceCode code={code} icon={icon} />}
      <Button fullWidth variant="contained" className={classes.btn} onClick={done}>
        <Markup html={strings.on_boarding_quote_button_caption} />
      </Button>
    </div>
  )
}

/** The code that the customer gives elsewhere, with a button that copies it. */
function ReferenceCode({ code, icon }: { code: string; icon: OnboardingQuote['icon'] }) {
  const { classes } = useStyles()
  // The field has no visible label, so its name for screen readers comes from these words, as does
  // the label of the copy button.
  const words = useOwnWords()
  return (
    <TextField
      fullWidth
      disabled
      value={code}
      className={classes.code}
      slotProps={{
        htmlInput: { 'aria-label': words.code },
        input: {
          endAdornment: (
            <InputAdornment position="end">
              <CopyButton edge="end" text={code} label={words.copy} icon={icon} />
            </InputAdornment>
          ),
        },
      }}
    />
  )
}

const useStyles = makeStyles({ name: 'TradeinQuotes' })(({ palette, spacing }) => {
  // The frame that all three boxes share; each adds its own border and alignment. Without "as
  // const" flexDirection would widen to string, which the style types don't accept.
  const box = {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(1),
    padding: spacing(2),
    borderRadius: 16,
  } as const
  // Keys with an empty object set no rules, but the components above read them as classes, so they
  // can't be dropped alone.
  return {
    container: { display: 'flex', flexDirection: 'column', gap: spacing(2) },
    initial: { ...box, alignItems: 'center', border: `1px solid ${palette.info.main}`, textAlign: 'center' },
    icon: { maxWidth: 48, maxHeight: 48 },
    title: {},
    quoteValue: { textAlign: 'center' },
    desc: { color: palette.text.secondary },
    active: { ...box, alignItems: 'flex-start', border: `1px solid ${palette.success.light}` },
    activeText: {},
    activeChip: {},
    /** It can't be changed, but has to be read. */
    code: { '& input.Mui-disabled': { WebkitTextFillColor: palette.text.primary } },
    codeText: { color: palette.text.secondary },
    btn: { marginTop: spacing(1) },
    expired: { ...box, alignItems: 'flex-start', border: `1px solid ${palette.divider}` },
    expiredText: { color: palette.text.secondary },
  }
})
