import { Chip, Paper, type Theme, Typography } from '@mui/material'
import type { OfferedQuote, OfferReference, QuotesExplanation } from '#contracts/trade-in'
import { CopyButton } from '../widgets/buttons/copy-button.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { ExplanationPage } from './explanation-page.tsx'

/** The rules of what an offer consists of. Each view that shows offers has them under its own name. */
export const offerStyles = ({ palette, shape, spacing }: Theme) =>
  ({
    quotes: { margin: spacing(3, 0, 0), padding: spacing(0, 2.5), borderRadius: shape.borderRadius },
    quote: {
      padding: spacing(2, 0),
      listStyle: 'none',
      '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
    },
    value: { fontSize: 'min(2.5rem, 15vw)', color: palette.primary.main },
    quoteText: {},
    quoteDescription: { color: palette.text.secondary },
    reference: { marginTop: spacing(2), padding: spacing(2.5), borderRadius: shape.borderRadius },
    referenceTitle: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1) },
    code: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'space-between',
      marginTop: spacing(1.5),
      padding: spacing(0.5, 1, 0.5, 2),
      border: `1px solid ${palette.divider}`,
      borderRadius: shape.borderRadius,
      /** Enlarged, it still fits on a line. */
      fontSize: 'min(1.25rem, 8vw)',
      fontWeight: 700,
      letterSpacing: '0.1em',
      overflowWrap: 'anywhere',
    },
  }) as const

export type OfferClasses = Record<keyof ReturnType<typeof offerStyles>, string>

/** What is paid, in each way to be paid. */
export function QuoteList({ quotes, classes }: { quotes: OfferedQuote[]; classes: OfferClasses }) {
  if (quotes.length === 0) return null
  return (
    <Paper component="ul" elevation={0} className={classes.quotes}>
      {quotes.map(({ value, title, description }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: quotes have no names, and stay as they are
        <li key={index} className={classes.quote}>
          <Typography variant="h1" component="p" className={classes.value}>
            {value}
          </Typography>
          <div className={classes.quoteText}>
            <Typography variant="h5" component="h3">
              {title}
            </Typography>
            <Typography className={classes.quoteDescription}>{description}</Typography>
          </div>
        </li>
      ))}
    </Paper>
  )
}

interface OfferExplanationProps {
  explanation: QuotesExplanation
  onClose(): void
  event(name: 'openLink', address: string): void
}

/** How the offer is meant. */
export function OfferExplanation({ explanation, onClose, event }: OfferExplanationProps) {
  const { description, ...content } = explanation
  const { close } = useOwnWords()
  return (
    <ExplanationPage
      {...content}
      body={description}
      buttonCaption={close}
      onClose={onClose}
      onLink={address => event('openLink', address)}
    />
  )
}

/** The code of the offer, to copy. */
export function ReferenceCode({ reference, classes }: { reference: OfferReference; classes: OfferClasses }) {
  const { copy } = useOwnWords()
  return (
    <Paper elevation={0} className={classes.reference}>
      <div className={classes.referenceTitle}>
        <Markup component="h3" variant="h4" html={reference.title} />
        {reference.expiration && <Chip size="small" label={reference.expiration} />}
      </div>
      <Markup component="p" className={classes.quoteDescription} html={reference.description} />
      <div className={classes.code}>
        <span>
          {reference.codeBeforeValue}
          {reference.code}
        </span>
        <CopyButton text={reference.code} label={copy} />
      </div>
    </Paper>
  )
}
