/*
 * Asks the phone to look for an NFC tag and shows a caption for the state of the search. The
 * search writes its outcome to `found`, while the countdown is the only caller of `done`: it
 * reports on the first tick after an outcome is known, or when the time is up. The search is
 * repeated after the customer returns, and an earlier search may still deliver the tag.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode, unlessAborted } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  Image,
  imageResources,
  log,
  ProgressContainer,
  resultOfRefusal,
  useCountdown,
  useProcedure,
  useReturns,
} from '../../widgets/index.ts'

const defaultParams = {
  /** In milliseconds. */
  testTimeout: 30_000,
  testOnDeviceIcon: './images/tests/nfc.svg',
  strings: {
    testTitle: 'NFC Detector Test',
    isLookingForNFCCaption: 'Waiting For response from device',
    valueRetrievedFromPromise: 'Value returned , calculating result...',
    testPassed: 'NFC tag was detected!',
    testFailed: 'Failed to detect NFC tag!',
    isNotSupported: 'Hardware is not supported!',
  },
}

/** Waits until an NFC tag is held to the phone. */
export const NFCDetector = defineTest({ defaultParams }, ({ params, vantrel, done }) => {
  const { strings, testTimeout, testOnDeviceIcon } = params
  const { classes } = useStyles()
  /** The result, from when the phone has answered until the next second has passed. */
  const [found, setFound] = useState<TestResultCode>()
  const isSearching = found === undefined

  // Only a `Fail` is forgotten when the search starts anew. A tag already found stays found, and
  // so does a refusal.
  useProcedure(async signal => {
    // What the phone missed while the customer was away doesn't count.
    setFound(known => (known === TestResultCode.Fail ? undefined : known))
    const search = vantrel.api.connectivity.detectNfcTag(testTimeout).promise()
    // After a short absence the search before may still go on, and be the one that finds the tag.
    search.then(
      tag => tag && setFound(TestResultCode.Pass),
      () => {},
    )
    // Two handlers watch the same promise. The one above records a tag even after this run has
    // been aborted, and its empty rejection handler keeps a failure from surfacing as unhandled
    // there; this one also deals with empty answers and errors.
    try {
      const tag = await unlessAborted(signal, search)
      setFound(tag ? TestResultCode.Pass : TestResultCode.Fail)
    } catch (error) {
      setFound(resultOfRefusal(error))
    }
  }, useReturns())

  const leftTime = useCountdown(testTimeout / 1000, left => {
    // A tag found 3.4 seconds in is reported on the next tick, which leaves its caption on the
    // screen for a moment. While nothing is found, ticks above 0 change nothing.
    if (isSearching && left > 0) return
    log('setting test result')
    done(found ?? TestResultCode.Fail)
  })

  const results: Partial<Record<TestResultCode, string>> = {
    [TestResultCode.Pass]: strings.testPassed,
    [TestResultCode.Fail]: strings.testFailed,
    [TestResultCode.NotSupported]: strings.isNotSupported,
  }
  // A result that has no text in the table gives an undefined caption.
  const caption = isSearching ? strings.isLookingForNFCCaption : results[found]
  return (
    <FullPage>
      <div className={classes.nfcDetectorScreen}>
        <Markup component="h1" variant="h2" className={classes.nfcDetectorTestTitle} html={strings.testTitle} />
        <Image
          src={testOnDeviceIcon || imageResources.autoTestBackground}
          alt="test icon"
          className={classes.nfcDetectorTestIcon}
        />
        <Markup component="p" variant="h4" html={caption} aria-live="polite" />
      </div>
      {leftTime > 0 && <ProgressContainer seconds={leftTime} />}
    </FullPage>
  )
})

const useStyles = makeStyles({ name: 'NFCDetector' })(({ palette, spacing }) => ({
  nfcDetectorScreen: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(4),
    boxSizing: 'border-box',
    minHeight: '100%',
    padding: spacing(3),
    textAlign: 'center',
    background: palette.background.paper,
  },
  nfcDetectorTestTitle: { margin: 0 },
  nfcDetectorTestIcon: { width: 160, maxWidth: 160 },
}))
