/**
 * Which properties an element of the kit gets. Its components say that by themselves, but for one record of their own, so the kit's list
 * of all HTML attributes stays out.
 */
export default (name: string): boolean => name !== 'ownerState'
