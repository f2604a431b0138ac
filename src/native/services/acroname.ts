import { number, request, serviceTable, text } from './service-table.ts'

export enum AcronameRequest {
  EnablePort = 4,
  DisablePort,
  GetVoltage,
  GetCurrent,
}

const port = [text('deviceHandle'), number('type'), number('port')] as const

/** The ports of a smart hub. */
export const acroname = serviceTable('acroname', AcronameRequest, {
  enablePort: request(AcronameRequest.EnablePort, ...port),
  disablePort: request(AcronameRequest.DisablePort, ...port),
  getVoltage: request(AcronameRequest.GetVoltage, ...port).answers<number>(),
  getCurrent: request(AcronameRequest.GetCurrent, ...port).answers<number>(),
})
