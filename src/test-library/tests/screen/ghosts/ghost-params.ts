/** Where on the page a picture may be planted. */
export enum AvailableImagePosition {
  /**
   * The whole page, less the margin on each side.
   */
  Any = 'Any',
  Top = 'Top',
  TopRight = 'TopRight',
  TopLeft = 'TopLeft',
  Bottom = 'Bottom',
  BottomRight = 'BottomRight',
  BottomLeft = 'BottomLeft',
  Left = 'Left',
  Right = 'Right',
  Center = 'Center',
  /**
   * Takes customPosition as it is, without a margin. If that is missing, this entry is dropped.
   */
  Custom = 'Custom',
  PinnedToLeft = 'PinnedToLeft',
  PinnedToRight = 'PinnedToRight',
  PinnedToTop = 'PinnedToTop',
  PinnedToBottom = 'PinnedToBottom',
  /**
   * As wide as the page and 0.35 of its height: on a page 800 high it is 280 high and starts at
   * 520.
   */
  Keyboard = 'Keyboard',
  NavigationBar = 'NavigationBar',
  NotificationBar = 'NotificationBar',
  FullScreen = 'FullScreen',
}

const { Any, Top, TopRight, TopLeft, Left, Center, Right, Keyboard, NavigationBar, NotificationBar } =
  AvailableImagePosition

/** A trace that a screen keeps of what it has shown for long, or a stain. */
export interface Ghost {
  /** Traces are for phones whose system is in the name: "iOSAppStore". */
  id: string
  /**
   * Each type is filtered and counted on its own. A stain fits any system, whatever its id.
   */
  type: 'burn' | 'stain'
  imageUrl: string
  /**
   * Each attempt draws one of these. The size is settled before that, from the whole list, so
   * Keyboard next to Top gives the picture the keyboard's size at both places.
   */
  availablePositions: AvailableImagePosition[]
  /** It is always planted, ahead of those drawn by chance. */
  alwaysShow?: boolean
  /** In percent. */
  opacityRange?: { min: number; max: number }
  randomRotation?: boolean
  /** Larger or, below 0, smaller than the picture by so many percent. */
  scale?: number
  /**
   * Read for Custom and for the pinned edges, not for Any or the thirds. A missing bound is 0 for
   * Custom and the limit of the page for an edge.
   */
  customPosition?: { minX?: number; maxX?: number; minY?: number; maxY?: number }
  ignoreDefaultMargin?: boolean
}

/**
 * A step without a duration is over as soon as its pictures are planted, with no time for marks.
 */
export interface Step {
  id: string
  backgroundColor?: string
  /** In seconds. */
  durationSeconds?: number
  /** Without numbers, all of them. */
  imagesAmount?: { burn?: number; stain?: number }
  imageIds: string[]
}

const picture = (name: string) => `./images/tests/ghosts/${name}.svg`
const anywhere = [TopLeft, Top, TopRight, Left, Center, Right]
const appIcon = { type: 'burn' as const, availablePositions: anywhere }
const stain = { type: 'stain' as const, availablePositions: [Any], randomRotation: true }

/**
 * The ids of traces carry the system, which choose looks for without regard to case: ios is found
 * in iOSKeyboard. A scale of -40 draws a picture 200 wide at 120.
 */
const images: Ghost[] = [
  {
    ...appIcon,
    id: 'iOSAppStore',
    imageUrl: picture('market'),
    alwaysShow: true,
    opacityRange: { min: 7, max: 7 },
    scale: -40,
  },
  {
    ...appIcon,
    id: 'iOSCameraIcon',
    imageUrl: picture('camera'),
    alwaysShow: true,
    opacityRange: { min: 5, max: 5 },
    scale: -92,
  },
  { ...appIcon, id: 'androidMarket', imageUrl: picture('market'), opacityRange: { min: 7, max: 9 }, scale: -30 },
  { ...appIcon, id: 'androidCamera', imageUrl: picture('camera'), opacityRange: { min: 6, max: 8 }, scale: -91 },
  ...['android', 'iOS'].flatMap((system): Ghost[] => [
    {
      id: `${system}Keyboard`,
      type: 'burn',
      imageUrl: picture('keyboard'),
      availablePositions: [Keyboard],
      opacityRange: { min: 5, max: 7 },
    },
    {
      id: `${system}NavigationBar`,
      type: 'burn',
      imageUrl: picture('navigation-bar'),
      availablePositions: [NavigationBar],
      opacityRange: { min: 6, max: 9 },
    },
    {
      id: `${system}NotificationBar`,
      type: 'burn',
      imageUrl: picture('notification-bar'),
      availablePositions: [NotificationBar],
      opacityRange: { min: 7, max: 10 },
    },
  ]),
  { ...stain, id: 'stainRound', imageUrl: picture('stain-round'), opacityRange: { min: 20, max: 35 } },
  { ...stain, id: 'stainLong', imageUrl: picture('stain-long'), opacityRange: { min: 20, max: 35 } },
]

const all = images.map(({ id }) => id)
/**
 * Case counts here: Bar removes iOSNavigationBar but leaves iOSKeyboard.
 */
const without = (...words: string[]) => all.filter(id => !words.some(word => id.includes(word)))

/**
 * Pictures that are always shown use up the wanted number first. On iOS the light step wants 2,
 * both icons are always shown, and the keyboard drops out; on Android one of three is dropped by
 * chance. The warm step wants no traces, yet the iOS icons stay.
 */
export const defaultParams = {
  images,
  steps: [
    { id: 'light', backgroundColor: 'white', imageIds: without('Bar', 'stain'), imagesAmount: { burn: 2 } },
    { id: 'grey', backgroundColor: '#b8c4d0', imageIds: without('Keyboard'), imagesAmount: { burn: 2, stain: 1 } },
    { id: 'warm', backgroundColor: '#f5e9c8', imageIds: without('Bar', 'Keyboard'), imagesAmount: { stain: 2 } },
  ].map((step): Step => ({ ...step, durationSeconds: 12 })),
  marker: {
    /** In pixels. */
    markerSize: { width: 50, height: 50 },
    markerImage: picture('marker'),
    markerOpacity: 0.9,
  } as {
    markerSize: { width: number; height: number }
    markerImage: string
    markerOpacity?: number
    /** Played once over a new marker. */
    markerAnimation?: string
    markerAnimationSize?: { width: number; height: number }
  },
  /** Around a picture, in pixels. */
  accuracyThreshold: 40,
  showTestTimer: true,
  allowRetry: true,
  allowSkip: true,
  allowFailRetry: false,
  failOnNonMarkedBurns: false,
  strings: {
    mainInstructions: 'Look closely: touch whatever the plain colour should not show',
    markingInstructions: 'Touch the traces that you see. When the time is up, tap Next.',
    testSkipButton: 'Skip',
    testSkipButtonHeader: 'If you can’t see the screen well you can skip',
    testPassed: 'Your screen is free of burn-in',
    testFailed: 'Burn-in found',
  },
}

/**
 * Without a number of retries there is no limit.
 */
export type GhostParams = typeof defaultParams & { maxNumberOfRetries?: number }
