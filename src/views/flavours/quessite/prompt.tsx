/*
 * Asks a question on a card and answers with the id of the chosen option. Ticks, the open
 * explanation and the timeout are local state; of these, only the opening and closing of the
 * explanation are reported as events. The explanation lies beside the card, which is inert
 * meanwhile but stays mounted, so ticks survive it. An answer can come from an option, the close
 * button or the timeout.
 */
import { Checkbox, FormControlLabel } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptIcon } from '../../prompts/prompt-icon.tsx'
import { loadingBarRules, usePromptTimeout } from '../../prompts/prompt-timeout.tsx'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { OptionList } from '../../widgets/buttons/option-list.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { CardPage } from './card-page.tsx'
import { Explanation } from './explanation.tsx'

/** A question on a card in the place of the page. Some ask for ticks before they can be accepted. */
export function QuessitePrompt(props: ViewProps<PromptView>) {
  const { title, description, icon, options, checkboxes = [], keepOnOptionSelected, showCloseButton } = props
  const { explanationButton, explanationPrompt, done, event } = props
  const { classes } = useStyles()
  // Keyed by the position of the box. A missing key counts as unticked, so nothing has to be
  // filled in at the start.
  const [checkboxesValues, setCheckboxesValues] = useState<Record<number, boolean>>({})
  const [explanationVisible, setExplanationVisible] = useState(false)
  // Keeps the timeout of the first render, so that a later change of the props does not start it
  // anew. A duration of 0 or none means no timeout.
  const [timeout] = useState(props.timeout?.duration ? props.timeout : undefined)
  // When time runs out the answer goes straight to `done`, even where `keepOnOptionSelected` sends
  // a click out as an event.
  const bar = usePromptTimeout(timeout, optionSelected => done({ optionSelected }), classes)

  // With `keepOnOptionSelected` the prompt stays and the choice is only an event, so it can be
  // made more than once.
  const choose = (optionSelected: string) =>
    keepOnOptionSelected ? event('optionSelected', optionSelected) : done({ optionSelected })
  const toggleExplanation = () => {
    // Reads the state before it is flipped: still hidden means that it is about to open. The same
    // function serves the button and the explanation's `onClose`.
    event('explanation', explanationVisible ? 'close' : 'open')
    setExplanationVisible(!explanationVisible)
  }
  const isExplained = explanationVisible && explanationPrompt !== undefined
  // Two boxes with the first ticked give { 0: true }; index 1 is missing, so the prompt is held.
  // Without boxes `some` is false and nothing is held.
  const isHeld = checkboxes.some((_, index) => !checkboxesValues[index])
  // Only the option with the id 'accept' waits for the ticks; others, such as one to decline, work
  // at once. The labels are the React keys of the boxes, so they have to differ from each other.
  return (
    <>
      <div inert={isExplained}>
        <CardPage
          classes={{ root: classes.container, content: classes.content }}
          actions={
            options.length > 0 && (
              <OptionList
                options={options}
                onChoose={choose}
                isOff={id => id === 'accept' && isHeld}
                inButton={bar}
                Button={CustomMuiButton}
                classes={{ list: classes.actions }}
              />
            )
          }
          below={
            explanationButton &&
            explanationPrompt && (
              <CustomMuiButton disableRipple className={classes.explanationButton} onClick={toggleExplanation}>
                <Markup html={explanationButton} />
              </CustomMuiButton>
            )
          }
        >
          {showCloseButton && <CloseButton className={classes.close} onClick={() => done({ optionSelected: '' })} />}
          <PromptIcon icon={icon} classes={classes} />
          <Markup component="h2" variant="h2" className={classes.title} html={title} />
          <Markup component="div" className={classes.description} html={description} />
          {checkboxes.map((label, index) => (
            <FormControlLabel
              key={label}
              className={classes.checkbox}
              label={<Markup html={label} />}
              control={
                <Checkbox
                  checked={checkboxesValues[index] ?? false}
                  onChange={(_, isTicked) => setCheckboxesValues({ ...checkboxesValues, [index]: isTicked })}
                />
              }
            />
          ))}
        </CardPage>
      </div>
      {isExplained && <Explanation content={explanationPrompt} onClose={toggleExplanation} />}
    </>
  )
}

/**
 * `loadingBar` comes after the spread and repeats its rules, so that only the background changes.
 * The whole `classes` object goes to the timeout hook and to `PromptIcon`, so the names of these
 * keys matter to them.
 */
const useStyles = makeStyles({ name: 'Prompt' })(({ palette, spacing }) => ({
  container: {},
  content: { alignItems: 'center', gap: spacing(1.5), textAlign: 'center' },
  close: { alignSelf: 'flex-end', margin: spacing(-1.5, -1, -1.5, 0) },
  icon: { width: 56, height: 56, fontSize: 56, color: palette.primary.main },
  iconLottie: { height: 75 },
  title: {},
  description: { color: palette.text.secondary, '& ul, & ol': { textAlign: 'start' } },
  checkbox: { alignSelf: 'stretch', margin: 0, textAlign: 'start', '& .MuiCheckbox-root': { padding: 10 } },
  actions: { '& > *': { flexBasis: 0 } },
  explanationButton: { color: palette.text.secondary },
  ...loadingBarRules,
  loadingBar: { ...loadingBarRules.loadingBar, background: palette.primary.light },
}))
