import { Chip, Paper, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { QuotesView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CopyButton } from '../widgets/buttons/copy-button.tsx'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { ExplanationPage } from './explanation-page.tsx'

/** What the phone is worth, in each way to be paid, and the ways on. */
export function Quotes(props: ViewProps<QuotesView>) {
  const { quotes, quotesHeader, quotesExplainedCaption, quotesExplainedPrompt, actions, done, event } = props
  const { quotesReferenceCode: reference, eligibleBackgroundUri: picture } = props
  const { classes } = useStyles()
  const { copy, close } = useOwnWords()
  const [isExplained, explain] = useState(false)
  if (isExplained && quotesExplainedPrompt) {
    const { title, description, options } = quotesExplainedPrompt
    return (
      <ExplanationPage
        title={title}
        body={description}
        buttonCaption={options?.[0]?.caption || close}
        onClose={() => explain(false)}
      />
    )
  }
  const press = (id: string | undefined) => {
    if (!id) done(undefined)
    if (id === 'continue' || id === 'decline') event(id, id)
  }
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
      {quotes.length > 0 && (
        <Paper component="ul" elevation={0} className={classes.quotes}>
          {quotes.map(({ value, title, description }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: quotes have no names, and stay as they are
            <li key={index} className={classes.quote}>
              <Typography variant="h1" component="p" className={classes.value}>
                {value}
              </Typography>
              <Typography variant="h5" component="h3">
                {title}
              </Typography>
              <Typography className={classes.quoteDescription}>{description}</Typography>
            </li>
          ))}
        </Paper>
      )}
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
      {reference && (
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
      )}
    </Page>
  )
}

const useStyles = makeStyles({ name: 'Quotes' })(({ palette, shape, spacing }) => ({
  quotes: { margin: spacing(3, 0, 0), padding: spacing(0, 2.5), borderRadius: shape.borderRadius },
  quote: {
    padding: spacing(2, 0),
    listStyle: 'none',
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  value: { fontSize: 'min(2.5rem, 15vw)', color: palette.primary.main },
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
    fontSize: '1.25rem',
    fontWeight: 700,
    letterSpacing: '0.1em',
    overflowWrap: 'anywhere',
  },
}))
