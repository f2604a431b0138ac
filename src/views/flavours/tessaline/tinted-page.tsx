import { alpha } from '@mui/material'
import type { MouseEventHandler, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Page } from '../../widgets/layout/page.tsx'
import { isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'

interface TintedPageProps {
  title: string | undefined
  titleId?: string
  description?: string | undefined
  descriptionId?: string
  onDescriptionClick?: MouseEventHandler
  /** Stands in a block of another tint. */
  children?: ReactNode
  actions?: ReactNode
  classes?: { container?: string; wrapper?: string; default?: string; desc?: string }
}

/** A page with its title in the middle, and everything else on a tinted block. */
export function TintedPage({ title, titleId, description, children, actions, ...props }: TintedPageProps) {
  const { descriptionId, onDescriptionClick, classes: given = {} } = props
  const { classes, cx } = useStyles()
  return (
    <Page classes={{ root: given.container ?? '', content: given.wrapper ?? '' }} actions={actions}>
      <div className={classes.heading}>
        <Markup id={titleId} component="h2" variant={isMobileDevice() ? 'h2' : 'h1'} html={title} />
        <Markup
          id={descriptionId}
          component="p"
          className={cx(classes.description, given.desc)}
          html={description}
          onClick={onDescriptionClick}
        />
      </div>
      {children && <div className={cx(classes.block, given.default)}>{children}</div>}
    </Page>
  )
}

const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  heading: { textAlign: 'center' },
  description: { marginTop: spacing(1), color: palette.primary.main },
  block: {
    marginTop: spacing(3),
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: alpha(palette.background.paper, 0.5),
  },
}))
