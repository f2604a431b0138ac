import { Button } from '@mui/material'
import { type ReactNode, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptConnectTerminalView } from '#contracts/prompts'
import { PromptConnectTerminalAction } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { useClosing } from '../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** Asks for a terminal's code, to scan or to type. Only its buttons close it. */
export function PromptConnectTerminal(props: ViewProps<PromptConnectTerminalView>) {
  const { title, description, scanSection, orSection, serialSection, closeButton, skipButton, event, done } = props
  const { minimumInputPcCode: leastLength = 0 } = props
  const { classes } = useStyles()
  const { open, closeThen } = useClosing()
  const [code, setCode] = useState(serialSection.defaultValue ?? '')
  const leave = (optionSelected: string, reason: PromptConnectTerminalAction) =>
    closeThen(() => {
      event('close', { reason })
      done({ optionSelected })
    })
  const scan = () =>
    closeThen(() => {
      event('shouldScan', {})
      done({ optionSelected: scanSection.button.id })
    })
  const { inputLabel, button } = serialSection
  return (
    <ViewDialog
      open={open}
      maxWidth="md"
      title={title}
      description={description}
      icon={<MaterialIcon icon="point_of_sale" className={classes.icon} />}
      closeButtonId="connect_terminal_prompt_close_icon"
      onCloseButton={closeButton && (() => leave(closeButton.id, PromptConnectTerminalAction.Close))}
      actions={
        skipButton?.caption && (
          <Button
            id="connect_terminal_prompt_skip_button"
            variant="outlined"
            onClick={() => leave(skipButton.id, PromptConnectTerminalAction.Skip)}
          >
            <Markup html={skipButton.caption} />
          </Button>
        )
      }
    >
      <div className={classes.ways}>
        <Way picture="qr_code_scanner">
          <Markup component="p" html={scanSection.caption} />
          <Button fullWidth variant="contained" onClick={scan}>
            <Markup html={scanSection.button.caption} />
          </Button>
        </Way>
        <Markup className={classes.or} html={orSection.caption} />
        <Way picture="dialpad">
          <TextFieldWithKeyboard
            className={classes.code}
            placeholder={inputLabel}
            value={code}
            onChange={({ target }) => setCode(target.value)}
            slotProps={{ htmlInput: { 'aria-label': inputLabel } }}
          />
          <Button
            fullWidth
            variant="contained"
            disabled={code.length < Math.max(leastLength, 1)}
            onClick={() => closeThen(() => done({ optionSelected: button.id, value: code }))}
          >
            <Markup html={button.caption} />
          </Button>
        </Way>
      </div>
    </ViewDialog>
  )
}

function Way({ picture, children }: { picture: string; children: ReactNode }) {
  const { classes } = useStyles()
  return (
    <div className={classes.way}>
      <MaterialIcon icon={picture} className={classes.picture} />
      {children}
    </div>
  )
}

const useStyles = makeStyles({ name: 'PromptConnectTerminal' })(({ breakpoints, palette, spacing }) => {
  const line = { content: "''", flex: 1, background: palette.divider }
  const beside = breakpoints.up('sm')
  return {
    icon: { color: palette.primary.main, fontSize: 48 },
    ways: {
      display: 'grid',
      gap: spacing(2),
      marginTop: spacing(2),
      [beside]: { gridTemplateColumns: '5fr 2fr 5fr' },
    },
    way: {
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing(1.5),
    },
    picture: { color: palette.text.secondary, fontSize: 48, [lowScreen]: { display: 'none' } },
    /** A line on either side of the word. */
    or: {
      display: 'flex',
      alignItems: 'center',
      gap: spacing(1),
      color: palette.text.secondary,
      '&::before, &::after': { ...line, height: 1 },
      [beside]: { flexDirection: 'column', '&::before, &::after': { width: 1, height: 'auto' } },
    },
    code: { width: '100%' },
  }
})
