/** Reads a code with the camera, or takes it as typed. */
export interface ScanCodeView {
  input: {
    strings?: {
      remote_host_scan_your_computer?: string
      manual_entry_title?: string
      manual_entry_instruction?: string
      manual_entry_button_caption?: string
      open_camera_stream_button_caption?: string
    }
    allowManualInput?: boolean | undefined
    manualInputDefaultValue?: string | undefined
    /** The camera starts only when it is asked for. */
    noAutoCameraStream?: boolean | undefined
    closeButton?: { id?: string | undefined; caption?: string | undefined } | undefined
    /** Rewrites every code before it is answered. */
    scanOutputReplacement?: { searchRegex: string; replace: string; modify?: string[] | undefined } | undefined
  }
  /** The code; empty when the customer closed the view, with the id of the button. */
  result: { result: string; optionSelected?: string | undefined } | undefined
  events: { cameraPermissionDenied: object }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ScanCode: ScanCodeView
  }
}
