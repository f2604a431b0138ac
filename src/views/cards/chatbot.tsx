/*
 * Draws a conversation from the messages that the parent passes, and reports what the customer
 * writes or chooses. It adds no message itself: sending only emits an event, and the words appear
 * once the parent passes a longer list. Its own state holds how far the bot's words have been
 * revealed, which question is answered, whether the closing text is due, and the stars. Flags
 * derived from these on each render lock the input line and show buttons, dots or rating. It
 * finishes through `done`, at once by the close button or a while after a rating.
 */
import { Avatar, Button, IconButton, InputBase } from '@mui/material'
import { type SubmitEvent, useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ChatAction, ChatbotView, ChatMessage } from '#contracts/cards'
import { ChatbotExitCode, formatDate } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CloseButton } from '../widgets/buttons/close-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { useTimeout } from '../widgets/use-timeout.ts'
import { Horizontal3DotAnimation } from './horizontal-3-dot-animation.tsx'
import { RatingMessage } from './rating-message.tsx'
import { RevealedText } from './revealed-text.tsx'

/** How long the customer sees how many stars they gave, in milliseconds. */
const ratingTime = 3000
/**
 * Stands in where `chatEndedMessage.delay` is missing, also in milliseconds. A delay of 0 is kept,
 * as `??` replaces only null and undefined.
 */
const usualEndDelay = 5000

/** A conversation with the assistant, who says things word by word. The customer writes, or chooses one of its buttons. */
export function Chatbot(props: ViewProps<ChatbotView>) {
  const { animatedMessageDelay, chatEndedMessage, icons = {}, initialMessages = [], strings, done, event } = props
  const { showLoadingMessage = false, showRatingMessage = false } = props
  const { classes, cx } = useStyles()
  // The index of the message last revealed to its end. -1 lies before the first index, 0, so that
  // even the first message can count as not yet said.
  const [saidIndex, setSaidIndex] = useState(-1)
  // The index of the message whose button was pressed. It takes the buttons away at once, before
  // the parent has passed on any reply, so a question is not answered twice.
  const [answeredIndex, setAnsweredIndex] = useState(-1)
  // Nothing sets this back: once the closing text has replaced the input line, it stays.
  const [hasEnded, end] = useState(false)
  const [stars, rate] = useState<number>()
  const last = initialMessages.at(-1)
  // Only the last message can be in the middle of being said. A bot message with index 4 that is
  // not yet rendered, after `saidIndex` 2, gives 4 > 2 and is revealed; its end sets `saidIndex`
  // to 4, and 4 > 4 is false.
  const isSaying = last !== undefined && !last.isUser && !last.isRendered && last.index > saidIndex
  // Buttons wait until the question has been said in full, and go once it is answered.
  const isAsking = !isSaying && Boolean(last?.actions?.length) && last?.index !== answeredIndex
  const isEnding = chatEndedMessage.show === true
  // The dots give way to a message that is being said and to the rating, even if the parent still
  // reports loading.
  const isThinking = showLoadingMessage && !isSaying && !showRatingMessage
  // There is no delay while the bot still speaks, so the closing text cannot cut off its last
  // message: the wait counts from the end of that message.
  useTimeout(() => end(true), isEnding && !isSaying ? (chatEndedMessage.delay ?? usualEndDelay) : undefined)
  // Whoever slips may choose another star until then.
  useTimeout(() => stars && done({ rating: stars, exitCode: ChatbotExitCode.Done }), stars && ratingTime)
  // Joins all that changes the length of the conversation into one string, for example "3 false
  // true false false", so that a change in any part scrolls to the end. The stars are not in it,
  // so choosing another one does not scroll.
  const { marker, scrollToEnd } = useEndInSight(`${last?.index} ${isSaying} ${isAsking} ${isThinking} ${hasEnded}`)

  // Takes the offered actions off the message, so the event carries its other fields and just the
  // one action that was chosen.
  const choose = ({ actions: _, ...message }: ChatMessage, chosenAction: ChatAction) => {
    setAnsweredIndex(message.index)
    event('userMessageAction', { ...message, chosenAction: { ...chosenAction } })
  }
  // The index is the next place in the list: after messages 0 to 2 it is 3. This relies on indexes
  // without gaps, as they also serve as React keys and are compared with `saidIndex`. `isRendered:
  // false` does not make the customer's own words appear bit by bit, because `isSaying` leaves out
  // their messages.
  const send = (text: string) =>
    event('userMessage', {
      text,
      isUser: true,
      timestamp: formatDate(new Date(), strings.messageTimeFormat),
      index: initialMessages.length,
      isRendered: false,
    })
  // The input line is locked as soon as the end is announced, and replaced by the closing text
  // only when the delay is over. Until then it stays mounted and keeps what was typed.
  return (
    <Page
      classes={{ root: classes.container, content: classes.messages, actions: classes.inputArea }}
      header={
        <header className={classes.header}>
          <CloseButton icon={icons.closeButton} onClick={() => done({ exitCode: ChatbotExitCode.Exit })} />
          <Face icon={icons.botAvatar} />
          <div>
            <h2 className={classes.title}>{strings.chatbotTitle}</h2>
            <p className={classes.subtitle}>{strings.chatbotSubtitle}</p>
          </div>
        </header>
      }
      actions={
        hasEnded ? (
          <p className={classes.ended}>{chatEndedMessage.text}</p>
        ) : (
          <TextLine
            placeholder={placeholderOf(strings, { isAsking, isWaiting: showLoadingMessage })}
            isLocked={showLoadingMessage || isSaying || isAsking || showRatingMessage || isEnding}
            icon={icons.sendMessage}
            onSend={send}
            onFocus={scrollToEnd}
          />
        )
      }
    >
      <p className={classes.time}>{formatDate(new Date(), strings.conversationTimeFormat)}</p>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: whoever has but keys scrolls with them */}
      <div role="log" className={classes.log} tabIndex={0}>
        {initialMessages.map(message => {
          // Compares the objects themselves, which works because `last` comes from this same list.
          // As soon as another message follows, the buttons of the one before are gone.
          const isLast = message === last
          const { index, isUser, text, timestamp, actions } = message
          // `onEnd` is what moves `saidIndex` on, and with it come the buttons, the rating and the
          // wait for the end. Action buttons are keyed by type, so one message cannot offer two of
          // the same type.
          return (
            <div key={index} className={cx(classes.line, isUser && classes.own)}>
              <Face icon={isUser ? icons.userAvatar : icons.botAvatar} />
              <div className={classes.bubble}>
                <RevealedText
                  text={text}
                  isWhole={!(isLast && isSaying)}
                  delay={animatedMessageDelay}
                  onLine={scrollToEnd}
                  onEnd={() => setSaidIndex(index)}
                />
                {isLast && isAsking && (
                  <div className={classes.actions}>
                    {actions?.map((action, place) => (
                      <Button
                        key={action.type}
                        variant={place === 0 ? 'contained' : 'outlined'}
                        startIcon={action.icon && <Icon icon={action.icon} />}
                        onClick={() => choose(message, action)}
                      >
                        {action.caption}
                      </Button>
                    ))}
                  </div>
                )}
                <small className={classes.timestamp}>{timestamp}</small>
              </div>
            </div>
          )
        })}
      </div>
      {isThinking && (
        <div className={classes.line}>
          <Face icon={icons.botAvatar} />
          <div className={classes.bubble}>
            <Horizontal3DotAnimation />
          </div>
        </div>
      )}
      {showRatingMessage && !isSaying && (
        <RatingMessage title={strings.ratingMessageTitle} subtitle={strings.ratingMessageSubtitle} onRating={rate} />
      )}
      <div ref={marker} className={classes.end} />
    </Page>
  )
}

/**
 * Waiting goes before asking, so while the parent reports loading, the line says so even if a
 * question is still open. While the bot's words are being revealed the usual placeholder stays,
 * though the line is locked.
 */
function placeholderOf(
  strings: ChatbotView['input']['strings'],
  { isAsking, isWaiting }: { isAsking: boolean; isWaiting: boolean },
): string {
  if (isWaiting) return strings.inputAreaWaitForBotResponsePlaceholder
  return isAsking ? strings.inputAreaWaitForActionsPlaceholder : strings.inputAreaPlaceholder
}

type Icons = NonNullable<ChatbotView['input']['icons']>

/**
 * Serves both sides of the conversation. The icon may be undefined, since `icons` falls back to an
 * empty record.
 */
function Face({ icon }: { icon: Icons['botAvatar'] }) {
  const { classes } = useStyles()
  return (
    <Avatar className={classes.avatar} aria-hidden>
      <Icon icon={icon} />
    </Avatar>
  )
}

interface TextLineProps {
  placeholder: string
  isLocked: boolean
  /**
   * Without one a Material "send" icon is drawn. Its `alt` names the button for screen readers,
   * and the placeholder does so where that is missing.
   */
  icon: Icons['sendMessage']
  onSend(text: string): void
  onFocus(): void
}

/** Where the customer writes. What they have written stays until it can be sent. */
function TextLine({ placeholder, isLocked, icon, onSend, onFocus }: TextLineProps) {
  const { classes } = useStyles()
  // Kept here and not in `Chatbot`, so typing renders only this line anew and not the whole
  // conversation. It outlasts a lock, but not the closing text, which takes the place of this
  // component.
  const [text, setText] = useState('')
  const submit = (event: SubmitEvent) => {
    // Otherwise the browser would submit the form itself and load a page, which would end the
    // conversation.
    event.preventDefault()
    // Text of nothing but spaces is not sent and stays in the field. Other text goes out as typed,
    // with any spaces around it.
    if (isLocked || !text.trim()) return
    onSend(text)
    setText('')
  }
  return (
    <form className={classes.form} onSubmit={submit}>
      <InputBase
        fullWidth
        className={classes.field}
        placeholder={placeholder}
        value={text}
        disabled={isLocked}
        inputProps={{ 'aria-label': placeholder, enterKeyHint: 'send' }}
        onChange={({ target }) => setText(target.value)}
        onFocus={onFocus}
      />
      <IconButton
        type="submit"
        color="primary"
        disabled={isLocked}
        aria-label={icon?.accessibilityOptions?.alt ?? placeholder}
      >
        <Icon icon={icon ?? { icon: 'send', iconType: 'material' }} />
      </IconButton>
    </form>
  )
}

/** Keeps the end of the conversation in sight as it grows. */
function useEndInSight(state: string) {
  // Belongs on the empty element after the messages, the dots and the rating, so that scrolling to
  // it brings all of them into view. It is null until that element is mounted.
  const marker = useRef<HTMLDivElement>(null)
  // `void` makes this return nothing, as React would take a returned value for the effect's
  // cleanup. The second `?.` covers surroundings without `scrollIntoView`, such as a DOM simulated
  // for tests.
  const scrollToEnd = () => void marker.current?.scrollIntoView?.({ block: 'end' })
  // biome-ignore lint/correctness/useExhaustiveDependencies: it scrolls whenever what is shown changes
  useEffect(scrollToEnd, [state])
  // The keyboard takes a part of the screen.
  useEffect(() => {
    // The effect has no dependency list because `scrollToEnd` is a new function on each render:
    // the listener is exchanged every time, and the cleanup removes the very function that was
    // added.
    window.addEventListener('resize', scrollToEnd)
    return () => window.removeEventListener('resize', scrollToEnd)
  })
  // `scrollToEnd` is handed out too, for moments that leave the state string as it is: a new line
  // of a message being revealed, or focus on the input.
  return { marker, scrollToEnd }
}

/**
 * `own` colours the customer's bubble as the last child of its line, so the bubble has to stay
 * behind the avatar in the markup; `row-reverse` alone puts it on the other side.
 * `scrollMarginBottom` on `end` leaves some room below the last message after scrolling.
 */
const useStyles = makeStyles({ name: 'Chatbot' })(({ palette, spacing }) => ({
  container: {},
  header: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(1, 2, 1, 1),
    borderBottom: `1px solid ${palette.divider}`,
    background: palette.background.paper,
  },
  title: { margin: 0, fontSize: '1.125rem', lineHeight: 1.3 },
  subtitle: {
    margin: 0,
    color: palette.text.secondary,
    fontSize: '0.875rem',
    '&::before': {
      content: "''",
      display: 'inline-block',
      width: 8,
      height: 8,
      marginInlineEnd: spacing(0.75),
      borderRadius: 4,
      background: palette.success.main,
    },
  },
  avatar: { flexShrink: 0, background: palette.primary.main, color: palette.primary.contrastText },
  messages: {
    gap: spacing(2),
    '@media (prefers-reduced-motion: no-preference)': { scrollBehavior: 'smooth' },
  },
  time: { margin: 0, color: palette.text.secondary, fontSize: '0.75rem', textAlign: 'center' },
  log: { display: 'grid', gap: spacing(2) },
  line: { display: 'flex', alignItems: 'end', gap: spacing(1), maxWidth: '88%' },
  own: {
    flexDirection: 'row-reverse',
    justifySelf: 'end',
    '& > :last-child': { background: palette.primary.main, color: palette.primary.contrastText },
  },
  bubble: {
    minWidth: 0,
    padding: spacing(1.25, 1.75),
    borderRadius: 18,
    background: palette.background.paper,
    overflowWrap: 'anywhere',
  },
  actions: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), marginBlock: spacing(1.5, 0.5) },
  timestamp: { display: 'block', fontSize: '0.6875rem', textAlign: 'end' },
  end: { scrollMarginBottom: spacing(4) },
  inputArea: { maxWidth: 660, paddingTop: spacing(1) },
  form: {
    display: 'flex',
    alignItems: 'center',
    padding: spacing(0, 0.5, 0, 2),
    border: `1px solid ${palette.grey[600]}`,
    borderRadius: 28,
    background: palette.background.paper,
    '&:focus-within': { borderColor: palette.primary.main, outline: `1px solid ${palette.primary.main}` },
  },
  field: {
    '& input': { minHeight: 44, boxSizing: 'border-box' },
    // The frame of the form shows it.
    '&& input:focus-visible': { outline: 0 },
  },
  ended: { margin: 0, fontSize: '1.125rem' },
}))
