/*
 * Draws a card for each instruction, with layout from the shared strip module and colours and the
 * entry animation from its own styles. On a phone it keeps only the first card and leaves out the
 * picture.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TestInstruction } from '#contracts/diagnostics'
import { appear } from '../../widgets/layout/appear.ts'
import strip from '../../widgets/layout/instruction-strip.module.css'
import { isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'

/** What the customer has to do, as cards side by side. Phones have room for the first. */
export function InstructionsPanel({ instructions }: { instructions: TestInstruction[] }) {
  const { classes, cx } = useStyles()
  const [isMobile] = useState(isMobileDevice)
  // An end of undefined makes slice return the whole list, so one expression serves both cases.
  // With three instructions a phone shows one card and other devices three. The title is the React
  // key, so titles within one list must differ.
  return (
    <div className={cx(strip.horInstructions, classes.horInstructions)}>
      {instructions.slice(0, isMobile ? 1 : undefined).map(({ title, description, illustrationUrl }) => (
        <div key={title} className={strip.instruction}>
          {!isMobile && illustrationUrl && <img src={illustrationUrl} alt="" />}
          <div>
            <Markup component="h3" html={title} className={cx(strip.title, classes.title)} />
            <Markup component="p" html={description} className={classes.text} />
          </div>
        </div>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'Instructions' })(({ palette }) => ({
  horInstructions: { animation: `${appear} 450ms` },
  title: { marginTop: 0, color: palette.primary.main },
  text: { color: palette.text.secondary },
}))
