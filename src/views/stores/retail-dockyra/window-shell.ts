interface ShellWindow {
  minimize(): void
  maximize(): void
  restore(): void
  isMaximized(): boolean
}

/** A store's desktop shell lets the page reach its window; without a shell there is none. */
type ShellModule = (name: string) => { remote?: { BrowserWindow?: { getFocusedWindow(): ShellWindow | null } } }

export function focusedWindow(): ShellWindow | undefined {
  const { require: load } = window as { require?: ShellModule }
  return load?.('electron').remote?.BrowserWindow?.getFocusedWindow() ?? undefined
}
