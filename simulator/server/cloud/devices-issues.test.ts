/*
 * Asks a running server over HTTP, so that the endpoint, the schema and the configured suggestions
 * are tested together.
 */
import { expect, onTestFinished, test } from 'vitest'
import { cloud } from '../cloud.ts'
import { startServer } from '../server.testing.ts'

test('a problem with the battery leads to the advice on a worn-out battery, a hot one and a wrong charger', async () => {
  const { origin, close } = await startServer(cloud)
  onTestFinished(close)
  const query = '{ getIssue(input: { id: "battery-drain" }) { issue { suggestions } } }'
  // The token's value doesn't matter, but there has to be one.
  const headers = { Authorization: 'Bearer anyone' }
  const answer = await fetch(`${origin}/cloud/devicesIssues`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ query }),
  })
  const { data } = await answer.json()
  // Order and further suggestions, such as the issue's own tip, are left open.
  expect(data.getIssue.issue.suggestions).toEqual(
    expect.arrayContaining(['replace_battery', 'cool_battery', 'change_charger']),
  )
})
