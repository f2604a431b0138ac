/*
 * Gets a code from the camera or from a typed field and answers with it through done. Both ways
 * meet in answer, which first runs the code through outputSearchReplace. The showsCamera flag
 * decides whether CodeScanner or the button to open it is there; the button checks the permission
 * before it sets the flag. Refused access is reported as an event and doesn't end the view.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ScanCodeView } from '#contracts/trade-in'
import { debugLog } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { useAllWords } from '../widgets/text/all-words.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { CodeScanner } from './code-scanner.tsx'

const log = debugLog('qor:views:scanCode')

/** Asks for a code: before the camera or, where the flow allows it, typed. */
export function ScanCode(props: ViewProps<ScanCodeView>) {
  const { strings = {}, allowManualInput, manualInputDefaultValue = '', noAutoCameraStream = false } = props
  const { closeButton, scanOutputReplacement, done, event } = props
  const { classes } = useStyles()
  // Starts from the default, so a form sent untouched answers with the text it shows.
  const [typed, type] = useState(manualInputDefaultValue)
  const [showsCamera, showCamera] = useState(!noAutoCameraStream)
  const [hasFailed, setFailed] = useState(false)
  const words = useAllWords()
  const answer = (code: string) => done({ result: outputSearchReplace(code, scanOutputReplacement) })
  const openCamera = async () => {
    if (await cameraHasPermissions()) showCamera(true)
    else event('cameraPermissionDenied', {})
  }
  // Skips answer, so no replacement touches this result; optionSelected tells the flow that the
  // view was closed, by the button's id or else 'close'.
  const close = () => {
    showCamera(false)
    done({ result: '', optionSelected: closeButton?.id ?? 'close' })
  }
  const tellFailure = (error: unknown) => {
    log('the camera gives no picture: %o', error)
    // Back to the starting choice: with noAutoCameraStream the scanner goes away, the open button
    // returns and the failure text can show.
    showCamera(!noAutoCameraStream)
    setFailed(true)
    // Object() lets name be read even if the error is null or undefined.
    if (Object(error).name === 'NotAllowedError') event('cameraPermissionDenied', {})
  }
  return (
    <Page
      title={allowManualInput ? strings.remote_host_scan_your_computer : undefined}
      classes={{ content: classes.content }}
      actions={
        showsCamera ? (
          closeButton?.caption && <CustomButton onClick={close}>{closeButton.caption}</CustomButton>
        ) : (
          <CustomButton variant="contained" startIcon={<Icon icon={{ icon: 'photo_camera' }} />} onClick={openCamera}>
            {strings.open_camera_stream_button_caption}
          </CustomButton>
        )
      }
    >
      {allowManualInput && (
        <form
          className={classes.form}
          onSubmit={submit => {
            // Without this the browser would send the form itself and reload the page.
            submit.preventDefault()
            answer(typed)
          }}
        >
          <Markup component="p" html={strings.manual_entry_title} />
          <TextFieldWithKeyboard
            fullWidth
            label={strings.manual_entry_instruction}
            placeholder={strings.manual_entry_instruction ?? ''}
            defaultValue={manualInputDefaultValue}
            onChange={({ target }) => type(target.value)}
          />
          <CustomButton type="submit" variant="contained">
            {strings.manual_entry_button_caption}
          </CustomButton>
        </form>
      )}
      {showsCamera && <CodeScanner onScan={answer} onError={tellFailure} />}
      {hasFailed && !showsCamera && <Markup component="p" role="alert" html={words.cameraFailed} />}
    </Page>
  )
}

const modifications: Record<string, (text: string) => string> = {
  toUpper: text => text.toUpperCase(),
  toLower: text => text.toLowerCase(),
  trim: text => text.trim(),
}

/** Rewrites a code as the flow wants it, such as without the words that some labels print before it. */
export function outputSearchReplace(code: string, replacement: ScanCodeView['input']['scanOutputReplacement']): string {
  if (!replacement) return code
  const { searchRegex, replace, modify = [] } = replacement
  // With searchRegex '^IMEI:', an empty replace and modify ['trim', 'toUpper'], 'IMEI: ab12'
  // becomes ' ab12', then 'ab12', then 'AB12'.
  const replaced = code.replace(new RegExp(searchRegex), replace)
  // Runs the modifications in the given order; a name that isn't in the table leaves the text as
  // it is.
  return modify.reduce((text, name) => modifications[name]?.(text) ?? text, replaced)
}

/** Whether the app may use the camera, or may ask. */
async function cameraHasPermissions(): Promise<boolean> {
  try {
    if (navigator.permissions) {
      // The state 'prompt' passes too, since the browser will ask once the camera is opened.
      const { state } = await navigator.permissions.query({ name: 'camera' as PermissionName })
      return state !== 'denied'
    }
    // Without the Permissions API the way to find out is to open the camera; its tracks are
    // stopped at once so that it isn't left running.
    const stream = await navigator.mediaDevices.getUserMedia({ video: true })
    for (const track of stream.getTracks()) track.stop()
    return true
  } catch (error) {
    log('the camera may not be used: %o', error)
    return false
  }
}

const useStyles = makeStyles({ name: 'ScanCode' })(({ spacing }) => ({
  content: { gap: spacing(3) },
  form: { display: 'grid', gap: spacing(1.5) },
}))
