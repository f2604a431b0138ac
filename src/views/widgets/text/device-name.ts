import type { HomeDeviceInfo } from '#contracts/home'

/** The phone by its maker and its nickname, else its model. Many of these begin with the maker already. */
export function deviceName({ make, model, nickname }: HomeDeviceInfo): string {
  const name = nickname || model
  return name.toLowerCase().startsWith(make.toLowerCase()) ? name : `${make} ${name}`
}

/** A nickname with a capital for each word, where it has none at all: "galaxy s22", but not "iPhone 14". */
export function withCapitals(nickname: string): string {
  return /\p{Lu}/u.test(nickname) ? nickname : nickname.replace(/(?<!\S)\p{Ll}/gu, letter => letter.toUpperCase())
}
