/*
 * Asks for one text value on a card, with the options as buttons and the explanations as further
 * buttons underneath. Entry, checking and submitting come from useTextPrompt, and this view
 * spreads what the hook returns over the field, the options and the texts. Choosing an explanation
 * stores it in local state, which opens it over the card and makes the card inert until it is
 * closed.
 */
import { Divider } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TextInputPromptView } from '#contracts/prompts'
import { ValidationType } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { MaskedOutlinedField, type MaskedOutlinedFieldProps } from '../../prompts/text-input/masked-outlined-field.tsx'
import { useTextPrompt } from '../../prompts/text-input/use-text-prompt.ts'
import { ValueField } from '../../prompts/text-input/value-field.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { OptionList } from '../../widgets/buttons/option-list.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { CardPage } from './card-page.tsx'
import { Explanation } from './explanation.tsx'

/** Asks for one value on a card. What it is, or where to find it, opens from below. */
export function QuessiteTextInputPrompt(props: ViewProps<TextInputPromptView>) {
  const { title, icon, options, body, useSecondaryBody, explanation = [] } = props
  // The default goes in before both the hook and ValueField get textInput, so the two work with
  // the same validation function. A function given in the props wins, and only null or undefined
  // falls back to Text.
  const textInput = {
    ...props.textInput,
    validationFunction: props.textInput.validationFunction ?? ValidationType.Text,
  }
  const { classes, cx } = useStyles()
  const titleId = useId()
  const { entry, enter, submit, submitOnEnter, isOff, reportBodyClick, purpose, refusal, describedBy } = useTextPrompt({
    ...props,
    textInput,
  })
  // Holds the chosen explanation itself, with undefined for closed, so one value says both whether
  // something is open and what to show.
  const [instruction, setInstruction] = useState<(typeof explanation)[number]>()
  // Built once and placed by useSecondaryBody: inside the card after the field when it is set,
  // otherwise below the card ahead of the explanation buttons. It never shows in both places.
  const bodyText = <Markup component="div" className={classes.body} html={body} onClick={reportBodyClick} />
  // The default level stands before the spread, so an option's own level wins: { id: 'skip',
  // level: 'alternative' } stays alternative, while { id: 'continue' } becomes primary. In the
  // list of explanations, entry means the explanation and hides the hook's entry, which holds the
  // typed text.
  return (
    <>
      <div inert={instruction !== undefined}>
        <CardPage
          classes={{ root: cx(classes.container, textInput.id), content: classes.paper }}
          style={{ zIndex: textInput.zIndex }}
          actions={
            <OptionList
              isColumn
              options={options.map(option => ({ level: 'primary', ...option }))}
              onChoose={submit}
              isOff={isOff}
              Button={CustomMuiButton}
              classes={{ button: classes.btn }}
            />
          }
          below={
            ((body && !useSecondaryBody) || explanation.length > 0) && (
              <>
                {!useSecondaryBody && bodyText}
                {explanation.map(entry => (
                  <CustomMuiButton key={entry.caption} onClick={() => setInstruction(entry)}>
                    <Markup html={entry.caption} />
                  </CustomMuiButton>
                ))}
              </>
            )
          }
        >
          <Icon icon={icon} classesIcon={classes.icon} />
          <Markup id={titleId} component="h2" variant="h2" html={title} />
          <Divider />
          <Markup {...purpose} component="div" className={classes.description} />
          {refusal && <Markup {...refusal} component="div" className={classes.description} />}
          <ValueField
            {...textInput}
            value={entry.text}
            isValid={entry.isValid}
            titleId={titleId}
            describedBy={describedBy}
            onKeyDown={submitOnEnter}
            onValue={enter}
            Field={QuessiteMaskedOutlinedField}
          />
          {useSecondaryBody && bodyText}
        </CardPage>
      </div>
      {instruction && (
        <Explanation
          content={{ title: instruction.title, options: [{ id: '', caption: instruction.okButtonCaption ?? '' }] }}
          image={instruction.image}
          onClose={() => setInstruction(undefined)}
        />
      )}
    </>
  )
}

/** A field that encourages: what won't do yet is no error while it is typed. */
function QuessiteMaskedOutlinedField(props: MaskedOutlinedFieldProps) {
  // Stands outside the prompt so that Field keeps the same identity between renders. A component
  // created during render would be mounted anew each time, and the input would lose its focus
  // while typing.
  const { classes } = useStyles()
  return <MaskedOutlinedField {...props} classes={{ notchedOutlineError: classes.unfinished }} />
}

/**
 * The repeated & in unfinished raises its specificity above the field's own error colour. It needs
 * a focused ancestor, so it stops applying once the focus leaves.
 */
const useStyles = makeStyles({ name: 'TextInputPrompt' })(({ palette, spacing }) => ({
  container: {},
  paper: { gap: spacing(2) },
  icon: { maxWidth: 48, fontSize: 48, color: palette.primary.main },
  description: { color: palette.text.secondary },
  btn: {},
  body: { color: palette.text.secondary, textAlign: 'center' },
  unfinished: { '.Mui-focused &&&&': { borderColor: 'rgb(21 175 175 / 0.87)' } },
}))
