import { Divider, Paper } from '@mui/material'
import { useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TextInputPromptView } from '#contracts/prompts'
import { ValidationType } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { CustomButton } from '../../widgets/buttons/custom-button.tsx'
import { OptionList } from '../../widgets/buttons/option-list.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useTextPrompt } from './use-text-prompt.ts'
import { ValueField } from './value-field.tsx'

/** Asks for one value. What can be pressed follows whether it will do. */
export function TextInputPrompt(props: ViewProps<TextInputPromptView>) {
  const { title, icon, options, body, textInput } = props
  const { validationFunction: type } = textInput
  const { classes, cx } = useStyles()
  const titleId = useId()
  const { entry, enter, submit, submitOnEnter, isOff, reportBodyClick, purpose, refusal, describedBy } =
    useTextPrompt(props)
  return (
    <Page isCentred classes={{ root: cx(classes.container, textInput.id) }} style={{ zIndex: textInput.zIndex }}>
      <div
        className={cx(
          classes.inContainer,
          type === ValidationType.Date && classes.datePickerInContainer,
          !body && classes.noBody,
        )}
      >
        <Paper elevation={0} className={classes.paper}>
          <div className={classes.title}>
            <Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'large' }} />
            <Markup id={titleId} component="h2" variant="h3" html={title} />
          </div>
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
          />
          <OptionList
            options={options.map(option => ({ level: 'primary', ...option }))}
            onChoose={submit}
            isOff={isOff}
            Button={CustomButton}
            classes={{ button: classes.btn }}
          />
        </Paper>
        <Markup component="div" className={classes.body} html={body} onClick={reportBodyClick} />
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'TextInputPrompt' })(({ spacing }) => ({
  container: {},
  inContainer: { width: '100%', maxWidth: 560, textAlign: 'start' },
  noBody: {},
  datePickerInContainer: { maxWidth: 372 },
  paper: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(2),
    padding: spacing(3, 2),
    boxShadow: '0 2px 8px 0 rgba(0, 0, 0, 0.16)',
  },
  title: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  icon: { maxWidth: 35 },
  description: {},
  btn: {},
  body: { marginTop: spacing(2), textAlign: 'center', opacity: 0.7, '& a': { color: 'inherit' } },
}))
