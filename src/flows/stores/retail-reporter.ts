import { apiRoot, type ContextLogger } from '#device'
import { RelayClientErrorType } from '#native'
import { DeviceQueryField, generateGuid, LogSeverity, packageVersion } from '#shared'
import { type RecordWriters, record, recordWriters } from '../toolkit/index.ts'

/** What the store's app knows of a phone: its facts by `DeviceQueryField`, and how much it can hold. */
export type ConnectedFacts = { [field: number]: unknown; totalCapacity?: unknown; freeCapacity?: unknown }

type Properties = object
const properties = (type: string) => record(`retail_dockyra_${type}`, (known: Properties) => known)

/** Everything that happens around a store's journeys, but for what the class below has more to say about. */
const records = {
  launched: record(
    'retail_dockyra_client_launch',
    (configured: { journeys: string[]; actions: string[]; menu: string[] }, hostname: string, storeId: unknown) => ({
      dockyra_version: packageVersion,
      configured_actions: configured,
      hostname,
      storeId,
    }),
  ),
  closed: record('retail_dockyra_client_close'),
  changedLanguage: record('retail_dockyra_change_language', (from: string | undefined, to: string) => ({
    language_change_from: from,
    language_change_to: to,
  })),
  changedPalette: record('retail_dockyra_change_palette', (from: string | undefined, to: string) => ({
    palette_change_from: from,
    palette_change_to: to,
  })),
  updateDeviceAlertList: record('retail_dockyra_alert_list', (count: number, alerts: unknown[]) => ({
    triggered_alert_count: count,
    triggered_alerts: alerts,
  })),
  updateJourneyAlertList: record('retail_dockyra_alert_list', (count: number, alerts: unknown[], info: unknown) => ({
    triggered_alert_count: count,
    triggered_alerts: alerts,
    alert_info: info,
  })),
  actionAlertOpen: record('retail_dockyra_alert_show', (id: string) => ({ id })),
  actionAlertClose: record('retail_dockyra_alert_hide', (id: string) => ({ id })),
  actionKitLaunch: record('retail_dockyra_kit_launch', (id: string, name: string, ports: unknown) => ({
    tab_id: id,
    tab_name: name,
    supported_ports: ports,
  })),
  /** Where the clerk came from: the "Journey" that needs the phone, or "Dockyra", the home screen. */
  deliveryOptionStart: record('delivery_option_start', (initiatedFrom: 'Dockyra' | 'Journey') => ({ initiatedFrom })),
  deliveryOptionSelected: record('delivery_option_selected', (optionSelected: string) => ({ optionSelected })),
  sessionExpired: record('retail_dockyra_session_expired'),
  deviceExternalInfo: record('retail_dockyra_device_external_info', (externalInfo: unknown) => ({ externalInfo })),
  promotionLaunched: record('retail_dockyra_promotion_launched', (data: object) => data),
  promotionAction: record('retail_dockyra_promotion_action', (promotion: unknown, action: unknown) => ({
    promotion,
    action,
  })),
  promotionClose: record('retail_dockyra_promotion_close', (promotion: unknown) => ({ promotion })),
  journeyExplanationOpen: record('retail_dockyra_journey_explanation_open'),
  journeyExplanationAction: record('retail_dockyra_journey_explanation_action', (action: string) => ({ action })),
  journeyExplanationClose: record('retail_dockyra_journey_explanation_close'),
  usbDebuggingInstructions: properties('usb_debugging_instructions'),
  usbDebuggingEnabled: properties('usb_debugging_enabled'),
  usbDebuggingAuthInstructions: properties('usb_debugging_auth_instructions'),
  usbDebuggingAuthAllowed: properties('usb_debugging_auth_allowed'),
  usbDebuggingCancelled: record('retail_dockyra_usb_debugging_cancelled', (known?: Properties) => known ?? {}),
}

/** What a journey adds to the records, and what goes with its session. */
const journeyContexts = ['journeySessionGuid', 'FrameworkId', 'IMEI', 'MSISDN']
const sessionContexts = [
  'Eligibility',
  'Tradein',
  'Wipe',
  'Transfer',
  'Diagnostics',
  'Healthcheck',
  'RepairReturn',
  'EvaluateDevice',
  'deviceSessionGuid',
]

/** Writes the business records of a store's computer. What the app writes in one run goes by one identifier. */
export class RetailDockyraReporter {
  readonly applicationSessionGuid: string
  private ownLogger: ContextLogger | undefined
  /** The log's name for the time that a phone is connected. */
  currentDeviceContext: string | null = null
  integrationContextStoreId: string | undefined

  /** One for a single tab knows of app and store what the one for all of them does, and of phones only its own. */
  constructor(private readonly ofAll?: RetailDockyraReporter) {
    this.applicationSessionGuid = ofAll?.applicationSessionGuid ?? generateGuid()
  }

  /** Made for the first record: until then there may be no phone or computer to write it. */
  get logger(): ContextLogger {
    this.ownLogger ??= apiRoot.api.logging.createLogger({
      ...this.ofAll?.logger.getAllContext(),
      retailDockyraApplicationSessionGuid: this.applicationSessionGuid,
    })
    return this.ownLogger
  }

  get write(): RecordWriters<typeof records> {
    return recordWriters(this.logger, records)
  }

  addExternalContext(reference: string, secondReference?: string): void {
    this.logger.addContext({ ExternalReference: reference })
    if (secondReference) this.logger.addContext({ ExternalReference2: secondReference })
  }

  addStoreContext(storeId: string, isFromIntegration = false): void {
    this.logger.addContext({ StoreId: storeId })
    if (isFromIntegration) this.integrationContextStoreId = storeId
  }

  /** The store of this computer, which may be found out late. */
  get storeId(): unknown {
    return (this.ofAll ?? this).logger.getContext('StoreId')
  }

  startJourneySession(): void {
    this.logger.addContext({ journeySessionGuid: generateGuid() })
  }

  addFrameworkId(id: string | undefined): void {
    if (id) this.logger.addContext({ FrameworkId: id })
  }

  removeJourneyContext(): void {
    this.remove(journeyContexts)
  }

  addRetailInitContext(): void {
    this.logger.addContext({ retailInitSessionGuid: generateGuid() })
  }

  removeRetailInitContext(): void {
    this.remove(['retailInitSessionGuid'])
  }

  destroy(): void {
    this.remove(sessionContexts)
  }

  /** What was done with a journey, an action or an entry of the menu, such as "journey". */
  actionOperation(operation: string, kind: string, id: string, parentId?: string): void {
    const data = { id, ...(parentId && { legacyLoggingParentId: parentId }) }
    this.logger.log(LogSeverity.info, `retail_dockyra_${kind}_${operation}`, data)
  }

  actionLaunch(kind: string, id: string, parentId?: string): void {
    this.actionOperation('launch', kind, id, parentId)
  }

  actionDone(kind: string, id: string): void {
    this.actionOperation('done', kind, id)
  }

  flowIntegrationEnvironment(params: { imei?: string | null; msisdn?: string | null } | null): void {
    if (params?.imei) this.logger.addContext({ IMEI: params.imei })
    if (params?.msisdn) this.logger.addContext({ MSISDN: params.msisdn })
    this.logger.log(LogSeverity.info, 'retail_dockyra_flow_integration_env', { params })
  }

  /** A phone was connected. Its facts come twice: the "basic" ones at once, all of them later. */
  deviceConnected(
    connectionType: string | null,
    usbDebugging: unknown,
    facts: ConnectedFacts,
    { isBasic = false, frameworkId, imei }: { isBasic?: boolean; frameworkId?: string; imei?: string } = {},
  ): void {
    if (this.currentDeviceContext === null) {
      this.currentDeviceContext = generateGuid()
      this.logger.addContext({ deviceSessionGuid: this.currentDeviceContext })
      if (!isBasic) this.addFrameworkId(frameworkId)
    }
    const known = {
      model: facts[DeviceQueryField.Model],
      make: facts[DeviceQueryField.Make],
      total_internal_storage_capacity: facts.totalCapacity,
      free_internal_storage_capacity: facts.freeCapacity,
      imei: facts[DeviceQueryField.IMEI] || imei,
      os: facts[DeviceQueryField.OS],
      os_version: facts[DeviceQueryField.OSVersion],
      serial_number: facts[DeviceQueryField.SerialNumber],
      sim_present: facts[DeviceQueryField.SIMPresent],
      baseband_version: facts[DeviceQueryField.BasebandVersion],
      unique_identifier: facts[DeviceQueryField.IMEI] || imei || frameworkId,
    }
    if (known.imei) this.logger.addContext({ IMEI: known.imei })
    if (known.serial_number) this.logger.addContext({ Serial: known.serial_number })
    const told = Object.fromEntries(Object.entries(known).filter(([, value]) => value !== undefined && value !== ''))
    const type = isBasic ? 'retail_dockyra_device_connected' : 'retail_dockyra_device_connected_extended_info'
    this.logger.log(LogSeverity.info, type, { connection_type: connectionType, usbd_on: usbDebugging, ...told })
  }

  deviceDisconnected(): void {
    this.logger.log(LogSeverity.info, 'retail_dockyra_device_disconnected', {})
    this.remove(['deviceSessionGuid', 'IMEI', 'Serial'])
    this.currentDeviceContext = null
  }

  userLogin(data: object | undefined): void {
    if (data) this.logger.log(LogSeverity.info, 'user_login', data)
  }

  relayClientError(roomId: string, type: RelayClientErrorType, err: unknown): void {
    this.logger.log(LogSeverity.error, 'web_service', {
      type: 'Relay',
      input: { groupId: 'vyd', roomId },
      error: { type: RelayClientErrorType[type], err },
    })
  }

  remoteFlowRunnerPairingMonitor(data: object): void {
    this.logger.log(LogSeverity.debug, 'remote_flow_runner_pairing_monitor', data)
  }

  private remove(contexts: string[]): void {
    for (const name of contexts) this.logger.removeContext(name)
  }
}

/** Writes what concerns all tabs of a store's computer. */
export const sharedRetailReporter = new RetailDockyraReporter()
