import { apiRoot, type Device, readFrom } from '#device'
import { DeviceSettingKey, SuggestionScreen, UpdateTarget } from '#shared'
import { expectSuccess } from '../health/settings/expect-success.ts'
import { changePhone, RefusedByPhoneError } from '../toolkit/index.ts'
import { phoneOf, type TileAction } from './tile-action.ts'

/** Brings something up to date, reads a setting of the phone or opens one of its settings screens. */
export async function runSettingsAction(device: Device | undefined, { settingsData }: TileAction): Promise<unknown> {
  const { update, settingsCode, settingsScreenURL } = settingsData ?? {}
  if (update === UpdateTarget.App) return apiRoot.api.update.deployUpdate().promise()
  if (update === UpdateTarget.System) return changePhone(() => apiRoot.api.update.redirectToSystemUpdateScreen())

  const phone = phoneOf(device).api.qorFramework.vantrel.api.device
  if (settingsCode) return readFrom(phone.settings, memberOf(DeviceSettingKey, settingsCode))
  if (!settingsScreenURL) return undefined
  const url = memberOf(SuggestionScreen, settingsScreenURL)
  const { result } = await phone.control.execute('', 'suggestionsHandler', { url }).promise()
  expectSuccess(result?.errorCode)
  return undefined
}

/** Configuration names members, the phone knows their values. */
function memberOf(members: Record<string, string>, name: string): string {
  const value = Object.hasOwn(members, name) ? members[name] : undefined
  if (value === undefined) throw new RefusedByPhoneError(`The phone has no setting or screen "${name}"`)
  return value
}
