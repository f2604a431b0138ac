/*
 * Draws one offer as a centred page, with the code and the description in the body and the buttons
 * and the terms link among the page's actions. Nothing is kept here: a press goes out through
 * `event`, as `buttonSelected` with the button's id or as `openTermsAndCondition` without data.
 * The props leave out `done`, so the view can't end itself.
 */
import { Button, Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PromotionView } from '#contracts/cards'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** One offer, with what the customer shows at the till. */
export function Promotion(props: Omit<ViewProps<PromotionView>, 'done'>) {
  // The order of `buttons` matters: the first is filled and the others are outlined, so with
  // `shops` before `later`, `shops` stands out. Without a text for the terms, their link isn't
  // drawn.
  const { promoBarcode, title, description, buttons, termsAndConditionsButton, event } = props
  const { classes } = useStyles()
  return (
    <Page
      title={title}
      isCentred
      classes={{ root: classes.container, title: classes.title }}
      actions={
        <>
          {buttons.map(({ id, strings }, index) => (
            <Button
              key={id}
              variant={index === 0 ? 'contained' : 'outlined'}
              className={classes.button}
              onClick={() => event('buttonSelected', { id })}
            >
              <Markup html={strings.caption} />
            </Button>
          ))}
          {termsAndConditionsButton && (
            <Link
              component="button"
              type="button"
              className={classes.terms}
              onClick={() => event('openTermsAndCondition')}
            >
              {termsAndConditionsButton}
            </Link>
          )}
        </>
      }
    >
      <Markup component="div" className={classes.barcode} html={promoBarcode} />
      <Markup component="p" className={classes.description} html={description} />
    </Page>
  )
}

/**
 * Rules left empty still give their elements a class name, labelled with `Promotion` and the
 * rule's name.
 */
const useStyles = makeStyles({ name: 'Promotion' })(({ palette, shape, spacing }) => ({
  container: {},
  title: {},
  /** Scanners need dark on light. */
  barcode: {
    maxWidth: '100%',
    padding: spacing(2, 3),
    borderRadius: shape.borderRadius,
    background: palette.common.white,
    color: palette.common.black,
    fontSize: '1.5rem',
    fontWeight: 700,
    letterSpacing: '0.1em',
    overflowWrap: 'anywhere',
    '& img, & svg': { display: 'block', maxWidth: '100%' },
  },
  description: { color: palette.text.secondary },
  button: {},
  terms: { minHeight: 44 },
}))
