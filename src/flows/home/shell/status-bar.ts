import { apiRoot } from '#device'
import { log } from './home.ts'
import type { StatusBar } from './home-document.ts'

/** Colours the phone's status bar for a screen that opens, or closes again. A phone that refuses keeps its own. */
export function applyStatusBar(moment: 'onEnter' | 'onExit', statusBar: StatusBar | undefined): void {
  const { display } = apiRoot.api
  const colour = statusBar?.color?.[moment]
  const style = statusBar?.style?.[moment]
  if (colour) display.setStatusBarBackgroundColor(colour).catch(log.logError)
  if (style) display.setStatusBarStyle(style).catch(log.logError)
}
