import type { IconDescriptor } from '../common/icon.ts'

/** The landing page of device care: three ways to get help, each a tile. */
export interface DeviceCareIntroView {
  input: {
    strings: { title: string; subTitle: string }
    journeys: Record<'issue' | 'quickCheck' | 'explore', DeviceCareTile>
  }
  result: undefined
  events: { issue: void; quickCheck: void; explore: void }
}

export interface DeviceCareTile {
  id: string
  caption: string
  icon?: IconDescriptor | undefined
  callToAction: {
    variant?: 'contained' | 'outlined'
    link: { id: string; caption: string; icon?: IconDescriptor }
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DeviceCareIntro: DeviceCareIntroView
  }
}
