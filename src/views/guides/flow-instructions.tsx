import { Button, Checkbox, FormControlLabel } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { FlowInstructionsView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'

interface FlowInstructionsProps extends ViewProps<FlowInstructionsView> {
  /** The way never to see it again stands above all else, not by the way on. */
  isCheckboxFirst?: boolean
  /** Another look's class names, by rule name. */
  classes?: { paper?: string; checkbox?: string; img?: string }
}

/** A picture of how a guide will go, and a way never to see it again. */
export function FlowInstructions({ strings, instructionBody, isCheckboxFirst, done, ...look }: FlowInstructionsProps) {
  const { classes } = useStyles(undefined, { props: { classes: look.classes } })
  const [dontShowAgain, setDontShowAgain] = useState(false)
  const checkbox = (
    <FormControlLabel
      className={classes.checkbox}
      control={<Checkbox checked={dontShowAgain} onChange={() => setDontShowAgain(!dontShowAgain)} />}
      label={strings.checkboxCaption}
    />
  )
  return (
    <Page
      header={isCheckboxFirst && checkbox}
      title={strings.instructionTitle}
      isCentred
      classes={{ root: classes.container, content: classes.paper }}
      actions={
        <>
          {!isCheckboxFirst && checkbox}
          <Button variant="contained" className={classes.btn} onClick={() => done({ dontShowAgain })}>
            {strings.continueButtonCaption}
          </Button>
        </>
      }
    >
      {typeof instructionBody === 'object' && <Icon icon={instructionBody} classesIcon={classes.img} />}
    </Page>
  )
}

const useStyles = makeStyles({ name: 'FlowInstructions' })(({ palette }) => ({
  container: {},
  paper: {},
  checkbox: { alignSelf: 'center', minHeight: 44, margin: 0 },
  img: { order: -1, maxWidth: '100%', color: palette.primary.main, fontSize: 96 },
  btn: {},
}))
