/*
 * Draws an icon beside a text on a gradient that runs from the dark to the main primary colour of
 * the theme.
 */
import { makeStyles } from 'tss-react/mui'
import type { OnBoardingView } from '#contracts/home'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/** Tells of an offer in strong colours. */
export function PromotionBanner({ content }: { content: NonNullable<OnBoardingView['input']['bonusPerOffer']> }) {
  const { classes } = useStyles()
  return (
    <div className={classes.root}>
      <Icon icon={content.icon} materialProps={{ fontSize: 'large' }} />
      <Markup component="div" className={classes.body} html={content.body} />
    </div>
  )
}

/**
 * The body takes the width that the icon leaves. Its minWidth of 0 lets it shrink further than its
 * content would by default, so wide content does not stretch the row.
 */
const useStyles = makeStyles({ name: 'PromotionBanner' })(({ palette, spacing }) => ({
  root: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    padding: spacing(2),
    borderRadius: 6,
    background: `linear-gradient(45deg, ${palette.primary.dark}, ${palette.primary.main})`,
    color: palette.secondary.contrastText,
  },
  body: { flex: 1, minWidth: 0 },
}))
