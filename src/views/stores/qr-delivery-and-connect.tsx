import { Button } from '@mui/material'
import { Fragment, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { QrDeliveryAndConnectView, StoreConnectionMethod } from '#contracts/stores'
import { PairingDisplay } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { DeliveryOptionCard, useDeliveryOptions } from '../transfer/delivery-option.tsx'
import { QrCode } from '../widgets/codes/qr-code.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { SlideDots } from '../widgets/slides/slide-dots.tsx'
import { useCarousel } from '../widgets/slides/use-carousel.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { CodeField } from './code-field.tsx'

const drawn = [PairingDisplay.ShowQR, PairingDisplay.EnterCode]

/** The way to the app, and how a phone that has it then finds the store's computer. */
export function QrDeliveryAndConnect(props: ViewProps<QrDeliveryAndConnectView>) {
  const { strings, qrLink, deliveryOptions, connectionMethods, event } = props
  const { classes } = useStyles()
  const options = useDeliveryOptions(deliveryOptions, choice => event('deliveryOptionSelected', choice))
  const { carousel, current, move } = useCarousel(() => {})
  const [code, setCode] = useState('')
  // A cable needs no words here, as the page waits for it all the same.
  const methods = connectionMethods.filter(({ type }) => drawn.includes(type))
  const connect = ({ id, connectButtonCaption = '' }: StoreConnectionMethod) =>
    event('connectionMethodEnterCode', { id, connectButtonSelected: connectButtonCaption, enteredCode: code })
  return (
    <Page title={strings.qrDownloadTitle} width="wide">
      <div className={classes.delivery}>
        {qrLink && <QrCode value={qrLink} size={170} />}
        {deliveryOptions.length > 0 && (
          <div className={classes.options}>
            <div ref={carousel} className={classes.carousel}>
              <div className={classes.slides}>
                {deliveryOptions.map((option, place) => (
                  <div key={option.id} className={classes.slide} inert={place !== current}>
                    <DeliveryOptionCard option={option} options={options} />
                  </div>
                ))}
              </div>
            </div>
            {deliveryOptions.length > 1 && (
              <SlideDots count={deliveryOptions.length} current={current} onSelect={move} classes={classes} />
            )}
          </div>
        )}
      </div>
      <Markup component="h2" variant="h3" className={classes.title} html={strings.connectionMethodTitle} />
      <Markup component="p" className={classes.description} html={strings.connectionMethodDescription} />
      <div className={classes.methods}>
        {methods.map((method, place) => (
          <Fragment key={method.id}>
            <Method method={method} code={code} onCode={setCode} onConnect={() => connect(method)} />
            {place === 0 && methods.length > 1 && <Markup className={classes.or} html={strings.or} />}
          </Fragment>
        ))}
      </div>
    </Page>
  )
}

interface MethodProps {
  method: StoreConnectionMethod
  code: string
  onCode(code: string): void
  onConnect(): void
}

function Method({ method: { type, image, input, connectButtonCaption }, code, onCode, onConnect }: MethodProps) {
  const { classes } = useStyles()
  if (type === PairingDisplay.ShowQR) {
    return (
      <div className={classes.method}>{image && <QrCode value={JSON.stringify({ id: image.id })} size={170} />}</div>
    )
  }
  if (type !== PairingDisplay.EnterCode || !input?.input) return null
  return (
    <form
      className={classes.entry}
      onSubmit={event => {
        event.preventDefault()
        onConnect()
      }}
    >
      <CodeField field={input.input} code={code} onCode={onCode} className={classes.code} />
      <Button type="submit" variant="contained" disabled={!code}>
        <Markup html={connectButtonCaption} />
      </Button>
    </form>
  )
}

const useStyles = makeStyles({ name: 'QrDeliveryAndConnect' })(({ breakpoints, palette, shadows, shape, spacing }) => {
  const narrow = breakpoints.down(901)
  return {
    delivery: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing(4),
      marginTop: spacing(3),
      [narrow]: { flexDirection: 'column' },
    },
    options: { width: 480, maxWidth: '100%' },
    carousel: {
      overflow: 'hidden',
      borderRadius: shape.borderRadius,
      background: palette.background.paper,
      boxShadow: shadows[1],
    },
    slides: { display: 'flex' },
    slide: { display: 'flex', flex: '0 0 100%', gap: spacing(2.5), minWidth: 0, padding: spacing(3) },
    dot: {
      padding: spacing(2),
      '&::before': { width: 15, height: 15, borderRadius: '50%', background: palette.text.disabled, opacity: 1 },
    },
    currentDot: { '&::before': { width: 15, background: palette.primary.main } },
    title: { marginTop: spacing(4), textAlign: 'center' },
    description: { margin: spacing(1, 0, 0), color: palette.text.secondary, textAlign: 'center' },
    methods: {
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing(3),
      marginTop: spacing(3),
      [narrow]: { flexDirection: 'column' },
    },
    method: { minWidth: 200, minHeight: 200 },
    or: { color: palette.text.secondary },
    entry: {
      display: 'grid',
      gap: spacing(2),
      width: 280,
      maxWidth: '100%',
      padding: spacing(2.5),
      borderRadius: shape.borderRadius,
      background: palette.action.hover,
    },
    code: { '& input': { textAlign: 'center' } },
  }
})
