/*
 * Draws the section with an offer's reference: what to do, until when, and the code as a ticket,
 * with an optional button that copies it. The button and the ticket's own copy control exclude
 * each other, so the code is offered for copying in one way. The price styles exported beside it
 * start from `offerStyles`; a key repeated here replaces the whole rule of that name and is not
 * merged with it.
 */
import { Chip, type Theme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { OfferReference } from '#contracts/trade-in'
import { offerStyles } from '../../trade-in/offer-parts.tsx'
import { useCopying } from '../../widgets/buttons/copy-button.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { kitSettings } from '../../widgets/kit-settings.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { CodeTicket } from './code-ticket.tsx'

/** Prices in large figures, with what they are for beside them. */
export const priceStyles = (theme: Theme) =>
  ({
    ...offerStyles(theme),
    quotes: { margin: 0, padding: 0 },
    quote: {
      display: 'flex',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: theme.spacing(0.5, 2),
      padding: theme.spacing(2, 0),
      listStyle: 'none',
      '&:not(:last-child)': { borderBottom: `1px solid ${theme.palette.divider}` },
    },
    value: { minWidth: '4em', fontSize: 'min(2.25rem, 14vw)', color: theme.palette.primary.main },
    quoteText: { flex: '1 1 130px', minWidth: 0 },
  }) as const

/** The code by which the offer is found again, with what to do with it. */
export function OfferCode({ reference }: { reference: OfferReference }) {
  const { title, description, expiration, code, codeBeforeValue, codeAfterValue, copyButton } = reference
  const { classes, cx } = useStyles()
  // The instructions' box depends on the literal text `<ol>` in the description; an `ol` tag with
  // attributes does not match. Without a code, the words before and after it go too, as does the
  // copy button. The button gets `code` after the spread of its configuration, so that it copies
  // the same code as the ticket shows.
  return (
    <section className={classes.section}>
      <div className={cx(description?.includes('<ol>') && classes.instructions)}>
        <div className={classes.titleRow}>
          <Markup component="h3" variant="h4" html={title} />
          {expiration && <Chip size="small" label={<Markup html={expiration} />} />}
        </div>
        <Markup component="div" className={classes.description} html={description} />
      </div>
      {code && (
        <>
          <Markup component="p" variant="h4" html={codeBeforeValue} />
          <CodeTicket code={code} hidesCopy={copyButton !== undefined} />
          <Markup component="p" variant="h4" html={codeAfterValue} />
          {copyButton && <CopyCaption {...copyButton} code={code} />}
        </>
      )}
    </section>
  )
}

/** Copies the code, as configuration words and colours it. */
function CopyCaption({ code, caption, ...look }: NonNullable<OfferReference['copyButton']> & { code: string }) {
  // `caption` and `code` are taken out beforehand, so `look` holds just what `kitSettings` turns
  // into button props. The icon follows `isCopied`, while the caption stays the same.
  const { isCopied, copy } = useCopying(code)
  return (
    <CustomMuiButton
      {...kitSettings(look)}
      startIcon={<Icon icon={{ icon: isCopied ? 'check' : 'contentCopy' }} />}
      onClick={copy}
    >
      <Markup html={caption} />
    </CustomMuiButton>
  )
}

/**
 * The list's indent is set on the inline start, so that its numbers keep their room in scripts
 * that run from right to left.
 */
const useStyles = makeStyles({ name: 'OfferCode' })(({ palette, spacing }) => ({
  section: { display: 'flex', flexDirection: 'column', gap: spacing(1.5), marginTop: spacing(2) },
  titleRow: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing(1),
  },
  description: { color: palette.text.secondary, '& ol': { margin: spacing(1, 0, 0), paddingInlineStart: spacing(3) } },
  /** What to do, in steps, stands apart from the code that it is about. */
  instructions: { padding: spacing(2), borderRadius: 12, background: palette.background.default },
}))
