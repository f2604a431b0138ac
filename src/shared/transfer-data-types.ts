import { TimelineTransferContentType } from './enumerations/timeline.ts'

/** What configuration calls the contents that the timeline service tells of. */
export const transferDataTypeMap = {
  contacts: TimelineTransferContentType.Contacts,
  videos: TimelineTransferContentType.Video,
  images: TimelineTransferContentType.Photo,
  sms: TimelineTransferContentType.Sms,
  audio: TimelineTransferContentType.Sound,
  callLogs: TimelineTransferContentType.CallLogs,
  calender: TimelineTransferContentType.Calender,
  wallpaper: TimelineTransferContentType.Wallpaper,
  documents: TimelineTransferContentType.Documents,
  apps: TimelineTransferContentType.Apps,
}
