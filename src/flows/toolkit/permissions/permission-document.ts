import { array, type InferOutput, object, optional, record, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, flag, iconDescriptor, promptConfig, text } from '../documents/document-parts.ts'
import { configurationDomainNames } from '../documents/domain-names.ts'

const permissionDefinition = object({
  id: string(),
  /** "runtime", or one of the special kinds. */
  type: string(),
  permissionsCode: string(),
})
export type PermissionDefinition = InferOutput<typeof permissionDefinition>

/** What permissions there are, how they are explained and how they are asked for. */
export const permissionsDocument = documentContract(
  configurationDomainNames.packagePermissions,
  object({
    icons: optional(record(string(), iconDescriptor), {}),
    options: optional(
      object({
        /** Whether the home screen's device panel shows while the customer is asked, and afterwards. */
        events: optional(object({ deviceInfoPanel: optional(object({ onStart: flag, onEnd: flag })) })),
        showCancelButton: flag,
        /** Shows one entry for all permissions of a group. */
        ignoreDuplicateGroups: flag,
        askPermissionsWithoutUserInterface: flag,
        /** On phones that know it, access to all files takes the place of the older storage permissions. */
        leaveOnlyManageExternalStoragePermission: flag,
        /** Covers the screen while the phone asks. */
        awaitPermissionsApprovalPrompt: optional(promptConfig),
      }),
      {},
    ),
    strings: optional(captions, {}),
    permissionDefinitions: optional(array(permissionDefinition), []),
    /** By permission, by group, or for the settings prompt; a description for the asking flow comes first. */
    permissionDescriptions: optional(
      record(string(), object({ description: text, contextualDescription: optional(record(string(), string())) })),
      {},
    ),
  }),
)
export type PermissionsDocument = InferOutput<typeof permissionsDocument.schema>

/** The definitions of the ids, in their order. An id that is defined nowhere stands for nothing that could be missing. */
export function getPermissionDefinitions(
  { permissionDefinitions }: Pick<PermissionsDocument, 'permissionDefinitions'>,
  ids: string[],
): PermissionDefinition[] {
  return ids.map(id => {
    const definition = permissionDefinitions.find(each => each.id === id)
    return definition ? { ...definition } : { id: '', type: 'runtime', permissionsCode: '' }
  })
}
