/** A picture or an animation that celebrates a step, or consoles. */
export interface ImageCardView {
  input: {
    /** "lottie" plays the animation at the address; everything else is a picture. */
    type?: string | undefined
    url: string
    strings: { title: string }
  }
  result: undefined
  events: { lottieAnimationEnd: void }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ImageCard: ImageCardView
  }
}
