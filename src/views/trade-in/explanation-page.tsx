import type { ButtonProps } from '@mui/material'
import type { ComponentProps, ComponentType, ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { PromptOption } from '#contracts/prompts'
import type { QuestionExplanation } from '#contracts/trade-in'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type ExplanationPageProps = QuestionExplanation['explanatoryContent'] & {
  icon?: IconDescriptor | undefined
  /** Buttons in place of the one with `buttonCaption`. */
  options?: PromptOption[] | undefined
  onClose(): void
  /** What its buttons do, where that is more than to close it. */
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
  const { title, body, icon, buttonCaption, onClose, onLink, classes: given = {}, header, children } = props
  const { Layout = Page, Button = CustomButton, onChoose = onClose } = props
  const only: PromptOption[] = buttonCaption ? [{ id: '', caption: buttonCaption }] : []
  const options = props.options?.length ? props.options : only
  const { classes, cx } = useStyles()
  useClosedByBack(onClose)
  return (
    <Layout
      title={title}
      header={header}
      classes={{ root: cx(classes.page, given.container), content: classes.content, title: given.title ?? '' }}
      actions={options.map(({ id, caption, level, variant }) => (
        <Button
          key={id}
          variant={variant === 'outlined' || variant === 'text' ? variant : 'contained'}
          color={level === 'secondary' ? 'secondary' : 'primary'}
          onClick={onChoose}
        >
          <Markup html={caption} />
        </Button>
      ))}
    >
      <Icon icon={icon} classesIcon={classes.icon} />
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
  icon: { alignSelf: 'center', maxWidth: '100%', marginTop: spacing(2), fontSize: 64, color: palette.primary.main },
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
