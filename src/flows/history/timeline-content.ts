/*
 * Loads the configured documents of the history in one go and turns them into a single object of
 * texts, icons and makers of texts. The language tables of most documents are handed to `strings`
 * before that object exists, so they are passed on before anything in it is worded. Getters and
 * functions word their part each time they are read or called, while plain members such as the
 * section order are fixed at load. Those that take a session or ids use them to narrow or fill in
 * what they return. The helpers at the end select entries by id, word nested names and key the
 * transfer icons by data type.
 */
import type { IconDescriptor } from '#contracts'
import type { TimelineSession } from '#contracts/history'
import type { LanguageTables, Translate } from '#engine'
import { isRecord, SessionType } from '#shared'
import { loadIfThere, translateIfDefined, translateOrDefault } from '../toolkit/index.ts'
import { type DeviceTimelineConfiguration, deviceTimelineDocument } from './device-timeline-document.ts'
import { eligibilityContent } from './eligibility-content.ts'
import { logisticsQuote } from './repair-price.ts'
import { transferDataTypes, warrantyReason } from './session-content.ts'
import {
  categoryList,
  healthcheckEntries,
  healthcheckRecommendations,
  suggestionList,
  testList,
} from './test-content.ts'
import { captionsOf } from './timeline-captions.ts'
import {
  diagnosticsContentDocument,
  eligibilityContentDocument,
  flashContentDocument,
  gsxContentDocument,
  healthcheckContentDocument,
  redirectContentDocument,
  repairStatusContentDocument,
  reportContentDocument,
  transferContentDocument,
} from './timeline-content-document.ts'

/** The texts and icons of everything that a session may hold. What depends on the sessions is made for them. */
export type TimelineContent = Awaited<ReturnType<typeof loadTimelineContent>>

/** "timeline" for the history itself; any other mode is a report, which has icons of its own. */
export async function loadTimelineContent(tx: Translate, strings: (tables: LanguageTables) => void, mode: string) {
  // The names are matched to the results by position alone, so a document added to or moved in the
  // array has to move here as well. The loads run side by side, and if one of them rejects, the
  // whole function rejects and no content is returned.
  const [healthcheck, diagnostics, timeline, eligibility, redirect, gsx, report, transfer, repairStatus, flash] =
    await Promise.all([
      loadIfThere(healthcheckContentDocument),
      loadIfThere(diagnosticsContentDocument),
      loadIfThere(deviceTimelineDocument),
      loadIfThere(eligibilityContentDocument),
      loadIfThere(redirectContentDocument),
      loadIfThere(gsxContentDocument),
      loadIfThere(reportContentDocument),
      loadIfThere(transferContentDocument),
      loadIfThere(repairStatusContentDocument),
      loadIfThere(flashContentDocument),
    ])
  // Of the ten documents, `redirect` and `report` are not in this list: the first is used below
  // for its tiles only, the second for its icons only.
  for (const document of [diagnostics, healthcheck, timeline, eligibility, gsx, transfer, repairStatus, flash]) {
    strings(document.strings)
  }
  // The comparison is exact, so an empty or differently cased mode gets the report's icons. Two
  // members do not follow this choice: `submissionInfo` takes its icon from `timeline`, and
  // `storeLocatorInformation` takes its icons from `report`, whatever the mode is.
  const icons = mode === 'timeline' ? timeline.icons : report.icons
  const { timelineSections, sections, sessions } = timeline
  const text = captionsOf(tx)
  const named = (value: unknown) => translateNames(value, tx)
  // A function and not a value, so that the section names are worded at each read and each reader
  // gets an object of its own.
  const section = () => named(sections)

  // Spreading or copying this object reads its getter `dateFormat` once and freezes the result in
  // the copy. The members that are functions keep wording anew at each call.
  return {
    get dateFormat() {
      return translateOrDefault('date_format', 'HH:mm ll', tx)
    },
    sectionsOrder: timelineSections.sectionsOrder,
    sectionsState: timelineSections.sectionsState,
    friendlyName: {
      get troubleshoot() {
        // Each type in `namedSessions` gets a key, even if nothing is configured for it:
        // `named(undefined)` gives an empty object, so a reader finds `{}` there and not
        // `undefined`.
        const session = Object.fromEntries(namedSessions.map(type => [type, named(sessions[type])]))
        // The descriptions are part of `sections` too, but `named` starts again at the top level
        // here. Variants nested inside a description are therefore kept in `description`, whereas
        // `section` drops them as one level too deep.
        return { section: section(), session, description: named(sections.descriptions) }
      },
      get wipe() {
        return { section: section(), session: { Wipe: sessions.Wipe } }
      },
      get transfer() {
        return { section: section(), session: { Transfer: sessions.Transfer } }
      },
      get flash() {
        return { section: section(), session: { Flash: sessions.Flash } }
      },
    },
    healthcheck: {
      entries: () => healthcheckEntries(healthcheck, tx),
      recommendations: () => healthcheckRecommendations(healthcheck, tx),
      get description() {
        return text('healthcheck_description')
      },
    },
    categories: {
      list: () => categoryList(gsx, diagnostics, healthcheck, tx),
      // The ids narrow the list before `suggestionList` sees it, so no work is spent on entries
      // that were not asked for. Without ids all suggestions are passed on.
      suggestions: (session?: TimelineSession, ids?: Ids) =>
        suggestionList(withIds(diagnostics.suggestions, ids), session, tx),
      // The tests of `gsx` come before those of `diagnostics`, and that order survives the filter.
      // An id that occurs in both lists is passed on twice, as nothing here merges duplicates.
      tests: (session?: TimelineSession, ids?: Ids) =>
        testList(withIds([...gsx.tests, ...diagnostics.tests], ids), session, tx),
    },
    flash: { icons: icons.flash },
    wipe: { icons: icons.wipe },
    transfer: { icons: icons.transfer },
    // The type is taken from the fourth parameter of `eligibilityContent`, so the two can't drift
    // apart. Leaving the options out, or giving `undefined`, passes an empty object.
    eligibility: (options: Parameters<typeof eligibilityContent>[3] = {}) =>
      eligibilityContent(eligibility, icons.eligibility, tx, options),
    // The result follows the order of the tiles and not that of `ids`, and an id without a tile is
    // dropped silently. With tiles a, b and c, the ids ['c', 'x', 'a'] give two records, first a
    // and then c.
    redirectOptionsSelected: (ids: string[]) =>
      redirect.tiles
        .filter(({ id }) => ids.includes(id))
        .map(({ id, cardContent }) => ({ redirectOptionId: id, redirectOptionSelected: cardContent })),
    authorizationCode: () => ({ captions: {}, title: text('authorization_code_title') }),
    shippingInformation: () => {
      const own = icons.shippingInformation
      return {
        title: text('shipping_information_title'),
        description: text('shipping_information_description'),
        dropOffLocation: { icon: own.dropOffLocation, caption: text('shipping_information_drop_off_location') },
        serviceType: { icon: own.serviceType, caption: text('shipping_information_service_type') },
        pickupLocation: { icon: own.pickupLocation, caption: text('shipping_information_pickup_location') },
        shipmentProvider: { icon: own.shipmentProvider, caption: text('shipping_information_shipment_provider') },
        trackingId: { icon: own.trackingId, caption: text('shipping_information_tracking_id') },
        shipmentStatus: { icon: own.shipmentStatus, caption: text('shipping_information_shipment_status') },
        shippingLabel: own.shippingLabel,
      }
    },
    // Configuration and icons meet here: `useRefKey` and `isHidden` come from the timeline
    // document, the icons from the set chosen by mode. A ticket number with no `isHidden`
    // configured counts as shown. The ticket's status and the logistics status share one icon, so
    // changing `own.status` changes both.
    repairTicketInformation: () => {
      const { referenceNumber, serviceTicketNumber } = timelineSections.repairTicket
      const own = icons.repairTicketInformation
      return {
        title: text('repair_ticket_information_title'),
        description: text('repair_ticket_information_description'),
        referenceNumber: {
          caption: text('repair_ticket_information_reference_number_caption'),
          icon: own.referenceNumber,
          useRefKey: referenceNumber.useRefKey,
        },
        serviceTicketNumber: {
          caption: text('repair_ticket_information_service_ticket_number_caption'),
          icon: own.serviceTicketNumber,
          isHidden: serviceTicketNumber.isHidden ?? false,
        },
        status: { caption: text('repair_ticket_information_service_ticket_status_caption'), icon: own.status },
        logisticsStatus: { caption: text('logistics_status_caption'), icon: own.status },
        inRepair: translateIfDefined('session_state_caption_in_repair', tx),
        ordered: translateIfDefined('repair_ordered_caption', tx),
        parcelBooked: translateIfDefined('repair_parcel_booked_caption', tx),
      }
    },
    // The captions are keyed by the id of the submission option, so a reader can look up the
    // option that a session names. An option configured without a caption still gets its key, with
    // an empty string handed to `tx`.
    submissionInfo: () => ({
      captions: Object.fromEntries(
        Object.entries(timelineSections.submissionOptions).map(([id, { caption = '' }]) => [id, tx(caption)]),
      ),
      title: text('submission_info_title'),
      submissionOptionIcon: timeline.icons.submissionOption.icon,
      description: text('submission_info_description'),
      submissionOptionCaption: text('submission_info_description'),
    }),
    // Texts and icons for both outcomes are returned together, since no session is passed in; the
    // reader picks success or failure. For the success icon, the configured key `sucess` wins over
    // `success`, which is used only where the first is null or undefined, so both spellings in the
    // configuration work.
    wipeInfo: () => ({
      title: text('wipe_title'),
      description: text('wipe_description'),
      deviceInfoSectionCaption: text('wipe_device_section_caption'),
      sessionInfoSectionCaption: text('wipe_session_section_caption'),
      caption: {
        certified: text('wipe_certified_caption'),
        result: { success: text('wipe_result_caption_success'), failure: text('wipe_result_caption_failure') },
        wipeIdKey: text('wipe_id_key'),
        wipeDateKey: text('wipe_date_key'),
        wipeLevelKey: text('wipe_level_key'),
        wipeLevel: text('wipe_level'),
        wipeDescription: text('wipe_description'),
        wipeLocation: text('wipe_location_session_info'),
        wipeDescriptionSessionInfoKey: text('wipe_description_session_info_key'),
        wipeLocationSessionInfoKey: text('wipe_location_session_info_key'),
        esimWipeStatusKey: text('esim_wipe_status_Key'),
        esimWipeStatus: text('esim_wipe_status'),
      },
      icon: {
        certificationIcon: icons.wipe.certified,
        resultIcon: {
          success: icons.wipe.result.sucess ?? icons.wipe.result.success,
          failure: icons.wipe.result.failure,
        },
      },
    }),
    // Only `dataTypes` depends on the session; the rest is the same for each call. The keys under
    // `caption.dataTypes` are the same eleven that `transferIcons` uses, so one type name finds
    // both its text and its icon, and a type added to one belongs in the other too. The fields set
    // to `toFill` all point to one shared object, so they must be replaced and not changed in
    // place: writing a caption into one would show in all the others and in later calls.
    transferInfo: (session?: TimelineSession) => ({
      title: text('transfer_title'),
      description: text('transfer_description'),
      icons: transferIcons(icons.transfer),
      caption: {
        resultFailure: text('transfer_result_caption_failure'),
        resultSuccess: text('transfer_result_caption_success'),
        total: text('transfer_summery_total_caption'),
        available: text('transfer_summery_available_caption'),
        selected: text('transfer_summery_selected_caption'),
        notAvailable: text('transfer_summery_not_available'),
        dataTypes: {
          Contacts: text('transfer_data_type_contact'),
          Photo: text('transfer_data_type_photos'),
          SMS: text('transfer_data_type_sms'),
          Sound: text('transfer_data_type_sounds'),
          Video: text('transfer_data_type_videos'),
          Migration: text('transfer_data_type_migration'),
          Apps: text('transfer_data_type_apps'),
          Calender: text('transfer_data_type_calender'),
          CallLogs: text('transfer_data_type_call_logs'),
          Documents: text('transfer_data_type_documents'),
          Wallpaper: text('transfer_data_type_wallpaper'),
        },
      },
      dataTypes: transferDataTypes(transfer, session, tx),
      transferInfo: { title: toFill, averageSpeed: toFill, dataSent: toFill, totalTime: toFill },
      sourceDevice: { name: toFill },
      targetDevice: { name: toFill },
    }),
    // The captions are looked up under `costumer_` keys and the descriptions under `customer_`
    // keys. The keys have to match the language tables as they stand, so making the prefixes
    // uniform here alone would look up different texts.
    costumerInfo: () => {
      const own = icons.costumerInfo
      return {
        title: text('costumer_info_title'),
        description: text('costumer_info_description'),
        address: {
          caption: text('costumer_info_address_caption'),
          description: text('customer_info_address_description'),
          icon: own.address,
        },
        email: {
          caption: text('costumer_info_email_caption'),
          description: text('customer_info_email_description'),
          icon: own.email,
        },
        msisdn: {
          caption: text('costumer_info_MSISDN_caption'),
          description: text('customer_info_msisdn_description'),
          icon: own.msisdn,
        },
        name: {
          caption: text('costumer_info_name_caption'),
          description: text('customer_info_name_description'),
          icon: own.name,
        },
      }
    },
    storeLocatorInformation: () => {
      const own = report.icons.storeLocatorInfo
      // One name picks two texts and an icon: 'email' reads `store_locator_email_caption`,
      // `store_locator_email_description` and `own.email`. Renaming a name here therefore changes
      // the keys that are looked up as well as the icon.
      const fact = (name: 'name' | 'id' | 'address' | 'email' | 'msisdn') => ({
        caption: text(`store_locator_${name}_caption`),
        description: text(`store_locator_${name}_description`),
        icon: own[name],
      })
      return {
        title: text('store_locator_title'),
        description: text('store_locator_description'),
        storeName: fact('name'),
        storeId: fact('id'),
        address: fact('address'),
        email: fact('email'),
        msisdn: fact('msisdn'),
      }
    },
    // The wording for both warranty results is given side by side, and the reader chooses between
    // them. The session is used for the reason alone.
    warrantyInfo: (session?: TimelineSession) => ({
      title: text('warranty_title'),
      description: text('warranty_description'),
      inWarrantyCaption: text('warranty_in_warranty_caption'),
      outWarrantyReasonCaption: text('warranty_out_warranty_reason_caption'),
      inWarrantyResult: {
        inWarranty: text('warranty_in_warranty_result_caption'),
        outWarranty: text('warranty_out_warranty_result_caption'),
        working: text('warranty_in_warranty_working_result_caption'),
        nonWorking: text('warranty_in_warranty_non_working_result_caption'),
        outWarrantyReason: warrantyReason(session, tx),
      },
      warrantyIcon: icons.warranty.icon,
    }),
    logisticsNotificationsInfo: (session?: TimelineSession) => {
      const notifications = session?.logisticsNotificationUpdates?.notificationsWithTimestamps
      // Without a session or without notifications there is nothing to tell, and the reader gets
      // `undefined`. An empty collection is truthy and goes on, giving the captions and whatever
      // quote is made of it.
      if (!notifications) return undefined
      // Captions are made for each configured type of notification, not just for those the session
      // has received, so they can be looked up by type. The session's own notifications go into
      // the quote only.
      const captions = Object.entries(repairStatus.statuses.notifications).map(([type, { caption = '' }]) => [
        type,
        tx(caption),
      ])
      return { captions: Object.fromEntries(captions), quote: logisticsQuote(notifications, tx) }
    },
  }
}

/**
 * Wipe, Transfer and Flash are absent because each has a getter of its own under `friendlyName`.
 * The list stands below its use, which works because the getter reads it only when it is called,
 * after the module has been evaluated.
 */
const namedSessions = [
  SessionType.Diagnostics,
  SessionType.Healthcheck,
  SessionType.Troubleshoot,
  SessionType.Tradein,
  SessionType.RepairReturn,
  SessionType.EvaluateDevice,
  SessionType.Eligibility,
]

/** For those who show a running transfer. */
const toFill = { caption: '', icon: { icon: 'pirate', iconType: 'material' } as const }

/** By the type of what was moved. */
function transferIcons(
  icons: DeviceTimelineConfiguration['icons']['transfer'],
): Partial<Record<string, IconDescriptor>> {
  // The configured names differ from the type names in more than case: `photos` becomes `Photo`
  // and `videos` becomes `Video`. `success` and `failure` sit in the same table but are icons of
  // the result, so going through all its keys yields more than data types.
  const { contacts, photos, sms, sound, videos, migration, callLogs, calender, wallpaper, documents, apps } = icons
  return {
    ...{ Contacts: contacts, Photo: photos, SMS: sms, Sound: sound, Video: videos, Migration: migration },
    ...{ CallLogs: callLogs, Calender: calender, Wallpaper: wallpaper, Documents: documents, Apps: apps },
    success: icons.success,
    failure: icons.failure,
  } as Partial<Record<string, IconDescriptor>>
}

/** Configured names as captions: a text, or texts by name and, one level down, by variant. */
function translateNames(names: unknown, tx: Translate, depth = 0): object {
  // Whatever is neither a text nor a record, such as a missing configuration, becomes an empty
  // object, so callers can read names from the result without a check.
  if (typeof names === 'string') return tx(names)
  if (!isRecord(names)) return {}
  // Returning an empty list from `flatMap` leaves the entry out. For { a: 'k1', b: { c: 'k2', d: {
  // e: 'k3' } }, n: 5 } the result holds `a` and `b.c`; `n` is no text, and `d` is a record met at
  // depth 1, where the descent ends.
  const translated = Object.entries(names).flatMap(([name, value]) => {
    if (typeof value === 'string') return [[name, tx(value)]]
    return isRecord(value) && depth === 0 ? [[name, translateNames(value, tx, 1)]] : []
  })
  return Object.fromEntries(translated)
}

/**
 * Unknown members let callers pass ids straight from session data. One that is not a string simply
 * matches nothing, as `includes` does not convert: 5 does not find '5'.
 */
type Ids = readonly unknown[]

/** All entries, or those alone that are asked for: wording each takes time. */
function withIds<Entry extends { id: string }>(entries: readonly Entry[], ids: Ids | undefined): readonly Entry[] {
  // An empty list of ids is truthy and selects nothing, whereas `undefined` selects everything. In
  // the latter case the configured array itself is returned and not a copy, so callers must not
  // change it, which the readonly type guards.
  return ids ? entries.filter(({ id }) => ids.includes(id)) : entries
}
