import { named, request, serviceTable, text } from './service-table.ts'

export enum QualcommRequest {
  Write,
}

/** The diagnostic port of phones with such a chipset, on a store's computer. */
export const qualcomm = serviceTable('qualcomm', QualcommRequest, {
  /** Sends byte values and answers byte values. */
  write: request(QualcommRequest.Write, text('deviceHandle'), named<number[]>()('data')).answers<number[]>(),
})
