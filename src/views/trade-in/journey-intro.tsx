/*
 * Offers the options of a journey as cards in one column, with a connecting word between them.
 * Pressing a card ends the view with that option's id; nothing is remembered here. While more is
 * being loaded, a loader follows whatever cards there already are.
 */
import { ButtonBase } from '@mui/material'
import { Fragment } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { JourneyIntroOption, JourneyIntroView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { CustomLoader } from '../widgets/layout/custom-loader.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** The ways that a journey can go, each a card to press. */
export function JourneyIntro({ strings, options, isLoading, done }: ViewProps<JourneyIntroView>) {
  // The connector is drawn before each card but the first, so three options get two connectors and
  // a single one gets none. The option ids serve as React keys and as the answer, so they must
  // differ from one another.
  const { classes } = useStyles()
  return (
    <Page title={strings.title} subtitle={strings.description}>
      <div className={classes.cards}>
        {options.map((option, index) => (
          <Fragment key={option.id}>
            {index > 0 && (
              <Markup component="p" className={classes.connector} html={strings.buttons_connector_caption} />
            )}
            <OptionCard option={option} onPress={() => done({ optionSelected: option.id })} />
          </Fragment>
        ))}
        {isLoading && <CustomLoader size={40} color="primary" />}
      </div>
    </Page>
  )
}

function OptionCard({ option, onPress }: { option: JourneyIntroOption; onPress(): void }) {
  // Only 'large' gets the tall card with icon, caption and description. Any other type, or none,
  // falls to the small row, which leaves the description out.
  const { type, caption, description, icon } = option
  const { classes, cx } = useStyles()
  // In a small row the option's icon isn't drawn; its presence only decides whether an arrow
  // stands at the end. With the 'build' icon a row gets the arrow, without an icon it has the
  // caption alone.
  if (type !== 'large') {
    return (
      <ButtonBase className={cx(classes.card, classes.small)} onClick={onPress}>
        <Markup html={caption} />
        {icon && <Icon icon={{ icon: 'arrowForwardIos' }} materialProps={{ fontSize: 'small', color: 'action' }} />}
      </ButtonBase>
    )
  }
  return (
    <ButtonBase className={cx(classes.card, classes.large)} onClick={onPress}>
      <Icon icon={icon} classesIcon={classes.icon} />
      <Markup className={classes.caption} variant="h5" html={caption} />
      <Markup className={classes.description} html={description} />
    </ButtonBase>
  )
}

/**
 * The progressbar rule reaches only a direct child of the grid, and centres it where the cards
 * fill the full width.
 */
const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  cards: {
    display: 'grid',
    gap: spacing(1.5),
    marginTop: spacing(3),
    '& > [role=progressbar]': { justifySelf: 'center' },
  },
  connector: { color: palette.text.secondary, textAlign: 'center' },
  card: {
    display: 'flex',
    border: `1px solid ${palette.divider}`,
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    font: 'inherit',
  },
  small: {
    justifyContent: 'space-between',
    gap: spacing(2),
    minHeight: 56,
    padding: spacing(1, 2),
    textAlign: 'start',
  },
  large: { flexDirection: 'column', gap: spacing(1), padding: spacing(3, 2), textAlign: 'center' },
  icon: { maxWidth: 112, maxHeight: 113, fontSize: 64, color: palette.primary.main },
  caption: { color: palette.primary.main },
  description: { color: palette.text.secondary },
}))
