/*
 * Supplies sample data for the device timeline: the words, icons and viewables in one object, and
 * sessions that fit them. The two halves meet through ids, so a category, test, suggestion or
 * question named in a session has to be looked up under the same id in the viewables. Small
 * builders fill in what the samples share, such as the phone, the times and the shape of a chart.
 * The sessions run from day 9 down to day 4, one of each kind, and the repair of day 3 is exported
 * separately.
 */
import type { IconDescriptor } from '#contracts'
import type { DeviceTimelineInput, TimelineSession } from '#contracts/history'

// For the states of whatever draws sessions: a phone, how sessions are shown, and a session of each kind.

const glyph = (icon: string): IconDescriptor => ({ icon, iconType: 'material' })
/**
 * Most labelled facts differ in their caption alone, so the rest is fixed here. A call returns a
 * fresh object, which lets referenceNumber spread one and add its useRefKey.
 */
const fact = (caption: string) => ({ caption, description: '', icon: glyph('info') })

/**
 * Holds everything but the sessions, which a caller adds. The test descriptions are in plain
 * quotes on purpose: `${pass}$` and `${total}$` must survive as text, because the summary of the
 * tests replaces them later, and backticks would try to evaluate them at once. The samples lean on
 * these ids: battery and storage for categories; level, health and room for tests; charge, free,
 * used and week for health check entries; tidy for the suggestion. Renaming one here without its
 * session makes the matching line lose its words or disappear.
 */
export const look: Pick<DeviceTimelineInput, 'strings' | 'icons' | 'timelineViewables'> = {
  strings: {
    title: "Your phone's history",
    subtitle: 'What was checked, repaired and moved, newest first.',
    done_button_caption: 'Done',
    acceptButtonCaption: 'Accept',
    regenerateWayBillButtonCaption: 'Open the label',
    denyButtonCaption: 'Decline',
    restartButtonCaption: 'Start again',
    passedTestDescription: '${pass}$ of ${total}$ test passed',
    passedTestsDescription: '${pass}$ of ${total}$ tests passed',
    deviceInfo: {
      title: 'Phone',
      caption: {
        make: 'Make',
        model: 'Model',
        nickname: 'Name',
        capacityGB: 'Capacity',
        standardIdentifiers: { imei: 'IMEI' },
        sim: { mobileNetwork: { carrier: 'Network' } },
      },
    },
    severity: { Blocker: 'Urgent', Critical: 'Urgent', Major: 'Important', Minor: 'Good to know', None: 'Fine' },
    test: {
      resultCaption: { 0: 'OK', 1: 'Failed', 2: 'Stopped', 3: 'Skipped', 4: 'Error', 5: 'Partly', 7: 'Missing' },
      valueCaption: 'Value',
    },
    sort: {
      caption: 'Sort by',
      byDateCaption: 'Date',
      byTransactionCaption: 'Name',
      byLabNameCaption: '',
      byStatusCaption: 'Result',
    },
    sessionStateCaption: {
      Cancel: 'Cancelled',
      Fail: 'Failed',
      InProgress: 'In progress',
      Incomplete: 'Not finished',
      Success: 'Completed',
    },
    transfer: {
      successTitle: 'All copied',
      deviceSourceCaption: 'From',
      deviceTargetCaption: 'To',
      failureTitle: 'Copying failed',
      transferredItemsTitle: 'What was copied',
      resume: 'Go on',
      totalTime: 'Time taken',
      destination: 'From',
      source: 'To',
      dataSent: 'Sent',
      dataReceived: 'Received',
      cancel: 'Cancel',
      avgSpeed: 'Average speed',
      partialTitle: 'Partly copied',
      cancelTitle: 'Copying was cancelled',
    },
    flash: {
      devicePrefix: 'Before:',
      deviceTitle: 'Old software',
      resultTitle: 'Result',
      softwarePrefix: 'After:',
      softwareTitle: 'New software',
      failureResult: 'The system could not be installed',
      successResult: 'The new system is on the phone',
    },
    wayBillTitle: 'Parcel number:',
    referenceIdTitle: 'Reference:',
    tradeIn: {
      captions: { finalOffer: 'Final offer', referenceCode: 'Code', sku: 'Article', expiry: 'Valid until' },
    },
  },
  icons: {
    resultIndication: {
      testPassed: glyph('check_circle'),
      testFailed: glyph('cancel'),
      testInProgress: glyph('autorenew'),
      testAborted: glyph('do_not_disturb_on'),
      testSkipped: glyph('redo'),
      testNA: glyph('help'),
    },
    suggestionIndication: { performed: glyph('check'), not_performed: glyph('schedule') },
    copy: glyph('content_copy'),
    logisticsNotification: glyph('local_shipping'),
    additionalCost: glyph('payments'),
  },
  timelineViewables: {
    dateFormat: 'HH:mm D MMM YYYY',
    sessionFriendlyName: {
      Healthcheck: 'Health check',
      Tradein: 'Trade-in',
      RepairReturn: 'Repair',
      Flash: 'New software',
      Troubleshoot: { quick: 'Quick check' },
    },
    sectionFriendlyName: { healthcheck: 'Health check', tests: 'Tests', smartSuggestions: 'Advice' },
    categories: [
      { id: 'battery', title: 'Battery', categoryIcon: glyph('battery_full') },
      { id: 'storage', title: 'Storage', categoryIcon: glyph('storage') },
    ],
    tests: [
      ['level', 'Battery level'],
      ['health', 'Battery health'],
      ['room', 'Room for photos, videos and apps on the phone'],
    ].map(([id = '', title = '']) => ({
      id,
      title,
      description: '',
      type: 'auto',
      interactionType: 'auto',
      icon: glyph('wifi'),
    })),
    suggestions: [
      {
        id: 'tidy',
        strings: {
          title: 'Your phone is almost full',
          body: '',
          performed_caption: 'Done',
          not_performed_caption: 'Not done',
        },
      },
    ],
    healthcheck: {
      description: 'How the phone was doing',
      recommendations: [],
      entries: [
        { id: 'charge', caption: 'Charge', type: 'Gauges', icon: glyph('bolt') },
        { id: 'free', caption: 'Free', type: 'Gauges', icon: glyph('storage') },
        { id: 'used', caption: 'What takes up the room', type: 'PieChart' },
        { id: 'week', caption: 'Charge in the last week', type: 'LineChart' },
      ],
    },
    eligibility: {
      title: 'Condition of the phone',
      description: 'What was checked and answered',
      hideQuestionResultIcons: false,
      icons: { questionIcon: glyph('help'), validationIcon: glyph('fact_check') },
      summary: { caption: { eligible: 'Accepted', ineligible: 'Not accepted', checked: 'Yes' } },
      questions: [
        {
          id: 'cracks',
          questionTitle: 'Is the screen free of cracks?',
          additionalTextCation: '',
          questionResults: [{ id: 'no', caption: 'No, it is cracked', result: 'fail' }],
        },
      ],
      tests: [],
      validations: [{ id: 'imei', validationTitle: 'IMEI' }],
      captions: { referenceCodeSectionTitle: '', referenceCodeSectionDescription: '', referenceCodeCaption: '' },
    },
    transfer: {
      title: 'Moved to a new phone',
      description: 'What was copied from one phone to the other',
      icons: { success: glyph('check_circle'), failure: glyph('error'), Photo: glyph('photo') },
      caption: {
        resultSuccess: '',
        resultFailure: '',
        total: '',
        available: '',
        selected: '',
        notAvailable: '',
        dataTypes: { Photo: 'Photos' },
      },
      dataTypes: [
        ['images', 'Photos', '1830 of 1834 (2.8 GB)', 'photo'],
        ['contacts', 'Contacts', '214 of 214 (1.2 MB)', 'contacts'],
      ].map(([type = '', name, description, icon = '']) => ({
        type,
        name: { caption: name },
        description: { caption: description },
        icon: glyph(icon),
      })),
      transferInfo: { title: fact(''), averageSpeed: fact(''), dataSent: fact(''), totalTime: fact('') },
      sourceDevice: { name: fact('') },
      targetDevice: { name: fact('') },
    },
    wipe: {
      title: 'Erasing the phone',
      description: 'All personal data',
      deviceInfoSectionCaption: '',
      sessionInfoSectionCaption: '',
      caption: {
        certified: 'Certified: nothing can be restored',
        result: { success: 'Everything on the phone was erased.', failure: 'The phone could not be erased.' },
        wipeIdKey: '',
        wipeDateKey: '',
        wipeLevelKey: '',
        wipeLevel: '',
        wipeDescription: '',
        wipeLocation: '',
        wipeDescriptionSessionInfoKey: '',
        wipeLocationSessionInfoKey: '',
        esimWipeStatusKey: '',
        esimWipeStatus: '',
      },
      icon: {
        certificationIcon: glyph('verified'),
        resultIcon: { success: glyph('phonelink_erase'), failure: glyph('error') },
      },
    },
    repairTicketInformation: {
      title: 'Repair',
      description: 'Your repair order',
      status: fact('Order'),
      referenceNumber: { ...fact('Reference'), useRefKey: 'qorRef' },
      serviceTicketNumber: fact('Order number'),
      logisticsStatus: fact('Repair ordered'),
      inRepair: 'Sent in',
      ordered: 'It is ordered',
      parcelBooked: 'A courier comes',
    },
    storeLocatorInformation: {
      title: 'Store',
      description: 'Where the phone was handed in',
      storeName: fact('Name'),
      storeId: fact('Number'),
      address: fact('Address'),
      email: fact('Email'),
      msisdn: fact('Phone'),
    },
    customerInformation: {
      title: 'Your details',
      description: 'Where we reach you',
      name: fact('Name'),
      email: fact('Email'),
      msisdn: fact('Phone'),
      address: fact('Address'),
    },
    shippingInformation: {
      title: 'Shipping',
      description: 'How the phone travels',
      dropOffLocation: fact('To'),
      pickupLocation: fact('From'),
      serviceType: fact('Service'),
      shipmentProvider: fact('Carrier'),
      trackingId: fact('Tracking number'),
      shipmentStatus: fact('Status'),
    },
    submissionOption: {
      title: 'How the phone was handed in',
      description: 'Your choice',
      captions: { mail: 'By post' },
      submissionOptionCaption: 'Your choice',
    },
    warrantyInformation: {
      title: 'Warranty',
      description: 'Who pays for the repair',
      inWarrantyCaption: 'Warranty',
      outWarrantyReasonCaption: 'Why',
      inWarrantyResult: {
        inWarranty: 'Covered',
        outWarranty: 'Not covered',
        working: 'Works',
        nonWorking: "Doesn't work",
        outWarrantyReason: 'The two years of warranty are over.',
      },
    },
    logisticsNotificationsUpdate: {
      captions: { DEVICE_RECEIVED_OK: 'Your phone has arrived', PAYMENT_REQUIRED: 'We know what it takes' },
      quote: {
        title: 'The repair costs 45 GBP',
        description: 'New microphone',
        minimalDescription: 'Shall we go ahead?',
        isAnswered: false,
        place: 1,
        eventType: 'PAYMENT_REQUIRED',
      },
    },
  },
}

/**
 * The same object is the deviceInfo of every sample session and also the secondaryDeviceInfo of
 * the transfer, so both ends of that transfer show the same phone. Changing it at run time would
 * change all the samples together. `as const` keeps type and __typename as literal types, which a
 * contract that tells devices apart by them can check.
 */
const device = {
  type: 'MobileDevice',
  attributes: {
    __typename: 'MobileDeviceAttributes',
    make: 'ALDERMOOR',
    model: 'AM-720',
    nickname: 'Aldermoor Seven',
    capacityGB: 128,
    standardIdentifiers: { imei: '354078122334012' },
  },
} as const

/** A session that ended so many days after New Year. */
function session<const Members extends TimelineSession>(
  kind: string,
  day: number,
  members: Members,
  state: 'Success' | 'Fail' | 'Cancel' = 'Success',
) {
  // Padding turns day 9 into "09" and leaves 10 as it is, which the ISO format needs. The day has
  // to be one that January has, from 1 to 31. The hour is the same for all samples, so the day
  // alone decides which session is newer.
  const lastTime = `2026-01-${String(day).padStart(2, '0')}T08:15:00.000Z`
  // The id joins kind and day, as in "Healthcheck9", and stays unique as long as no kind is used
  // twice for one day. The state is Success unless the caller says otherwise: the transfer passes
  // Cancel and the wipe passes Fail, so the samples cover three endings. The variant is the same
  // for every kind, and it is the key under which the viewables name a troubleshooting session,
  // "Quick check".
  const sessionInfo = { id: `${kind}${day}`, state, lastTime, timezoneOffsetHours: 0, variant: 'quick' }
  // The members are spread first, so the three fields after them win if a caller passes the same
  // names. The kind becomes part of __typename, as in "SessionTradein"; it is a plain string, so
  // the compiler will not notice a misspelt one. The const type parameter keeps the members'
  // literal types in the result, so a test can reach, say, the session's testResults without a
  // check for undefined.
  return { ...members, __typename: `Session${kind}`, sessionInfo, deviceInfo: device }
}

/**
 * Builds the value of a result's originalUI, hence the outer object with its single chart member.
 * The data sets travel as JSON text: [90, 60, 75, 40] becomes `[{"data":[90,60,75,40]}]`. Labels
 * and numbers belong together by position, so both arrays need the same length and order. The
 * labels must not be empty either, or the health check leaves the figure out.
 */
const chart = (type: 'Pie' | 'Line', labels: string[], data: number[]) => ({
  chart: { type, labels, dataSetsStringified: JSON.stringify([{ data }]), optionsStringified: '' },
})

/**
 * The answers and checks of the trade-in sample. The ids cracks, no and imei lead to the question,
 * its answer and the validation in the viewables, where this answer counts as a fail while the
 * validation here passes, so both outcomes can be seen. `as const` makes the arrays readonly,
 * which is why the trade-in spreads them into new ones.
 */
const eligibility = {
  questions: [{ questionId: 'cracks', answer: { answerId: 'no' } }],
  validations: [{ validationId: 'imei', value: '354078122334012', result: 'Pass' }],
} as const

/**
 * Stands in the repair twice, as the customer on the ticket and as the place of pickup, so both
 * show the same contact and address. The street is a list of two lines, which exercises an address
 * that does not fit on one.
 */
const customerInfo = {
  contact: { firstName: 'Robin', lastName: 'Ashdown', email: 'robin@example.com', phone: '+447700900123' },
  address: { street: ['12 Harbour Street', 'Flat 3'], city: 'Bristol', postalCode: 'BS1 4QA', country: 'GB' },
}

/**
 * Makes one logistics message for the repair sample. The event type is limited to the two that
 * have a caption in the viewables. Anything in `more` is merged into the notification itself, not
 * beside it; the request for payment uses this to add its quotation of 45 GBP. That amount is also
 * written out in the title of the viewables' quote, so the two have to be changed together.
 */
const notify = (eventType: 'DEVICE_RECEIVED_OK' | 'PAYMENT_REQUIRED', day: number, more: object = {}) => {
  // The zero is fixed here, unlike the padding in session, so the day must have a single digit: 3
  // gives "03", but 10 would give "010", which is not a day.
  const timestamp = `2026-01-0${day}T09:30:00.000Z`
  // The time is set both on the wrapper and inside the notification, from one constant, so the two
  // agree. The references repeat those of the repair ticket, qorRef from its input and partnerRef
  // from its output, which makes the messages and the ticket speak of the same order. Because
  // `more` is spread last, it can replace any of these fields.
  return { timestamp, notification: { timestamp, eventType, partnerRef: 'RP-20416', qorRef: 'KT40718825', ...more } }
}

/** A repair that waits for the customer's word. */
export const repair = session('RepairReturn', 3, {
  repairTicket: {
    timestamp: '2026-01-01T10:00:00.000Z',
    input: { qorRef: 'KT40718825', deviceInfo: { attributes: { make: 'ALDERMOOR', model: 'AM-720' } }, customerInfo },
    output: { status: 'OK', partnerRef: 'RP-20416' },
  },
  storeLocatorInfo: { storeId: 'BRS-02', address: '3 Castle Parade, Bristol, GB, BS2 8DT' },
  shippingInfo: {
    input: { serviceType: 'STANDARD', shipmentProvider: 'DHL', pickupLocation: customerInfo },
    output: { status: 'OK', trackingId: '7712 4409 18' },
  },
  submissionOption: { submissionOptionId: 'mail' },
  warranty: { inWarranty: false },
  logisticsNotificationUpdates: {
    notificationsWithTimestamps: [
      notify('DEVICE_RECEIVED_OK', 2),
      notify('PAYMENT_REQUIRED', 3, { repairQuotation: { amount: 45, currency: 'GBP' } }),
    ],
  },
})

/** The newest stands first. */
export const sessions = {
  healthcheck: session('Healthcheck', 9, {
    healthcheck: [
      { categoryId: 'battery', testId: 'charge', value: '82 %', severity: 'None' },
      {
        categoryId: 'battery',
        testId: 'week',
        originalUI: chart('Line', ['Mon', 'Wed', 'Fri', 'Sun'], [90, 60, 75, 40]),
      },
      { categoryId: 'storage', testId: 'free', value: '2 GB', severity: 'Critical' },
      { categoryId: 'storage', testId: 'used', originalUI: chart('Pie', ['Apps', 'Photos', 'Free'], [30, 96, 2]) },
    ],
  }),
  troubleshoot: session('Troubleshoot', 8, {
    testResults: [
      { testId: 'level', categoryId: 'battery', finalResult: 'Pass' },
      { testId: 'health', categoryId: 'battery', finalResult: 'Skipped' },
      { testId: 'room', categoryId: 'storage', finalResult: 'Fail' },
    ],
    suggestions: [{ id: 'tidy', categoryId: 'storage', severity: 'Critical', action: [] }],
  }),
  tradein: session('Tradein', 7, {
    validationResults: [...eligibility.validations],
    questions: [...eligibility.questions],
    latestOffer: [
      {
        type: 'Final',
        referenceCode: 'KTV-4F7K2M',
        pricesByRedemptionType: [{ price: 120 }],
        currency: 'GBP',
        expiry: '2026-02-01',
      },
    ],
    wipe: { wipeInfo: { wipeSucceeded: true } },
  }),
  transfer: session(
    'Transfer',
    6,
    {
      secondaryDeviceInfo: device,
      transferInfo: {
        dataTransfers: [
          { dataType: 'Photo', totalTransferred: 1830, available: 1834, state: 'PartialTransferred' },
          { dataType: 'Contacts', totalTransferred: 214, available: 214, state: 'Complete' },
        ],
      },
    },
    'Cancel',
  ),
  wipe: session('Wipe', 5, { wipeInfo: { wipeSucceeded: false } }, 'Fail'),
  flash: session('Flash', 4, { flashInfo: { preOsVersion: '13', postOsVersion: '14' } }),
} satisfies Record<string, TimelineSession>
