/** Plays one video until the flow takes the view away. */
export interface VideoPlayerView {
  input: { videoUrl: string }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    VideoPlayer: VideoPlayerView
  }
}
