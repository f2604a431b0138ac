import type { ProgressStepStatus, ProgressTileStatus } from '#shared'

/** Follows one device through the steps of a job. Icons are names of glyphs. */
export interface ProgressTileView {
  input: {
    status: ProgressTileStatus
    title: string
    subTitle?: string | undefined
    showCloseButton?: boolean | undefined
    /** Takes the place of everything below the title. */
    overlayNotification?: { icon?: string; title?: string; subTitle?: string } | undefined
    /** What came of the job, in place of its steps. A result is a text, or a glyph where its type says otherwise. */
    summary?: { entries: { content: string; type?: string; result: string }[] } | undefined
    steps?: { icon: string; title: string; status: ProgressStepStatus }[] | undefined
    tileBottomIcon?: string | undefined
    tileBottomLabel?: string | undefined
  }
  result: undefined
  events: { close: object }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ProgressTile: ProgressTileView
  }
}
