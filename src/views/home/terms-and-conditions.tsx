import { FormControlLabel, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TermsAndConditionsView } from '#contracts/home'
import { ActionControlKind, ActionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomCheckbox } from '../widgets/buttons/custom-checkbox.tsx'
import { IntroLayout } from '../widgets/layout/intro-layout.tsx'
import { Markup, type MarkupLink } from '../widgets/text/markup.tsx'

/** The terms. What is not agreed with yet cannot be accepted. */
export function TermsAndConditions(props: ViewProps<TermsAndConditionsView>) {
  const { strings, actions, checklist = [], settings, event } = props
  const { classes, cx } = useStyles()
  // Holds the places of points in `checklist`, not their labels, so points with the same label are
  // ticked apart.
  const [ticked, setTicked] = useState<ReadonlySet<number>>(new Set())
  const [iUnderstandIsChecked, setIUnderstand] = useState(false)

  // `delete` tells whether the index was there. With 0 ticked, toggling 0 leaves nothing, and
  // toggling 1 leaves 0 and 1. It works on a copy, since React skips the update when it is given
  // the same set again.
  const toggle = (index: number) => {
    const next = new Set(ticked)
    if (!next.delete(index)) next.add(index)
    setTicked(next)
  }
  // The first rule that fits decides. Where `i_understand` is given, its box alone rules every
  // button. Otherwise the first button waits for the whole checklist: one tick of two gives 1 < 2,
  // so it stays disabled. The remaining cases go by the action's own state.
  const isDisabled = (index: number, state: ActionState) => {
    if (strings.i_understand) return !iUnderstandIsChecked
    if (index === 0 && checklist.length > 0) return ticked.size < checklist.length
    return state === ActionState.Disabled
  }
  // Hidden actions go before the buttons are numbered, so index 0 in `isDisabled` is the first
  // button on screen.
  const shown = actions.filter(({ state }) => state !== ActionState.Hidden)
  const openLink = ({ target }: MarkupLink) => event('linkSelected', { link: target })
  return (
    <IntroLayout
      title={strings.title}
      subtitle={checklist.length === 0 ? strings.i_agree : undefined}
      classes={{ title: classes.title, subtitle: classes.subtitle }}
      stickyActions={settings?.stickIAcceptSection}
      buttons={shown.map(({ id, type, state, strings: { caption } }, index) => ({
        caption,
        primary: type === ActionControlKind.Primary,
        disabled: isDisabled(index, state),
        onClick: () => event('actionClicked', { id }),
      }))}
    >
      <ul className={classes.list}>
        {checklist.length > 0
          ? checklist.map(({ checkboxDescription, checkboxLabel }, index) => (
              <li key={checkboxDescription + checkboxLabel} className={classes.terms}>
                <Markup component="div" html={checkboxDescription} onLink={openLink} />
                <FormControlLabel
                  className={classes.tick}
                  control={<CustomCheckbox checked={ticked.has(index)} onChange={() => toggle(index)} />}
                  label={checkboxLabel}
                />
              </li>
            ))
          : strings.i_agree_points?.map(point => (
              <li key={point} className={classes.terms}>
                <Markup component="div" html={point} onLink={openLink} />
              </li>
            ))}
      </ul>
      {strings.post_points_info && <Typography>{strings.post_points_info}</Typography>}
      {strings.i_understand && (
        <FormControlLabel
          className={cx(classes.tick, classes.understand)}
          control={
            <CustomCheckbox checked={iUnderstandIsChecked} onChange={(_, isChecked) => setIUnderstand(isChecked)} />
          }
          label={strings.i_understand}
        />
      )}
    </IntroLayout>
  )
}

const useStyles = makeStyles({ name: 'TermsAndConditions' })(({ spacing }) => ({
  title: {},
  subtitle: { marginTop: spacing(2) },
  list: { margin: spacing(2, 0), paddingInlineStart: spacing(2.5), listStyle: 'disc' },
  terms: { marginBottom: spacing(1.5), '& a': { color: 'inherit' } },
  tick: { minHeight: 44 },
  understand: { marginTop: spacing(1) },
}))
