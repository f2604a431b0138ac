import { named, nothing, number, record, request, serviceTable, sticky, text, texts } from './service-table.ts'

export enum VendorToolRequest {
  LaunchVendorTool,
  GetSupportedTools,
}

/** Exit codes of the tools that mean something to us. */
export enum VendorToolExitCode {
  /** The phone's bootloader is locked. */
  FASTBOOT_GETVAR_OEM_UNLOCK_LOCKED = 219019982,
}

/** How far a tool is once it has printed a certain text. */
export interface VendorToolProgressMarker {
  substring: string
  percent: number
  /** Until the next marker. */
  estimatedSeconds?: number
}

/** The phone makers' flashing tools on a store's computer. */
export const vendorTool = serviceTable('vendorTool', VendorToolRequest, {
  /** Answers the tool's exit code. */
  launchVendorTool: request(
    VendorToolRequest.LaunchVendorTool,
    text('deviceHandle'),
    text('toolName'),
    named<VendorToolProgressMarker[]>()('progressMarkers'),
    texts('arguments'),
    record('options'),
  )
    .answers<number>()
    .streams(
      text('stdoutComment'),
      text('stderrComment'),
      number('progress'),
      sticky(number('exitCode')),
      sticky(text('state')),
      nothing('timeout'),
    )
    .notifies(sticky(nothing('abort'))),
  getSupportedTools: request(VendorToolRequest.GetSupportedTools).answers<string[]>(),
})
