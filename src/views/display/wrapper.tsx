import createCache from '@emotion/cache'
import { CacheProvider } from '@emotion/react'
import { CssBaseline } from '@mui/material'
import { ThemeProvider } from '@mui/system'
import { useEffect, useMemo, useSyncExternalStore } from 'react'
import type { ViewTransport } from '#engine'
import { viewFlavours } from '../flavours/index.ts'
import { OpenLink } from '../widgets/text/open-link.ts'
import { views } from './registry.ts'
import { buildTheme } from './theme.ts'
import { transportState } from './transport-state.ts'
import { ViewTreeDisplay } from './view-tree-display.tsx'

/** Names the style classes of this module, apart from any other style scope on the page. */
const viewsClassNameGenerator = createCache({ key: 'main', prepend: true })

interface WrapperProps {
  transport: ViewTransport
  /** Opens, outside the app, the links that views leave to the display. */
  openLink?: ((address: string) => void) | undefined
}

/** The display's root: the engine's views in the theme and the flavour that the theme document selects. */
export function Wrapper({ transport, openLink }: WrapperProps) {
  const { parameters } = transportState(transport)
  const configuration = useSyncExternalStore(parameters.subscribe, parameters.get)?.theme
  const theme = useMemo(() => buildTheme(configuration ?? {}), [configuration])
  const flavour = configuration?.qorViewsFlavor ?? ''
  const effectiveViews = useMemo(() => ({ ...views, ...viewFlavours[flavour] }), [flavour])

  // By now the display listens, so nothing that the engine answers is lost.
  useEffect(() => void transport.initializeAsDisplay(), [transport])

  return (
    <CacheProvider value={viewsClassNameGenerator}>
      <ThemeProvider theme={theme}>
        <CssBaseline />
        <OpenLink value={openLink}>
          <ViewTreeDisplay transport={transport} views={effectiveViews} />
        </OpenLink>
      </ThemeProvider>
    </CacheProvider>
  )
}
