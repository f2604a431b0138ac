type Captions = Record<string, Record<string, string>>

/** What stands in a document for one model alone, under the key and the model's name, as captions of the key itself. */
export function captionsOfModel(strings: Captions, key: string, model: string): Captions {
  const own = Object.entries(strings).flatMap(([language, captions]) => {
    const caption = captions[`${key}_${model}`]
    return caption === undefined ? [] : [[language, { [key]: caption }]]
  })
  return Object.fromEntries(own)
}
