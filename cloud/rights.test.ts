/*
 * Checks access from outside, over the server's own list of guarded routes, so a newly listed
 * writing route is tested without being added here. A viewer must get 403 unless the route is in
 * OWN_AFFAIRS.
 */
import { expect, it } from 'vitest'
import { testCloud } from './test-cloud.ts'

const local = testCloud()

/** What a viewer arranges for nobody but themselves. */
const OWN_AFFAIRS = [
  'patch /me/ui-preferences',
  'delete /members/me',
  'post /chat/conversations/:conversationId/read',
  'patch /pilotage/prefs',
  'delete /mcp-connections/:connectionId',
  'post /plugins/email/mail/sync',
  'patch /delegation/preferences',
  'post /pell-proactivity/presence',
  'post /pell-proactivity/desktop/claim',
  'post /pell-proactivity/desktop/acknowledge',
]

it('a viewer writes nothing, whichever route is tried', async () => {
  const victor = local.as('victor')
  const tries = local.server.guardedRoutes
    .filter(({ method, path }) => method !== 'get' && !OWN_AFFAIRS.includes(`${method} ${path}`))
    .map(async ({ method, path }) => {
      // Fills parameters with x, so '/members/:id' becomes '/members/x'. A 403 is still expected,
      // so rights must be checked before the record or the empty body.
      const address = `/orgs/acme/workspaces/default${path.replace(/[:*]\w+/g, 'x')}`
      const { status } = await victor(method.toUpperCase(), address, {})
      return `${method} ${path}: ${status}`
    })
  const answers = await Promise.all(tries)
  // An empty route list would let the next check pass without testing anything.
  expect(answers.length).toBeGreaterThan(100)
  expect(answers.filter((answer) => !answer.endsWith(': 403'))).toEqual([])
})

it('who does not belong to a workspace learns nothing of it', async () => {
  const tom = local.as('tom')
  expect((await tom('GET', '/orgs/acme/workspaces/default/projects')).body.code).toBe('WORKSPACE_NOT_FOUND')
})
