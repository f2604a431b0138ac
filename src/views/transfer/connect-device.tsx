import { Button, CircularProgress, Divider, Slide, TextField, Typography } from '@mui/material'
import { type FormEvent, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ConnectDeviceView } from '#contracts/transfer'
import { RemoteConnectionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { QrCode } from '../widgets/codes/qr-code.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { isAppleDevice, isMobileDevice } from '../widgets/phone/user-agent.ts'
import { Markup } from '../widgets/text/markup.tsx'

const isApple = isAppleDevice()

/** Takes the code that another phone shows. While that phone is looked for, nothing else can be pressed. */
export function ConnectDevice(props: ViewProps<ConnectDeviceView>) {
  const { strings, connectionState, otaConnectionDetails = {}, instructions = [], event } = props
  const { classes } = useStyles()
  const [code, setCode] = useState('')
  const [showError, setShowError] = useState(false)
  const errorId = useId()
  const hasFailed = connectionState === RemoteConnectionState.ConnectionError
  const isConnecting = connectionState === RemoteConnectionState.Connecting

  const connect = (submission: FormEvent) => {
    submission.preventDefault()
    setShowError(!code)
    if (code) event('connect', { connectionCode: code, connectionType: 'Code' })
  }
  return (
    <>
      <Page title={strings.title} classes={{ root: classes.container }}>
        <div className={classes.columns} inert={isConnecting}>
          {Object.keys(otaConnectionDetails).length > 0 && (
            <QrCode value={strings.title} size={150} className={classes.qr} />
          )}
          <form className={classes.form} onSubmit={connect}>
            <TextField
              id="standard-with-placeholder"
              label={strings.enter_code_default}
              placeholder={strings.enter_code_default}
              fullWidth
              value={code}
              error={showError || hasFailed}
              slotProps={{ htmlInput: { 'aria-describedby': errorId } }}
              onChange={({ target }) => {
                setCode(target.value)
                setShowError(!target.value)
              }}
            />
            <div id={errorId} role="alert" className={classes.error}>
              {hasFailed && <Markup component="p" variant="body2" html={strings.error_failed_connection} />}
              {showError && <Markup component="p" variant="body2" html={strings.error_no_code_entered} />}
            </div>
            <Button
              type="submit"
              variant="contained"
              disableRipple={isApple}
              endIcon={<Icon icon={{ icon: 'arrow_forward' }} />}
            >
              <Markup html={strings.action_caption} />
            </Button>
          </form>
        </div>
        {instructions.length > 0 && !isMobileDevice() && (
          <>
            <Divider />
            <ul className={classes.instructions}>
              {instructions.map(({ title, description, illustrationUrl }) => (
                <li key={title} className={classes.instruction}>
                  <img src={illustrationUrl} alt="" className={classes.illustration} />
                  <Markup component="h3" variant="h5" html={title} />
                  <Markup component="p" variant="body2" html={description} />
                </li>
              ))}
            </ul>
          </>
        )}
      </Page>
      <Slide in={isConnecting} direction="up" mountOnEnter unmountOnExit>
        <div className={classes.cover} role="status">
          <div className={classes.popUp}>
            <CircularProgress size={80} aria-hidden />
            <Typography variant="h4" component="p">
              Connecting...
            </Typography>
          </div>
        </div>
      </Slide>
    </>
  )
}

const useStyles = makeStyles({ name: 'ConnectDevice' })(({ breakpoints, palette, shape, shadows, spacing }) => ({
  container: {},
  columns: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(3),
    margin: spacing(3, 0),
    [breakpoints.up(550)]: { flexDirection: 'row', alignItems: 'flex-start' },
  },
  qr: { alignSelf: 'center', boxShadow: shadows[3] },
  form: { flex: 1, display: 'flex', flexDirection: 'column', gap: spacing(1), maxWidth: 420 },
  error: { minHeight: 35, color: palette.error.main },
  instructions: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    gap: spacing(3),
    margin: spacing(3, 0),
    padding: 0,
    listStyle: 'none',
  },
  instruction: { display: 'grid', gap: spacing(1), alignContent: 'start', width: 130 },
  illustration: { width: '100%' },
  cover: {
    position: 'absolute',
    inset: 0,
    display: 'grid',
    placeItems: 'center',
    padding: 15,
    background: palette.mode === 'light' ? 'rgba(245, 245, 245, 0.5)' : 'rgba(0, 0, 0, 0.5)',
  },
  popUp: {
    display: 'grid',
    justifyItems: 'center',
    gap: spacing(3),
    width: '100%',
    maxWidth: 465,
    padding: spacing(5, 3),
    borderRadius: shape.borderRadius,
    boxShadow: shadows[6],
    background: palette.background.paper,
    color: palette.primary.main,
  },
}))
