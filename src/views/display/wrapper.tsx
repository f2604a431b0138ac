import { CssBaseline } from '@mui/material'
import { useEffect, useMemo, useSyncExternalStore } from 'react'
import type { ViewTransport } from '#engine'
import { pageLanguage } from '#shared'
import { OpenLink } from '../widgets/text/open-link.ts'
import { OwnWords } from '../widgets/text/own-words.ts'
import { Look } from './look.tsx'
import { viewsOf } from './registry.ts'
import { ignoreStrayPresses } from './stray-presses.ts'
import { buildTheme } from './theme.ts'
import { transportState } from './transport-state.ts'
import { ViewTreeDisplay } from './view-tree-display.tsx'

interface WrapperProps {
  transport: ViewTransport
  /** Opens, outside the app, the links that views leave to the display. */
  openLink?: ((address: string) => void) | undefined
}

/** The display's root: the engine's views in the theme and the flavour that the theme document selects. */
export function Wrapper({ transport, openLink }: WrapperProps) {
  const { parameters } = transportState(transport)
  const received = useSyncExternalStore(parameters.subscribe, parameters.get)
  const { theme: configuration, language = 'english', words = {} } = received ?? {}
  const { lang, dir } = useMemo(() => pageLanguage(language), [language])
  const theme = useMemo(() => buildTheme(configuration ?? {}, dir), [configuration, dir])
  const flavour = configuration?.qorViewsFlavor ?? ''
  const views = useMemo(() => viewsOf(flavour), [flavour])

  // By now the display listens, so nothing that the engine answers is lost.
  useEffect(() => void transport.initializeAsDisplay(), [transport])

  useEffect(() => void Object.assign(document.documentElement, { lang, dir }), [lang, dir])

  useEffect(() => ignoreStrayPresses(document), [])

  return (
    <Look theme={theme}>
      <CssBaseline />
      <OpenLink value={openLink}>
        <OwnWords value={words}>
          <ViewTreeDisplay transport={transport} views={views} />
        </OwnWords>
      </OpenLink>
    </Look>
  )
}
