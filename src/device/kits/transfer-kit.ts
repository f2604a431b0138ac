import { type KitClassOf, lateKit } from './late-kit.ts'
import { serviceKit } from './service-kit.ts'
import type { TransferOperations } from './transfer-operations.ts'

export enum TransferKitFeature {
  Transfer,
}

export class TransferKitDoor extends serviceKit('transfer', TransferKitFeature) {
  override async supports(features: TransferKitFeature | TransferKitFeature[]): Promise<boolean> {
    return this.getHandle() !== '' || ![features].flat().includes(TransferKitFeature.Transfer)
  }
}

const load = async () => (await import('./transfer-operations.ts')).TransferOperations

/** Moves a person's content between two phones: each has a kit, and the source's works with the target's. */
export const TransferKit: KitClassOf<TransferOperations> = lateKit(TransferKitDoor, load, [
  'transferTo',
  'testConnection',
  'listItems',
  'wifiDirectCreateConnectToPeer',
  'setSourceFlowEventListener',
  'setTargetFlowEventListener',
])
export type TransferKit = TransferOperations
