import type { IconDescriptor } from '../common/icon.ts'
import type { TimelineSession } from '../history/timeline-session.ts'
import type { ViewableWipe } from '../history/timeline-viewables.ts'

/** Certifies that a phone was erased, on the screen and as a file. */
export interface WipeCertificateView {
  input: {
    /** What the facts of the phone are called, by their names: those that the certificate tells. */
    deviceCaptions: Record<string, string>
    /** The session in which the phone was erased. */
    session: TimelineSession
    viewables: Omit<ViewableWipe, 'icon'> & {
      icon: {
        logo?: IconDescriptor | undefined
        bookmark?: IconDescriptor | undefined
        certificationIcon?: IconDescriptor | undefined
        resultIcon: { failure?: IconDescriptor | undefined; success?: IconDescriptor | undefined }
      }
      diplomaStamp?: IconDescriptor | undefined
      backgroundImage?: IconDescriptor | undefined
    }
    filename: string
    /** The document that the app's theme comes from. */
    theme?: object | undefined
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    WipeCertificate: WipeCertificateView
  }
}
