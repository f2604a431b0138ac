import { ButtonBase } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { RedirectView, ShownCard } from '#contracts/cards'
import { cardButton } from '../../cards/card-options.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useTimeout } from '../../widgets/use-timeout.ts'
import { TintedPage } from './tinted-page.tsx'

/** How long no other tile can be pressed, in milliseconds. By then the next page is there, or the customer may choose again. */
const rest = 1000

/** Ways on from here, one below the other. */
export function TessalineRedirect({ viewStrings = {}, tiles = [], event }: ViewProps<RedirectView>) {
  const { classes } = useStyles()
  const [isPressed, setPressed] = useState(false)
  useTimeout(() => setPressed(false), isPressed ? rest : undefined)
  const press = ({ id, cardActions = [] }: ShownCard) => {
    setPressed(true)
    event('actionSelected', { cardId: id, actionId: cardActions[0]?.id ?? id, logData: { email: undefined } })
  }
  return (
    <TintedPage title={viewStrings.title} description={viewStrings.description} classes={classes}>
      <ul className={classes.cards}>
        {tiles.map(tile => (
          <li key={tile.id} className={classes.card}>
            <ButtonBase className={classes.cardBtn} disabled={isPressed} {...cardButton(tile, () => press(tile))}>
              <span className={classes.tileImageHolder}>
                <Icon icon={tile.cardHeader?.thumbnail} materialProps={{ fontSize: 'large' }} />
              </span>
              <span className={classes.text}>
                <Markup className={classes.header} html={tile.cardHeader?.header || tile.cardHeader?.title} />
                <Markup variant="body2" className={classes.subheader} html={tile.cardHeader?.subheader} />
              </span>
            </ButtonBase>
          </li>
        ))}
      </ul>
    </TintedPage>
  )
}

const useStyles = makeStyles({ name: 'Redirect' })(({ palette, shape, spacing }) => ({
  container: {},
  wrapper: {},
  default: {},
  desc: {},
  cards: { display: 'grid', gap: spacing(1.5), margin: 0, padding: 0, listStyle: 'none' },
  card: { borderRadius: shape.borderRadius, background: palette.background.paper },
  cardBtn: {
    justifyContent: 'start',
    gap: spacing(2),
    width: '100%',
    minHeight: 72,
    padding: spacing(1.5, 2),
    borderRadius: shape.borderRadius,
    font: 'inherit',
    textAlign: 'start',
  },
  tileImageHolder: {
    flex: 'none',
    width: 50,
    color: palette.primary.main,
    textAlign: 'center',
    pointerEvents: 'none',
    '& img': { maxWidth: 50, maxHeight: 50 },
  },
  text: { display: 'grid', minWidth: 0 },
  header: { fontWeight: 600 },
  subheader: { color: palette.text.secondary },
}))
