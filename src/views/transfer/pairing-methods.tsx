/*
 * Offers the ways for two phones to find each other, as cards for the primary ones and underlined
 * text buttons for the rest. Both kinds of control end in the same done call with the id of the
 * method. Apart from that, the only state is whether the reminder banner is open, and closing it
 * tells nobody outside the view.
 */
import { Button, Collapse } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PairingMethodsView } from '#contracts/transfer'
import type { ViewProps } from '../display/view-props.ts'
import { CloseButton } from '../widgets/buttons/close-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { ChoiceCard } from './choice-card.tsx'

/** How this phone and the other one find each other. A reminder above it can be put away. */
export function PairingMethods({ availableMethods, icons, strings, done }: ViewProps<PairingMethodsView>) {
  const { classes } = useStyles()
  // Starts open only if there is a caption to show. This is read on the first render, so a caption
  // that arrives later doesn't open the banner, and one closed by the customer stays closed.
  const [isReminding, setReminding] = useState(Boolean(strings.headerDeviceCaption))
  // Expects the method's id, not its type.
  const choose = (selectedMethod: string) => done({ selectedMethod })
  // Everything that isn't primary falls through to the text buttons, so no method gets lost. In
  // the sample data "code" becomes a card and "scan" a button.
  const cards = availableMethods.filter(({ type }) => type === 'primary')
  // Collapse keeps its content mounted and animates the height, which is why the banner isn't
  // simply left out. The includes test compares by identity; that works because cards holds the
  // very objects of availableMethods.
  return (
    <Page
      classes={{ root: classes.container }}
      header={
        <Collapse in={isReminding}>
          <div className={classes.banner}>
            <Icon icon={icons.header} classesIcon={classes.bannerIcon} />
            <Markup component="p" variant="body2" className={classes.bannerText} html={strings.headerDeviceCaption} />
            <CloseButton icon={icons.headerClose} onClick={() => setReminding(false)} />
          </div>
        </Collapse>
      }
      actions={availableMethods
        .filter(method => !cards.includes(method))
        .map(({ id, caption }) => (
          <Button key={id} className={classes.textButton} onClick={() => choose(id)}>
            <Markup html={caption} />
          </Button>
        ))}
    >
      <div className={classes.heading}>
        <Icon icon={icons.main} classesIcon={classes.main} />
        <Markup component="h2" variant="h1" html={strings.titleDeviceCaption} />
        <Markup component="p" className={classes.description} html={strings.descriptionDevice} />
      </div>
      <div className={classes.cards}>
        {cards.map(({ id, caption, icon }) => (
          <ChoiceCard key={id} title={caption} icon={icon} arrow={icons.qrCodeArrow} onPress={() => choose(id)} />
        ))}
      </div>
    </Page>
  )
}

/**
 * For the main icon, maxWidth limits an image, while the 56 pixel font size applies only where the
 * element with this class is a span. The underline is repeated for hover so that it stays there.
 */
const useStyles = makeStyles({ name: 'PairingMethods' })(({ palette, spacing }) => ({
  container: {},
  banner: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(1, 1, 1, 2.5),
    background: palette.action.selected,
  },
  bannerIcon: { color: palette.primary.main },
  bannerText: { flex: 1 },
  heading: { display: 'grid', gap: spacing(1), marginBottom: spacing(3) },
  cards: { display: 'grid', gap: spacing(2) },
  main: { maxWidth: 96, color: palette.primary.main, 'span&': { fontSize: 56 } },
  description: { color: palette.text.secondary },
  textButton: { textDecoration: 'underline', '&:hover': { textDecoration: 'underline' } },
}))
