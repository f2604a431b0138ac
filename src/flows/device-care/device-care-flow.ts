import type { DeviceCareIntroView, Sent } from '#contracts'
import type { Translate } from '#engine'
import type { JourneyFlow } from '../journey.ts'
import { loadDomainConfiguration } from '../toolkit/index.ts'
import { type DeviceCareDocument, deviceCareDocument } from './device-care-document.ts'

/** The app's landing page: three ways to get help. It stays open until the home screen ends it. */
export const deviceCareMainFlow: JourneyFlow<{ variantId?: string }> = async ({
  input: { variantId },
  event,
  view,
  views,
  tx,
  strings,
  action,
}) => {
  const document = await loadDomainConfiguration(deviceCareDocument)
  strings(document.strings)

  if (!variantId) throw new Error('variantId is required')
  const variant = document.variants.find(({ id }) => id === variantId)
  if (!variant) throw new Error(`variant with id ${variantId} not found`)
  if (variant.appBar?.title) event('setAppTitle', { title: tx(variant.appBar.title) })

  view(0, views.DeviceCareIntro, introInput(document, tx))
  await action(new Promise<never>(() => {}))
  return {}
}

function introInput({ icons }: DeviceCareDocument, tx: Translate): Sent<DeviceCareIntroView['input']> {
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
