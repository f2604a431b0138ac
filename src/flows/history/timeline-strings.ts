/*
 * Words the fixed captions of the history's view in one call and returns them as a nested record.
 * Nothing is deferred or cached: each caption is made while the record is built, so after a change
 * of language the function has to be called again. Most keys go through `captionsOf`, while a few
 * go through `translateOrDefault` together with an English text for the case that there is no
 * translation. Groups such as severities, test outcomes and session states are keyed by the value
 * itself, so a reader finds a caption by indexing with what a session or test holds.
 */
import type { Sent } from '#contracts'
import type { TimelineStrings } from '#contracts/history'
import type { Translate } from '#engine'
import { TestOutcome } from '#shared'
import { translateOrDefault } from '../toolkit/index.ts'
import type { TimelineVariant } from './device-timeline-document.ts'
import { captionsOf } from './timeline-captions.ts'
import { TimelineTextKey } from './timeline-text-keys.ts'

/** The captions of the history and of what its sessions hold. */
export function timelineStrings(tx: Translate, variant?: TimelineVariant): Sent<TimelineStrings> {
  // `text` is bound to `tx` once and serves the plain lookups below. The title is the one caption
  // that depends on the variant: a title configured there is handed to `tx` directly, while a
  // missing variant, a missing title or an empty one leads to `report_title`. The test captions
  // use `TestOutcome` members as computed keys, so they follow the enum if its values change, but
  // a new outcome needs a line of its own here or its lookup finds nothing. Severities and session
  // states are spelled out by hand and have to match the values they are indexed with, letter case
  // included.
  const text = captionsOf(tx)
  return {
    title: variant?.title ? tx(variant.title) : text('report_title'),
    subtitle: text('report_subtitle'),
    done_button_caption: text('done_button_caption'),
    acceptButtonCaption: text('accept_button_caption'),
    regenerateWayBillButtonCaption: text('regenerate_way_bill_button_caption'),
    denyButtonCaption: text('deny_button_caption'),
    restartButtonCaption: text('restart_button_caption'),
    passedTestDescription: translateOrDefault(
      TimelineTextKey.PassedTestDescription,
      '(fail of total test have failed)',
      tx,
    ),
    passedTestsDescription: translateOrDefault(
      TimelineTextKey.PassedTestsDescription,
      '(fail of total tests have failed)',
      tx,
    ),
    deviceInfo: {
      title: text('device_info_caption_title'),
      caption: {
        make: text('device_info_caption_make'),
        model: text('device_info_caption_model'),
        nickname: text('device_info_caption_nickname'),
        capacityGB: text('device_info_caption_capacity'),
        standardIdentifiers: { imei: text('device_info_caption_identifier_imei') },
        sim: { mobileNetwork: { carrier: text('device_info_caption_sim_network_carrier') } },
      },
    },
    severity: {
      Blocker: text('severity_blocker'),
      Critical: text('severity_critical'),
      Major: text('severity_major'),
      Minor: text('severity_minor'),
      None: text('severity_none'),
    },
    test: {
      resultCaption: {
        [TestOutcome.Pass]: text('test_result_caption_pass'),
        [TestOutcome.Fail]: text('test_result_caption_fail'),
        [TestOutcome.Aborted]: text('test_result_caption_aborted'),
        [TestOutcome.Skipped]: text('test_result_caption_skipped'),
        [TestOutcome.Error]: text('test_result_caption_error'),
        [TestOutcome.Partial]: text('test_result_caption_partial'),
        [TestOutcome.Cancelled]: text('test_result_caption_cancelled'),
        [TestOutcome.NotSupported]: text('test_result_caption_not_supported'),
        [TestOutcome.Timeout]: text('test_result_caption_timeout'),
      },
      valueCaption: text('test_result_value_caption'),
    },
    sort: {
      caption: text('filter_caption'),
      byDateCaption: text('filter_by_date_caption'),
      byTransactionCaption: text('filter_by_transaction_caption'),
      byLabNameCaption: text('filter_by_lab_name_caption'),
      byStatusCaption: text('filter_by_status_caption'),
    },
    sessionStateCaption: {
      Cancel: text('session_state_caption_cancel'),
      Fail: text('session_state_caption_fail'),
      InProgress: text('session_state_caption_in_progress'),
      Incomplete: text('session_state_caption_incomplete'),
      Success: text('session_state_caption_success'),
    },
    transfer: {
      successTitle: text('transfer_success_title_caption'),
      deviceSourceCaption: translateOrDefault(TimelineTextKey.TransferDeviceSourceCaption, 'Transfer from', tx),
      deviceTargetCaption: translateOrDefault(TimelineTextKey.TransferDeviceTargetCaption, 'Transfer to', tx),
      failureTitle: text('transfer_failure_title_caption'),
      transferredItemsTitle: text('transfer_transferred_items_title_caption'),
      resume: text('transfer_resume_button_caption'),
      totalTime: text('transfer_total_time_caption'),
      destination: text('transfer_destination_caption'),
      source: text('transfer_source_caption'),
      dataSent: text('transfer_data_sent_caption'),
      dataReceived: text('transfer_data_received_caption'),
      cancel: text('transfer_cancel_button_caption'),
      avgSpeed: text('transfer_average_speed_caption'),
      partialTitle: text('transfer_result_caption_partial'),
      cancelTitle: text('transfer_result_caption_cancel'),
    },
    flash: {
      devicePrefix: text('flash_device_prefix_caption'),
      deviceTitle: text('flash_device_title_caption'),
      resultTitle: text('flash_result_title_caption'),
      softwarePrefix: text('flash_software_prefix_caption'),
      softwareTitle: text('flash_software_title_caption'),
      failureResult: text('flash_result_failure_caption'),
      successResult: text('flash_result_success_caption'),
    },
    wayBillTitle: text('way_bill_title'),
    referenceIdTitle: text('reference_id_title'),
    tradeIn: {
      captions: {
        expiry: text('tradein_expiry_caption'),
        finalOffer: text('tradein_final_offer_caption'),
        sku: text('tradein_sku_caption'),
        referenceCode: translateOrDefault(TimelineTextKey.TradeinReferenceCodeCaption, 'Code', tx),
      },
    },
  }
}
