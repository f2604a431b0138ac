/** The parts of a path that opens the journey for one category: "category/battery". */
export enum AutoLaunchPathSection {
  Category = 'CATEGORY',
  CategoryId = 'CATEGORY_ID',
}

export function parseAutoLaunchPath({ path }: { path?: string | undefined } = {}) {
  let isAllowed = true
  const [category, categoryId] = path?.split('/') ?? []
  const sections = { [AutoLaunchPathSection.Category]: category, [AutoLaunchPathSection.CategoryId]: categoryId }
  return {
    get shouldLaunch(): boolean {
      return isAllowed && Boolean(path)
    },
    getPathSection: (section: AutoLaunchPathSection) => sections[section],
    allowAutoLaunch(isWanted: boolean) {
      isAllowed = isWanted
    },
  }
}
