import { clientOf } from '../service-client.ts'
import { lrm } from '../services/lrm.ts'

const { changeResourcesPriority, ...requests } = lrm.requests

export class LrmClient extends clientOf({ ...lrm, requests }) {
  readonly resources = { DOWNLOADED_FILES_PATH: `${lrm.serviceName}://files/download_folder`, FILE_DOMAIN: 'file' }

  changeResourcesPriority(priorities: Record<string, unknown>) {
    return this.request(changeResourcesPriority.code, priorities)
  }
}
