/*
 * Keeps uploaded files in memory and hands them out again. The GraphQL endpoint stores uploads and
 * lists their details by profile and key prefix, while the public one sends the bytes found under
 * an address. Both work on one map, which starts with the store photos and loses all uploads when
 * the process ends.
 */
import { cloudEndpoint, publicEndpoint } from './endpoint.ts'
import { storePhotos } from './store-photos.ts'

const schema = `
  scalar FileUploadInput
  scalar ListItemsInput
  type Query { listItems(input: ListItemsInput!): Listed }
  type Mutation { fileUpload(input: FileUploadInput!): Uploaded }
  type Uploaded { status: String file: FileDetails }
  type Listed { status: String pagingToken: String items: [FileDetails!] }
  type FileDetails {
    key: String
    url: String
    urlExpiration: String
    profileId: String
    contentLength: Int
    date: String
    tags: [Tag!]
    contentType: String
  }
  type Tag { key: String value: String }
`

interface Upload {
  content: string
  contentType: string
  destination: { profileId: string; key: string }
  tags?: { key: string; value: string }[]
}

interface Kept {
  details: { key: string; profileId: string; url: string; contentType: string }
  /**
   * Contents come from a function, so a store photo is drawn when it is fetched and not when the
   * map is filled.
   */
  read(): Buffer
}

/**
 * Both parts are encoded, so a slash within a key becomes %2F and cannot pass for the one between
 * profile and key.
 */
const addressOf = (profileId: string, key: string) =>
  `/cloud/storedFiles/${encodeURIComponent(profileId)}/${encodeURIComponent(key)}`

/** By address. The first are those of the store's camera box. */
const files = new Map<string, Kept>(
  storePhotos.map(({ draw, ...photo }) => {
    const url = addressOf('storePhotos', photo.key)
    return [url, { details: { ...photo, url, profileId: 'storePhotos' }, read: draw }]
  }),
)

/** Keeps what journeys upload, and shows it to whoever has its address. */
export const cloudStorage = cloudEndpoint(schema, {
  fileUpload({ input: { file } }: { input: { file: Upload } }) {
    const { content, contentType, destination, tags } = file
    const bytes = Buffer.from(content, 'base64')
    const url = addressOf(destination.profileId, destination.key)
    const details = {
      ...destination,
      url,
      contentType,
      tags,
      contentLength: bytes.length,
      date: new Date().toISOString(),
      urlExpiration: new Date(Date.now() + 3_600_000).toISOString(),
    }
    // The address depends on profile and key alone, so a second upload under the same pair
    // replaces the first.
    files.set(url, { details, read: () => bytes })
    return { status: 'OK', file: details }
  },
  listItems({ input: { searchParameters } }: { input: { searchParameters: { prefix: string; profileId: string } } }) {
    // The profile id is compared as a string below, so one sent as a number matches too.
    const { prefix, profileId } = searchParameters
    const items = [...files.values()]
      .map(({ details }) => details)
      .filter(details => details.profileId === String(profileId) && details.key.startsWith(prefix))
    return { status: 'OK', items }
  },
})

export const storedFiles = publicEndpoint(({ url = '' }, response) => {
  // The address may arrive with or without its first part. Taking that off and putting it back
  // makes /storedFiles/a/b and /cloud/storedFiles/a/b find the same entry.
  const file = files.get(`/cloud${url.replace(/^\/cloud/, '')}`)
  if (!file) return response.writeHead(404).end()
  response.setHeader('Content-Type', file.details.contentType)
  // The uploader chooses the content type, so a file may be a web page. Under this policy a
  // browser runs no scripts in it and treats it as a foreign origin.
  response.setHeader('Content-Security-Policy', 'sandbox')
  return response.end(file.read())
})
