import { array, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { configurationDomainNames, flag, text } from '../../toolkit/index.ts'

/** Where the map of the carrier's stores comes from, and what customers can do there. */
export const storeLocatorDocument = documentContract(
  configurationDomainNames.storeLocator,
  object({
    /** The map's identifier with the service that draws it. */
    token: string(),
    /** Only stores with these tags are shown. */
    tagSet: array(string()),
    requiredPermissions: optional(array(string()), []),
    hideBottomNavigation: flag,
    showBackButton: flag,
    /** A store's details can be sent to the customer of the repair that the map belongs to. */
    shouldQueryTimeline: flag,
    reportOptions: optional(
      object({ actionsOnEvent: optional(array(object({ action: string(), id: string(), templateId: text })), []) }),
      { actionsOnEvent: [] },
    ),
  }),
)
