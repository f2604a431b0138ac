import type { ButtonProps } from '@mui/material'
import type { ComponentProps, ComponentType, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { QuestionExplanation } from '#contracts/trade-in'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type ExplanationPageProps = QuestionExplanation['explanatoryContent'] & {
  onClose(): void
  /** What its button does, where that is more than to close it. */
  onChoose?(): void
  /** Hears the address of a link that the customer opens. */
  onLink?(address: string): void
  /** The view's own class names, by place. */
  classes?: { container?: string; title?: string; body?: string }
  /** Another look's page and button. */
  Layout?: ComponentType<ComponentProps<typeof Page>>
  Button?: ComponentType<ButtonProps>
  /** A bar above the content. */
  header?: ReactNode
  /** Follows the body. */
  children?: ReactNode
}

/** Explains a question in its place, until the customer closes it or goes back. */
export function ExplanationPage(props: ExplanationPageProps) {
  const { title, body, buttonCaption, onClose, onLink, classes: given = {}, Layout = Page, header, children } = props
  const { Button = CustomButton, onChoose = onClose } = props
  const { classes, cx } = useStyles()
  useClosedByBack(onClose)
  return (
    <Layout
      title={title}
      header={header}
      classes={{ root: cx(classes.page, given.container), content: classes.content, title: given.title ?? '' }}
      actions={
        buttonCaption && (
          <Button variant="contained" onClick={onChoose}>
            <Markup html={buttonCaption} />
          </Button>
        )
      }
    >
      <Markup
        component="div"
        className={cx(classes.body, given.body)}
        html={body}
        onLink={onLink && (({ target }) => onLink(target))}
      />
      {children}
    </Layout>
  )
}

const useStyles = makeStyles({ name: 'ExplanationPage' })(({ palette, spacing }) => ({
  page: { zIndex: 1 },
  /** No bar is above it. */
  content: { '&&&': { paddingTop: spacing(4) } },
  body: {
    marginTop: spacing(2),
    '& ul': { margin: spacing(2, 0), padding: 0, columns: '2 220px', listStyle: 'none' },
    '& ol': { paddingInlineStart: spacing(3) },
    '& li': { marginBottom: spacing(1), breakInside: 'avoid' },
    '& ul > li': { position: 'relative', paddingInlineStart: spacing(4) },
    '& ul > li::before': {
      content: "'check'",
      position: 'absolute',
      insetInlineStart: 0,
      fontFamily: "'Named Icons'",
      fontFeatureSettings: "'liga'",
      color: palette.success.main,
    },
  },
}))
