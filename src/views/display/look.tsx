import { CacheProvider } from '@emotion/react'
import type { Theme } from '@mui/material'
import { ThemeProvider } from '@mui/system'
import type { ReactNode } from 'react'
import { useStyleCache } from './style-caches.ts'

/** Draws what is inside in a theme, with styles that run as the theme's language does. */
export function Look({ theme, children }: { theme: Theme; children: ReactNode }) {
  return (
    <CacheProvider value={useStyleCache(theme.direction)}>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </CacheProvider>
  )
}
