/*
 * Answers download requests with paths in one fixed folder and the status available, without
 * fetching anything.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

const folder = '/data/quillor/downloads'
/**
 * Cuts off the leading lrm file prefix, and leaves a uri without it unchanged.
 */
const fileOf = (uri: string) => uri.replace(/^lrm:\/\/file\//, '')

/** Whatever is asked for has been downloaded already. */
export const lrm: Handlers<typeof serviceTables.lrm> = {
  monitorResource: ({ resourceUri }) => ({ absolutePath: `${folder}/${fileOf(resourceUri)}` }),
  getResources: ({ resourcesUri }) => resourcesUri.map(uri => ({ id: fileOf(uri), status: 'available' })),
  changeResourcesPriority() {},
  getDownloadPath: () => folder,
}
