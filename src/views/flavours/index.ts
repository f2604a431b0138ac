import type { ViewMap } from '../display/define-views.tsx'

/** Each folder with an `index.ts` is a flavour. It exports the views that it shows in the place of default ones. */
const viewFlavours = import.meta.glob<Record<string, ViewMap>>('./*/index.ts')

/** The views of the flavour that the theme selects by its folder's name. */
export async function flavourViews(flavour: string): Promise<ViewMap> {
  const maps = await viewFlavours[`./${flavour}/index.ts`]?.()
  return Object.assign({}, ...Object.values(maps ?? {}))
}
