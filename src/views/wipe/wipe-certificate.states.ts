/*
 * Holds one example input for the `WipeCertificate` view: a phone that was erased with success,
 * the captions for its facts and the texts around them. The facts are plain values, while the
 * captions decide which of them are shown and in what order.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * The empty `esimWipeStatusKey` makes the eSIM line drop out. `wipeLocation` can be empty too,
 * because the store's name comes first as the place. `capacityGB` is a bare number, and the unit
 * is added when the sections are made: 128 becomes "128 GB".
 */
export const states = viewStates('WipeCertificate', {
  usual: {
    deviceCaptions: { make: 'Make', model: 'Model', imei: 'IMEI', capacity: 'Capacity' },
    filename: '354078122334012.certificate.pdf',
    session: {
      __typename: 'SessionWipe',
      sessionInfo: {
        id: '0b1f7e52-7d3c-4d2c-8f0a-4a2c90f6b1aa',
        state: 'Success',
        firstTime: '2026-04-12T09:30:00.000Z',
        lastTime: '2026-04-12T09:42:00.000Z',
        timezoneOffsetHours: 1,
        channelDetails: { storeName: 'Kintavo Harbour Street' },
      },
      deviceInfo: {
        attributes: {
          __typename: 'MobileDeviceAttributes',
          make: 'Aldermoor',
          model: 'AM-720',
          capacityGB: 128,
          standardIdentifiers: { imei: '354078122334012' },
        },
      },
      wipeInfo: { wipeSucceeded: true },
    },
    viewables: {
      title: 'Certificate of erasure',
      description: 'All that was on this phone was erased. Nobody can bring it back.',
      deviceInfoSectionCaption: 'The phone',
      sessionInfoSectionCaption: 'How it was erased',
      caption: {
        certified: 'Certified: nothing can be restored',
        result: { success: 'Everything on the phone was erased.', failure: 'The phone could not be erased.' },
        wipeIdKey: 'Number',
        wipeDateKey: 'Date',
        wipeLevelKey: 'Level',
        wipeLevel: 'Level 3: erased twice, cards taken out',
        wipeDescription: 'Reset to the state in which it left the factory',
        wipeLocation: '',
        wipeDescriptionSessionInfoKey: 'Method',
        wipeLocationSessionInfoKey: 'Place',
        esimWipeStatusKey: '',
        esimWipeStatus: '',
      },
      icon: {
        certificationIcon: { icon: 'verified' },
        resultIcon: { success: { icon: 'phonelink_erase' } },
      },
    },
  },
})
