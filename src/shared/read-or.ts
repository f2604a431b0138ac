import { within } from './timing.ts'

/** How long the phone may take over what the app can do without, in milliseconds. */
const patience = 5000

/** What stands for the answer where the phone can't or won't give one, or takes too long over it. */
export async function readOr<Value, Fallback>(
  fallback: Fallback,
  read: () => PromiseLike<Value>,
  milliseconds = patience,
): Promise<NonNullable<Value> | Fallback> {
  try {
    return (await within(milliseconds, read())) ?? fallback
  } catch {
    return fallback
  }
}
