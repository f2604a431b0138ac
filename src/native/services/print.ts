import { anything, optional, record, request, serviceTable } from './service-table.ts'

export enum PrintRequest {
  Print,
  GetPrinters,
}

/** The printers of a store's computer. */
export const print = serviceTable('print', PrintRequest, {
  print: request(PrintRequest.Print, anything('document'), optional(record('options'))),
  getPrinters: request(PrintRequest.GetPrinters).answers<unknown[]>(),
})
