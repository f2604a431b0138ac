import { array, type InferOutput, number, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, text } from '../../toolkit/index.ts'

/** What the phone tells while the app is not on the screen. */
export const notificationsDocument = documentContract(
  'notifications',
  object({
    strings: captions,
    runtimeNotification: array(
      object({
        id: string(),
        reportingName: text,
        strings: object({ title: string(), body: string() }),
        /** The first one counts. */
        actions: optional(array(object({ id: string() })), []),
        triggers: optional(object({ triggerId: string() })),
      }),
    ),
    availableActions: optional(
      array(object({ id: string(), caption: string(), data: optional(object({ code: string() })) })),
      [],
    ),
    availableTriggers: optional(
      array(
        object({
          id: string(),
          data: object({
            delay: object({ time: number(), repeatAttempts: number(), repeatIntervalInSeconds: number() }),
          }),
        }),
      ),
      [],
    ),
  }),
)

export type NotificationsDocument = InferOutput<typeof notificationsDocument.schema>
