import { sleep } from '#shared'

/** For how long a question is away, at least, before it is asked again, in milliseconds. */
const absence = 800

let last = { question: '', answered: 0 }

/**
 * Asks a question, known by its captions. One that was answered only just now waits a moment: whoever has pressed "Try again"
 * would see nothing of the try if it came back at once.
 */
export async function askVisibly<Answer>(
  { title, description }: { title?: string | undefined; description?: string | undefined },
  ask: () => Promise<Answer>,
): Promise<Answer> {
  const question = `${title} ${description}`
  const left = last.answered + absence - Date.now()
  if (question === last.question && left > 0) await sleep(Math.min(left, absence))
  const answer = await ask()
  last = { question, answered: Date.now() }
  return answer
}
