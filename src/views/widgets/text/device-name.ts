import type { HomeDeviceInfo } from '#contracts/home'

/** The phone by its maker and its nickname, else its model. Many of these begin with the maker already. */
export function deviceName({ make, model, nickname }: HomeDeviceInfo): string {
  const name = nickname || model
  return name.toLowerCase().startsWith(make.toLowerCase()) ? name : `${make} ${name}`
}
