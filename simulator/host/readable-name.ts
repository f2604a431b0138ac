/** "VolumeUp", "android.permission.READ_SMS" or "suggestionAirplaneModeScreen", as a person would write it. */
export function readableName(name: string): string {
  const words = name
    .replace(/^.*\.|^suggestion|Screen$/g, '')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .replaceAll('_', ' ')
  return words.charAt(0).toUpperCase() + words.slice(1).toLowerCase()
}
