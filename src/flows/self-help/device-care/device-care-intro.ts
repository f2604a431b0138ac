import type { Sent } from '#contracts'
import type { DeviceCareIntroView } from '#contracts/home'
import type { Translate } from '#engine'
import type { DeviceCareDocument } from './device-care-document.ts'

/** Makes the input of the landing page. */
export function deviceCareIntroInput({ icons }: DeviceCareDocument, tx: Translate): Sent<DeviceCareIntroView['input']> {
  return {
    strings: { title: tx('introViewTitle'), subTitle: tx('introViewSubTitle') },
    journeys: {
      issue: {
        id: 'id1',
        caption: tx('issueFlowDescription'),
        icon: icons.smartPhoneIcon,
        callToAction: { variant: 'contained', link: { id: '1', caption: tx('issueFlowButtonCaption') } },
      },
      quickCheck: {
        id: 'id2',
        caption: tx('quickCheckDescription'),
        icon: icons.healthPhoneIcon,
        callToAction: { variant: 'outlined', link: { id: '1', caption: tx('quickCheckButtonCaption') } },
      },
      explore: {
        id: 'id3',
        caption: tx('exploreFlowDescription'),
        icon: icons.deviceIcon,
        callToAction: {
          link: {
            id: '1',
            caption: tx('exploreFlowButtonCaption'),
            icon: icons.nextArrow ?? { icon: 'keyboard_arrow_right', iconType: 'material' },
          },
        },
      },
    },
  }
}
