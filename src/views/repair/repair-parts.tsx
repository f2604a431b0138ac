import { Button, Card, Chip, Typography } from '@mui/material'
import type { MouseEvent } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { RepairPart, RepairPartsView } from '#contracts/repair'
import type { ViewProps } from '../display/view-props.ts'
import { kitSettings } from '../widgets/kit-settings.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** What the repair of a phone costs, and the ways on from there. */
export function RepairParts(props: ViewProps<RepairPartsView>) {
  const { parts, currency, actions = [], description, deviceFriendlyName, event } = props
  const { classes } = useStyles()

  /** Some links are actions of the journey. All others are left to the text. */
  function hearActions(press: MouseEvent): void {
    const link = press.target instanceof Element && press.target.closest('a[actionid]')
    if (!link) return
    press.preventDefault()
    event('action', { actionId: link.getAttribute('actionid') ?? '' })
  }

  return (
    <Page
      actions={
        actions.length > 0 &&
        actions.map(({ id, caption, buttonProps }, index) => (
          <Button
            key={id}
            variant={index === 0 ? 'contained' : 'outlined'}
            {...(buttonProps && kitSettings({ ...buttonProps }))}
            id={id}
            onClick={() => event('action', { actionId: id })}
          >
            <Markup html={caption} />
          </Button>
        ))
      }
    >
      <div className={classes.root} onClickCapture={hearActions}>
        {deviceFriendlyName && (
          <Chip component="h2" color="primary" label={deviceFriendlyName} className={classes.phone} />
        )}
        <Markup component="p" className={classes.description} html={description} />
        {parts.map((part, index) => (
          // Parts have no identifiers here, and stay in their order.
          // biome-ignore lint/suspicious/noArrayIndexKey: see above
          <PartCard key={index} part={part} currency={currency} />
        ))}
      </div>
    </Page>
  )
}

function PartCard({ part, currency }: { part: RepairPart; currency: string }) {
  const { name, description, imageUrl, formattedPrice, discountPrice = 0 } = part
  const { classes, cx } = useStyles()
  return (
    <Card className={classes.part}>
      {imageUrl && <img src={imageUrl} alt="" className={classes.picture} />}
      <div className={classes.texts}>
        <Markup component="h2" variant="h4" html={name} />
        <Markup component="p" className={classes.details} html={description} />
      </div>
      <div className={classes.prices}>
        {discountPrice > 0 && (
          <Typography component="p" variant="h3">
            {currency}
            {discountPrice}
          </Typography>
        )}
        <Markup
          component={discountPrice ? 's' : 'p'}
          variant={discountPrice ? 'body1' : 'h3'}
          className={cx(discountPrice > 0 && classes.details)}
          html={formattedPrice}
        />
      </div>
    </Card>
  )
}

const useStyles = makeStyles({ name: 'RepairParts' })(({ palette, spacing }) => ({
  root: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(2) },
  phone: { justifySelf: 'center', maxWidth: '100%', margin: 0, fontWeight: 'inherit' },
  description: { textAlign: 'center', '& a': { color: palette.info.main } },
  part: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 2), padding: spacing(2) },
  picture: { width: 48, height: 48, objectFit: 'contain' },
  texts: { flex: '1 1 120px', minWidth: 0, overflowWrap: 'anywhere' },
  details: { color: palette.text.secondary },
  prices: { marginInlineStart: 'auto', textAlign: 'end' },
}))
