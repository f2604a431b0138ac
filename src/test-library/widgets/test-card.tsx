/*
 * Lays out a card from top to bottom: a word of praise, the title, a picture, any content of the
 * test's own, and the buttons. It keeps no state; what a button does is up to the caller's
 * `onClick`. Looks beyond the usual ones are chosen by the name of a rule in the styles at the
 * end.
 */
import { Button, type ButtonProps } from '@mui/material'
import type { ReactNode, Ref } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'
import { Image } from './image.tsx'

interface CardAction {
  /**
   * The React key of the button, so unique within a card.
   */
  id: string
  text: string
  onClick(): void
  /** The answer that most people give. */
  main?: boolean
  /**
   * "primary" if left out, for main and other buttons alike. `main` decides between contained and
   * outlined.
   */
  colorVariant?: ButtonProps['color']
  props?: Pick<ButtonProps, 'disabled'>
}

interface TestCardProps {
  /**
   * Stands between the picture and the buttons.
   */
  content?: ReactNode
  title?: string | undefined
  /**
   * Lets the caller reach the heading, for example to move the focus there.
   */
  titleRef?: Ref<HTMLElement>
  congrats?: string | undefined
  action?: CardAction[]
  image?: string | undefined
  /** The newer look. */
  redesigned?: boolean
  /** What else is special about it, such as "AudioCardContainer". */
  appendCardContainerClass?: string
}

/** A question or an instruction of a test, with large buttons. */
export function TestCard(props: TestCardProps) {
  const {
    content,
    title,
    titleRef,
    congrats,
    action = [],
    image,
    redesigned = false,
    appendCardContainerClass = '',
  } = props
  const { classes, cx } = useStyles()
  // A name among the rules below gives the class generated for it: "AudioCardContainerDark" makes
  // the card white on black. Any other name is put on the element as it stands, and an empty one
  // adds nothing.
  const special = Object.entries(classes).find(([name]) => name === appendCardContainerClass)?.[1]
  // The order of the classes matters: `cx` lets later rules win, so a dark container overrides the
  // background of `card`.
  return (
    <section className={cx(classes.card, redesigned && classes.redesigned, special ?? appendCardContainerClass)}>
      <Markup component="p" className={classes.congrats} html={congrats} />
      <Markup ref={titleRef} component="h1" variant="h2" className={classes.title} html={title} />
      <Image src={image} className={classes.image} />
      {content}
      {action.map(({ id, text, main, colorVariant = 'primary', props, onClick }) => (
        <Button key={id} variant={main ? 'contained' : 'outlined'} color={colorVariant} {...props} onClick={onClick}>
          {text}
        </Button>
      ))}
    </section>
  )
}

/**
 * The empty rules change nothing by themselves. They keep their names known, so that the lookup in
 * `TestCard` finds them and a theme can fill them in.
 */
const useStyles = makeStyles({ name: 'dtlCard' })(({ palette, shadows, spacing }) => ({
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(2),
    boxSizing: 'border-box',
    width: 'calc(100% - 32px)',
    maxWidth: 480,
    margin: spacing(2, 'auto'),
    padding: spacing(3, 2),
    borderRadius: 16,
    background: palette.background.paper,
    boxShadow: shadows[2],
  },
  redesigned: { padding: '30px 15px', boxShadow: 'none' },
  congrats: { margin: 0, textAlign: 'center', color: palette.success.main },
  title: { margin: 0, textAlign: 'center' },
  image: { alignSelf: 'center', maxWidth: '100%', maxHeight: 260 },
  vibrationCardContainer: {},
  AudioCardContainer: {},
  vibrationCardContainerDark: { color: palette.common.white, background: palette.common.black },
  AudioCardContainerDark: { color: palette.common.white, background: palette.common.black },
  QualityQuestionContainer: {},
  cameraObjectRecognition: {},
  microphoneTestCardContainer: {},
}))
