/*
 * Moves content between the two phones in one box, in a single step. It checks that both are
 * plugged in, that both trust the computer and that everything fits. The first check that fails
 * answers with a sentence and leaves the new phone as it was; success answers with a report
 * object.
 */
import { fits, receive, supportedTypes, thingsOf } from '../phone/movable-content.ts'
import type { PhoneState } from '../phone/phone-state.ts'
import { cablesOf } from './cables.ts'

/** The box with a cable for an old phone and one for the new. */
const station = 4

/** Moves everything from the old phone to the new one. Answers its report, or what it waits for. */
export function runTransferMachine(run: object): object | string {
  // The port decides the direction: "4/1" is the old phone, "4/2" the new one.
  const [source, target] = [1, 2].map(port => {
    return cablesOf(station).find(({ node }) => node.qorInstanceId === `${station}/${port}`)?.state
  })
  if (!source || !target) return 'Plug in both phones'
  const phones = [source.current, target.current]
  if (!phones.every(({ trustsComputer }) => trustsComputer)) return 'Unlock both phones, and let this computer in'
  const [known, taken] = phones.map(supportedTypes)
  let full = target.current
  for (const type of known?.filter(type => taken?.includes(type)) ?? []) {
    // Each type is added to the result of the one before, so `fits` judges the total.
    full = { ...full, ...receive(full, type, thingsOf(source.current, type)) }
  }
  if (!fits(full)) return 'That is more than fits on the new phone. Make room there first'
  // Nothing is awaited since `target.current` was read, so writing the whole state back loses no
  // change made meanwhile.
  target.change(full)
  return reportOf(run, source.current, target.current)
}

function reportOf(run: object, source: PhoneState, target: PhoneState): object {
  const deviceInfo = ({ make, model, imei, serialNumber }: PhoneState) => {
    return { make, model, meid_or_imei: imei, serial_number: serialNumber }
  }
  const app = ({ operatingSystem }: PhoneState) => ({ filePath: `C:\\Quillor\\${operatingSystem}\\quillor` })
  const files = { storeId: 'BRS-02', sourceDevice: app(source), targetDevice: app(target) }
  const transfer = {
    ...run,
    transaction_type: 'Transfer',
    transaction_specific_info: {
      transfer_specific_info: { source_device: deviceInfo(source), target_device: deviceInfo(target) },
    },
  }
  const check = { transaction_type: 'verify_files_exist', transaction_specific_info: { process_info: files } }
  const machine = { ...run, transaction_type: 'Standalone_Transfer_Machine', subs: [transfer] }
  const process = { ...run, transaction_type: 'New_Device_Process', subs: [check, machine] }
  const wrapper = { ...run, transaction_type: 'new_device_wrapper', subs: [process] }
  // Built from the inside out: wrapper, process, then the file check beside the machine that holds
  // the transfer.
  return { ...run, transaction_type: 'Gen3_Retail_Dockyra', subs: [wrapper] }
}
