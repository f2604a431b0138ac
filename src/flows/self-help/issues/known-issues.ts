import { apiRoot, type Device } from '#device'
import { getDeviceLanguage } from '../../toolkit/index.ts'

/** A known problem of phones, with the tests that find it and what helps. */
export interface Issue {
  id: string
  title: string
  tests?: string[] | null
  suggestions?: string[] | null
  associatedLabels?: string[] | null
}

/** Asks the cloud what trouble phones are known to have. Each question fails where there is no answer. */
export function createKnownIssues(device: Device) {
  const { deviceIssues } = apiRoot.api.qorCloud
  const ask = async <Answer extends { status?: string | null }>(
    question: (input: object) => Promise<Answer | null | undefined>,
    input: object,
  ): Promise<Answer> => {
    const answer = await question({ locale: await getDeviceLanguage(device), ...input })
    if (answer?.status !== 'OK') throw { status: answer?.status ?? undefined }
    return answer
  }
  return {
    /** What the issues are about. */
    labels: async (): Promise<string[]> => (await ask(deviceIssues.listLabels, {})).labels ?? [],

    async withLabel(label: string): Promise<Issue[]> {
      const { issues } = await ask(deviceIssues.listIssues, { labels: [label] })
      return toIssues(issues).filter(({ associatedLabels }) => associatedLabels?.includes(label))
    },

    search: async (searchTerm: string): Promise<Issue[]> =>
      toIssues((await ask(deviceIssues.search, { searchTerm })).issues),
  }
}

function toIssues(issues: { id: string | null; title: string | null }[] | null): Issue[] {
  return (issues ?? []).map(issue => ({ ...issue, id: issue.id ?? '', title: issue.title ?? '' }))
}
