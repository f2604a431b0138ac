import { AdbClient } from './clients/adb-client.ts'
import { ConfigurationClient } from './clients/configuration-client.ts'
import { DataStoreClient } from './clients/data-store-client.ts'
import { DeviceClient } from './clients/device-client.ts'
import { HidClient } from './clients/hid-client.ts'
import { HostClient } from './clients/host-client.ts'
import { IngenicoClient } from './clients/ingenico-client.ts'
import { LoggingClient } from './clients/logging-client.ts'
import { LrmClient } from './clients/lrm-client.ts'
import { NetManagerClient } from './clients/net-manager-client.ts'
import { PdmClient } from './clients/pdm-client.ts'
import { TransferClient } from './clients/transfer-client.ts'
import { VendorToolClient } from './clients/vendor-tool-client.ts'
import { VhiClient } from './clients/vhi-client.ts'
import { type ClientMethods, clientOf, type ServiceClient, type ServiceClientClass } from './service-client.ts'
import type { ServiceTable } from './services/service-table.ts'
import { type ServiceName, serviceTables } from './services/tables.ts'

/** The clients that do more than send the requests of their table. */
const ownClients = {
  adb: AdbClient,
  configuration: ConfigurationClient,
  dataStore: DataStoreClient,
  device: DeviceClient,
  hid: HidClient,
  host: HostClient,
  ingenico: IngenicoClient,
  logging: LoggingClient,
  lrm: LrmClient,
  netManager: NetManagerClient,
  pdm: PdmClient,
  transfer: TransferClient,
  vendorTool: VendorToolClient,
  vhi: VhiClient,
}

type TableClients = {
  [Name in Exclude<ServiceName, keyof typeof ownClients>]: ServiceClientClass<
    ServiceClient & ClientMethods<(typeof serviceTables)[Name]['requests']>
  >
}

/** The client class of every native service, by the service's name on the wire. */
export const serviceClientRegistry = {
  ...Object.fromEntries(Object.entries(serviceTables).map(([name, table]) => [name, clientOf(table as ServiceTable)])),
  ...ownClients,
} as TableClients & typeof ownClients
