/** Pictures that several tests show unless configuration has others. */
export const imageResources = {
  headphones: './images/headphones.svg',
  loadingGif: './images/loading.svg',
  speaker: './images/speaker.svg',
  stopwatch: './images/stopwatch.svg',
  thumbDown: './images/thumb-down.svg',
  thumbUp: './images/thumb-up.svg',
  /** A test that the phone does by itself. */
  autoTestBackground: './fonts/autoTestBackground.svg',
  vibrationIcon: './fonts/vibrationIcon.svg',
}
