import { Paper } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TradeinSummaryView } from '#contracts/trade-in'
import { EligibilityResult, inOrder, QuoteState, QuotesStatusCode } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { DynamicElements, type PressedElement } from '../../trade-in/dynamic-elements.tsx'
import { CustomButton } from '../../widgets/buttons/custom-button.tsx'
import { ScannableCode } from '../../widgets/codes/scannable-code.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { kitSettings } from '../../widgets/kit-settings.ts'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

type Props = ViewProps<TradeinSummaryView>

/** The end of a sale as a receipt: the price, what was checked, the codes for it and numbered steps. */
export function HalvoriteTradeinSummary(props: Props) {
  const { eligibilityMessage: message, eligibleBackgroundUri: picture, state, done } = props
  const { classes } = useStyles()
  if (state === EligibilityResult.Eligible) {
    return (
      <Page
        classes={{ root: classes.container, content: classes.content }}
        style={picture ? { background: `center / cover url(${JSON.stringify(picture)})` } : undefined}
        actions={<ActionButtons {...props} />}
      >
        <Offer {...props} />
        <Paper elevation={0} className={classes.panel}>
          <Results {...props} />
          <Codes {...props} />
          <NextSteps {...props} />
        </Paper>
      </Page>
    )
  }
  const { title, steps = [], elements = [] } = props.additionalContent
  return (
    <Page
      classes={{ root: classes.container, content: classes.content }}
      actions={
        <>
          {message.retryButtonCaption && (
            <ActionButton
              variant="contained"
              caption={message.retryButtonCaption}
              restriction={props.restrictionMessage}
              onPress={() => done({ statusCode: QuotesStatusCode.Retry })}
            />
          )}
          <ActionButtons {...props} />
        </>
      }
    >
      <div className={classes.refusal}>
        <Markup component="h1" variant="h1" html={message.message} />
        <Markup component="div" className={classes.quiet} html={message.reason} />
      </div>
      {(title || steps.length > 0 || elements.length > 0) && (
        <Paper elevation={0} className={classes.panel}>
          <NextSteps {...props} />
        </Paper>
      )}
    </Page>
  )
}

/** The price of the phone, in large figures. */
function Offer({ quotes = [], quotesHeader, quotesReferenceCode, quoteFourthOption: fourth }: Props) {
  const { classes } = useStyles()
  const offer = quotes.find(({ type }) => type === QuoteState.Active)
  return (
    <Paper elevation={0} className={classes.offer}>
      <div className={classes.row}>
        <Markup component="h1" variant="h3" html={quotesHeader?.title} />
        <Markup component="p" className={classes.value} html={offer?.value} />
      </div>
      <Markup component="p" variant="body2" html={quotesReferenceCode?.expiration} />
      {offer?.model && (
        <p className={classes.model}>
          {offer.model} {offer.capacity && `${offer.capacity}GB`}
        </p>
      )}
      <Markup component="div" html={quotesHeader?.description} />
      {fourth && (
        <div className={classes.fourth}>
          <Icon icon={fourth.icon} classesIcon={classes.fourthIcon} />
          <div className={classes.row}>
            <div>
              <Markup component="h2" variant="h5" html={fourth.title} />
              <Markup component="div" variant="body2" html={fourth.description} />
            </div>
            <Markup component="p" variant="h4" html={fourth.price} />
          </div>
        </div>
      )}
    </Paper>
  )
}

/** How the phone did in each check. */
function Results({ eligibilityResults: results }: Props) {
  const { classes } = useStyles()
  if (!results) return null
  const { title, description, icons, steps } = results
  const iconOf = (result: string | undefined) =>
    result === 'pass' || result === 'fail' ? { icon: icons[result], look: classes[result] } : { icon: icons.skip }
  return (
    <section className={classes.section}>
      <Markup component="h2" variant="h4" html={title} />
      <Markup component="div" className={classes.quiet} html={description} />
      <ul className={classes.list}>
        {steps.map(({ name, result, caption }, index) => {
          const { icon, look = classes.quiet } = iconOf(result)
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: the checks have no ids, and stay as they are
            <li key={index} className={classes.check}>
              <Icon icon={icon} classesIcon={look} />
              <div>
                <Markup component="p" html={name} />
                {typeof caption === 'object' ? (
                  <Icon icon={caption} />
                ) : (
                  <Markup component="p" variant="body2" className={classes.quiet} html={caption} />
                )}
              </div>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

/** What our people scan. */
function Codes({ scannableView, quotesReferenceCode }: Props) {
  const { classes } = useStyles()
  if (!scannableView) return null
  return (
    <section className={classes.section}>
      <div className={classes.row}>
        <Markup component="h2" variant="h4" html={scannableView.title} />
        <Markup component="p" variant="body2" className={classes.quiet} html={quotesReferenceCode?.expiration} />
      </div>
      <Markup component="div" className={classes.quiet} html={scannableView.description} />
      {scannableView.scannableCodes.map(code => (
        <ScannableCode key={code.caption ?? code.code} {...code} />
      ))}
    </section>
  )
}

function NextSteps({ additionalContent, event }: Props) {
  const { classes } = useStyles()
  const { title, steps = [], elements = [] } = additionalContent
  const known = inOrder(elements.filter(({ type }) => type === 'Typography' || type === 'Button'))
  const press = ({ id = '', action: { doneAction, flowAction } }: PressedElement) => {
    if (doneAction) event('doneAction', String(doneAction))
    if (flowAction) event('flowAction', { id, ...(flowAction as { type: string }) })
  }
  return (
    <section className={classes.section}>
      <Markup component="h2" variant="h4" html={title} />
      {steps.length > 0 && (
        <ol className={classes.list}>
          {steps.map((step, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
            <li key={index} className={classes.step}>
              <span className={classes.number}>{`0${index + 1}.`}</span>
              <div>
                <Markup component="h3" variant="h5" html={step.title} />
                <Markup component="p" variant="body2" className={classes.quiet} html={step.body} />
              </div>
            </li>
          ))}
        </ol>
      )}
      {known.length > 0 && <DynamicElements elements={known} onHandleClick={press} />}
    </section>
  )
}

function ActionButtons({ additionalContent: { actions }, restrictionMessage, event }: Props) {
  return actions.map(({ id, type, variant = type === 'primary' ? 'contained' : 'outlined', strings }) => (
    <ActionButton
      key={id}
      variant={variant}
      caption={strings.caption}
      restriction={id === QuotesStatusCode.Retry ? restrictionMessage : undefined}
      onPress={() => event('action', { actionId: id })}
    />
  ))
}

interface ActionButtonProps {
  variant: string
  caption: string | undefined
  restriction: string | undefined
  onPress(): void
}

/** Who can't try again yet reads how long that takes. */
function ActionButton({ variant, caption, restriction, onPress }: ActionButtonProps) {
  const { classes } = useStyles()
  return (
    <div>
      <CustomButton fullWidth {...kitSettings({ variant })} disabled={Boolean(restriction)} onClick={onPress}>
        <Markup html={caption} />
      </CustomButton>
      <Markup component="p" role="status" variant="body2" className={classes.quiet} html={restriction} />
    </div>
  )
}

const useStyles = makeStyles({ name: 'TradeinSummary' })(({ palette, shape, spacing, typography }) => {
  const column = { display: 'flex', flexDirection: 'column', gap: spacing(1) } as const
  const divided = { borderTop: `1px dashed ${palette.grey[400]}` }
  return {
    container: {},
    content: { '&&&': { gap: spacing(2), paddingTop: spacing(4) } },
    row: {
      display: 'flex',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      justifyContent: 'space-between',
      gap: spacing(0.5, 2),
    },
    quiet: { color: palette.text.secondary },
    refusal: { ...column, padding: spacing(2, 0), textAlign: 'center' },
    /** Torn off at the bottom, as receipts are. */
    offer: {
      ...column,
      padding: spacing(3, 2.5, 4),
      borderRadius: `${shape.borderRadius}px ${shape.borderRadius}px 0 0`,
      mask: 'conic-gradient(from -45deg at bottom, transparent, #000 1deg 89deg, transparent 90deg) center / 16px 100%',
    },
    value: { fontSize: 'min(2.75rem, 15vw)', fontWeight: 700, lineHeight: 1.1, color: palette.success.main },
    model: { margin: 0, fontWeight: 700 },
    fourth: {
      ...column,
      marginTop: spacing(1),
      paddingTop: spacing(2),
      ...divided,
    },
    fourthIcon: { alignSelf: 'center', maxWidth: 48, fontSize: 40, color: palette.primary.main },
    panel: { ...column, gap: spacing(3), padding: spacing(3, 2.5), borderRadius: shape.borderRadius },
    section: { ...column, gap: spacing(1.5), '& + &': { paddingTop: spacing(3), ...divided } },
    list: { margin: 0, padding: 0, listStyle: 'none' },
    check: {
      display: 'flex',
      gap: spacing(1.5),
      padding: spacing(1.5, 0),
      borderBottom: `1px solid ${palette.divider}`,
    },
    pass: { color: palette.success.main },
    fail: { color: palette.error.main },
    step: {
      display: 'flex',
      gap: spacing(2),
      padding: spacing(1.5, 0),
      '& + &': { borderTop: `1px solid ${palette.divider}` },
    },
    number: {
      fontSize: typography.h3.fontSize,
      lineHeight: 1.2,
      fontVariantNumeric: 'tabular-nums',
      color: palette.primary.main,
    },
  }
})
