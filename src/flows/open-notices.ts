/** Closes each notice that stands over the page, the latest last. Back is for them, and no journey hears of it. */
export const openNotices = new Set<() => void>()
