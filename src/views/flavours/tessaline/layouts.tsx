import { Button } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { HeaderBlock } from '../../widgets/layout/header-block.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { isAppleDevice, isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'

export interface LayoutButton {
  caption: string | undefined
  onClick(): void
  primary?: boolean
  disabled?: boolean
  /** It stands at the other end of the row. */
  oppositePosition?: boolean
  /** Names of glyphs. */
  startIcon?: string
  endIcon?: string
}

interface GenericLayoutProps {
  title?: string | undefined
  subtitle?: string | undefined
  /** The name of a glyph, or what stands in its place. */
  headerIcon?: ReactNode
  buttons?: LayoutButton[]
  postButtonsElement?: ReactNode
  children: ReactNode
}

/** A page of this look: what it is about, a list, and the ways on in a row below. */
export function TessalineGenericLayout(props: GenericLayoutProps) {
  const { title, subtitle, headerIcon, buttons = [], postButtonsElement, children } = props
  const { classes, cx } = useStyles()
  return (
    <Page
      classes={{ actions: classes.actions }}
      actions={
        (buttons.length > 0 || postButtonsElement) && (
          <>
            {buttons.map(button => (
              <Button
                key={button.caption}
                size="large"
                disableRipple={isAppleDevice()}
                disableElevation={isAppleDevice()}
                variant={button.primary ? 'contained' : 'outlined'}
                disabled={button.disabled === true}
                startIcon={button.startIcon && <MaterialIcon icon={button.startIcon} />}
                endIcon={button.endIcon && <MaterialIcon icon={button.endIcon} />}
                className={cx(button.oppositePosition && classes.opposite)}
                onClick={button.onClick}
              >
                <Markup html={button.caption} />
              </Button>
            ))}
            {postButtonsElement && <div className={classes.postButtons}>{postButtonsElement}</div>}
          </>
        )
      }
    >
      <div className={classes.header}>
        {typeof headerIcon === 'string' ? (
          <MaterialIcon icon={headerIcon} fontSize="large" className={classes.headerIcon} />
        ) : (
          headerIcon
        )}
        <HeaderBlock
          title={title}
          subtitle={subtitle}
          classes={{ bold: cx(classes.title, !isMobileDevice() && classes.primaryTitle), subtitle: classes.subtitle }}
        />
      </div>
      {children}
    </Page>
  )
}

interface Banner {
  icon?: IconDescriptor | undefined
  title?: string | undefined
  description?: string | undefined
  body?: string | undefined
}

/** The same for the pages of a test run. The most important result stands in a banner. */
export function TessalineDiagnosticsCategoryLayout(
  props: Omit<GenericLayoutProps, 'headerIcon'> & { topBanner?: Banner },
) {
  const { topBanner: { icon, title, description, body } = {}, children, ...page } = props
  const { classes } = useBannerStyles()
  return (
    <TessalineGenericLayout {...page}>
      {(icon || title || description || body) && (
        <section className={classes.banner}>
          <Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'large' }} />
          <div>
            <Markup component="h2" variant="h4" html={title} />
            <Markup component="p" html={description} />
            <Markup component="div" variant="body2" html={body} />
          </div>
        </section>
      )}
      {children}
    </TessalineGenericLayout>
  )
}

const useStyles = makeStyles({ name: 'GenericLayout' })(({ breakpoints, palette, spacing }) => ({
  header: { display: 'flex', alignItems: 'center', gap: 18, marginBottom: spacing(2) },
  headerIcon: { color: palette.text.secondary },
  title: { fontSize: '1.125rem' },
  primaryTitle: { color: palette.primary.main },
  subtitle: { fontSize: '0.875rem' },
  actions: {
    flexFlow: 'row wrap',
    justifyContent: 'flex-end',
    maxWidth: 700,
    '& > button': { fontSize: '1rem' },
    [breakpoints.down('sm')]: { '& > button': { flex: 1, minWidth: 'min-content' } },
  },
  opposite: { order: -1, marginInlineEnd: 'auto' },
  postButtons: {
    flexBasis: '100%',
    marginTop: spacing(1),
    paddingTop: 15,
    borderTop: `1px solid ${palette.divider}`,
  },
}))

const useBannerStyles = makeStyles({ name: 'DiagnosticsCategoryLayout' })(({ palette, shape, spacing }) => ({
  banner: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    marginBottom: spacing(2),
    padding: spacing(2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  icon: { flexShrink: 0, maxWidth: 48, color: palette.primary.main },
}))
