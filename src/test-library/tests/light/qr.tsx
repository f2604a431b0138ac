import { QRCodeSVG } from 'qrcode.react'
import { useEffect, useEffectEvent } from 'react'
import { makeStyles } from 'tss-react/mui'
import { generateGuid, TestResultCode } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import { FullPage, log, useCountdown } from '../../widgets/index.ts'

const defaultParams = {
  /** The same as long as the page lives. */
  qrCodeValue: generateGuid(),
  /** In pixels. */
  qrSize: 400,
  qrCorrectionLevel: 'H' as 'L' | 'M' | 'Q' | 'H',
  includeMargin: true,
  qrBackgroundColor: 'white',
  qrForegroundColor: 'black',
  backgroundColor: '#fff',
  /** In milliseconds. */
  testTimeout: 10_000,
  strings: {
    testSkipButton: 'Skip',
    timeoutMessage: 'Timeout - do you want to try again?',
    testSkipButtonHeader: 'If you are unable to complete the test you can skip',
  },
}

/** Shows a code to a camera that looks at the phone, until that has read it or the time is up. */
export const QR = defineTest({ defaultParams }, ({ params, done, on }) => {
  const { classes } = useStyles()
  const finish = useEffectEvent((data: unknown) => {
    log('Received qrDetected event ', data)
    done(TestResultCode.Pass)
  })
  useEffect(() => on('qrDetected', data => finish(data)), [on])
  const leftTime = useCountdown(params.testTimeout / 1000, left => left < 0 && done(TestResultCode.Pass))
  return (
    <FullPage background={params.backgroundColor} className={classes.page}>
      {leftTime > 0 && (
        <QRCodeSVG
          id="qr"
          className={classes.code}
          title={params.qrCodeValue}
          value={params.qrCodeValue}
          size={params.qrSize}
          level={params.qrCorrectionLevel}
          marginSize={params.includeMargin ? 4 : 0}
          bgColor={params.qrBackgroundColor}
          fgColor={params.qrForegroundColor}
        />
      )}
    </FullPage>
  )
})

const useStyles = makeStyles()({
  page: { display: 'grid', placeContent: 'center' },
  /** A code that is cut off can't be read. */
  code: { maxWidth: '100vw', maxHeight: '100vh' },
})
