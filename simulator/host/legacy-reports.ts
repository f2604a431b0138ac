/*
 * Makes up the reports that a store's process would hand back, from nothing but the address of its
 * page. The address gives the process and its name, these choose the caption and what the buttons
 * do, and a report is built only when its button's function is called. Each report is a tree of
 * transactions nested in "subs".
 */
import { runTransferMachine } from '../store/transfer-machine.ts'

/** What the page of a process shows: its name, and by button what it hands back, or what is missing for that. */
export function legacyReport(address: string): { name: string; buttons: Record<string, () => object | string> } {
  // Without these variables in the address the object is empty: the address itself then counts as
  // the process, and the name falls back to Transfer. With {"process":"a/TransferMachine.js"} in
  // it, Done runs the transfer machine instead of making a report. Text in braces that isn't JSON
  // throws.
  const [, variables = '{}'] = /IPCProcessVars=(\{.*\})/.exec(decodeURI(address)) ?? []
  const { process = address, processVars = {} } = JSON.parse(variables)
  const { processName = 'Transfer' } = processVars
  const report = (result: string) => () => reportOf(processName, result)
  const movesPhones = String(process).endsWith('/TransferMachine.js')
  return {
    name: processName === 'Wipe' ? 'Erase the old phone' : 'Move to the new phone',
    buttons: {
      Done: movesPhones ? () => runTransferMachine(runOf('Success')) : report('Success'),
      Cancel: report('Canceled'),
    },
  }
}

const phone = (port: string, imei: string) => ({
  transaction_type: 'DeviceInfo',
  device_info: {
    make: 'Aldermoor',
    model: 'AM-720',
    meid_or_imei: imei,
    os: 'Android',
    sw_version: '14',
    serial_number: `AM720-${port}`,
    capacity: '128GB',
    nickname: 'Aldermoor Seven',
    port,
  },
})

function runOf(transaction_result: string) {
  // In whole seconds, so each run seems to have begun 240 seconds, or four minutes, before it
  // ended.
  const now = Math.round(Date.now() / 1000)
  return {
    transaction_id: crypto.randomUUID(),
    transaction_result,
    start_date_time: { unix_time: now - 240 },
    finish_date_time: { unix_time: now },
  }
}

function reportOf(processName: string, transaction_result: string): object {
  // Spread into each level below, so that the whole tree shares one id, one result and the same
  // times.
  const run = runOf(transaction_result)
  const customer = {
    customerName: 'Robin',
    customerSurName: 'Ashdown',
    workStationInfo: { storeName: 'Harbour Street' },
  }
  const source = phone('QOR1', '354078122334012')
  const target = phone('QOR2', '354078122334038')
  const whole = { ...run, transaction_type: 'Gen3_Retail_Dockyra' }
  // A wipe concerns one phone and stays flat. A transfer nests deeper: whole, wrapper, process,
  // machine, and in the machine both phones and the transfer.
  if (processName === 'Wipe') {
    return { ...whole, subs: [source, { ...run, transaction_type: 'Standalone_Wipe', subs: [] }] }
  }
  const transfer = {
    ...run,
    transaction_type: 'Transfer',
    transaction_specific_info: {
      transfer_specific_info: {
        types: ['CONTENT_CONTACT', 'CONTENT_IMAGE'],
        transaction_info_original: {
          CONTENT_CONTACT: { quantity: 212, size: 190_800 },
          CONTENT_IMAGE: { quantity: 1840, size: 6_200_000_000 },
        },
      },
    },
  }
  const machine = { ...run, transaction_type: 'Standalone_Transfer_Machine', subs: [source, target, transfer] }
  const process = { ...run, transaction_type: 'New_Device_Process', subs: [machine] }
  const wrapper = {
    ...run,
    transaction_type: 'transfer_wrapper_process',
    transaction_specific_info: { process_info: customer },
    subs: [process],
  }
  return { ...whole, subs: [wrapper] }
}
