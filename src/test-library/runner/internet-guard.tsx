/*
 * Draws its children while the phone counts as online, and a waiting card otherwise. An effect
 * asks the phone at once and then at a fixed interval, and its answers set the state that picks
 * between the two. The first yes ends the interval, so a connection lost later in the test does
 * not take it off the page.
 */
import { CircularProgress } from '@mui/material'
import { type ReactNode, useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { VantrelInstance } from '#device'
import { Markup } from '#views/widgets'
import type { InternetRequirement } from '../registry/test-params.ts'
import { FullPage } from '../widgets/full-page.tsx'
import { logError } from '../widgets/log.ts'
import { TestCard } from '../widgets/test-card.tsx'

interface InternetGuardProps {
  vantrel: VantrelInstance
  requirement: InternetRequirement | undefined
  children: ReactNode
}

/** Has a test that needs the internet wait for it. Once the phone is online the test has its way. */
export function InternetGuard({ vantrel, requirement, children }: InternetGuardProps) {
  const { classes } = useStyles()
  // Starts as true, so the children are mounted before the first answer. A first answer of no
  // unmounts them until a yes arrives.
  const [isConnected, setConnected] = useState(true)
  // Undefined without a requirement, which keeps the effect idle. A timeout that is missing or 0
  // becomes 5000, while 30 stays 30.
  const period = requirement && (requirement.timeout || 5000)
  useEffect(() => {
    if (!period) return
    const look = async () => {
      const answer = await vantrel.api.net.isConnected().promise().catch(logError)
      // Says nothing about the connection, so the state stays as it was and the timer goes on
      // looking.
      if (answer === undefined) return
      setConnected(answer)
      if (answer) clearInterval(timer)
    }
    const timer = setInterval(look, period)
    void look()
    return () => clearInterval(timer)
  }, [vantrel, period])
  if (isConnected) return children
  return (
    <FullPage className={classes.page}>
      <TestCard
        content={
          <div className={classes.content}>
            <CircularProgress aria-hidden />
            <Markup component="h1" variant="h3" className={classes.instructions} html={requirement?.instructions} />
          </div>
        }
      />
    </FullPage>
  )
}

const useStyles = makeStyles({ name: 'TestClassContainer' })(({ spacing }) => ({
  page: { display: 'grid', alignContent: 'center' },
  content: { display: 'grid', justifyItems: 'center', gap: spacing(3), padding: spacing(3, 0) },
  instructions: { textAlign: 'center' },
}))
