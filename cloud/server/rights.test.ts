/*
 * Checks what the cloud refuses: writes by a viewer, rows of another workspace named by their ids,
 * and a workspace asked for by somebody outside it. The first test takes its routes from the
 * running cloud instead of a list, so a newly guarded route is tried without a change here. All
 * tests share one cloud.
 */
import { expect, it } from 'vitest'
import { PLACES, seedId } from '../seed/plan.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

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
  'patch /pell-proactivity/preferences',
  'post /pell-proactivity/refresh',
  'post /pell-proactivity/watches',
  'patch /pell-proactivity/watches/:watchId',
  'post /pell-proactivity/presence',
  'post /pell-proactivity/desktop/claim',
  'post /pell-proactivity/desktop/acknowledge',
  'post /cockpit/views',
  'patch /cockpit/views/:viewId',
  'delete /cockpit/views/:viewId',
  'post /cockpit/views/:viewId/snapshots/:snapshotId/restore',
  // These only read.
  'post /cockpit/views/resolve-batch',
  'post /cockpit/views/resolve-chart-batch',
  'post /pipelines/resolve-preview',
]

it('a viewer writes nothing, whichever route is tried', async () => {
  const victor = local.as('victor')
  const tries = local.server.guardedRoutes
    .filter(({ method, path }) => method !== 'get' && !OWN_AFFAIRS.includes(`${method} ${path}`))
    .map(async ({ method, path }) => {
      // Each parameter becomes a plain x, so /cockpit/views/:viewId is tried as /cockpit/views/x.
      // Neither that row nor a valid body exists, so the right has to be checked first: a 404 or
      // 400 would count as open below.
      const address = `/orgs/acme/workspaces/default${path.replace(/[:*]\w+/g, 'x')}`
      const { status } = await victor(method.toUpperCase(), address, {})
      return `${method} ${path}: ${status}`
    })
  const answers = await Promise.all(tries)
  // Without this, an empty list of routes would pass the test.
  expect(answers.length).toBeGreaterThan(100)
  const open = answers.filter((answer) => !answer.endsWith(': 403'))
  expect(open, 'These ask for a right that viewers have: are they OWN_AFFAIRS?').toEqual([])
})

it('nothing of another workspace can be named', async () => {
  const ada = local.as('ada')
  const at = '/orgs/acme/workspaces/default'
  // These ids come from the seed of another place, so that a 404 speaks of the workspace and not
  // of a made-up id.
  const { id: cardId, project } = PLACES[1].cards.checkout
  const answers = await Promise.all([
    ada('GET', `${at}/projects/${project.id}`),
    ada('POST', `${at}/pipelines/${seedId(18, 1)}/run`, { cardId }),
    ada('POST', `${at}/pilotage/missions`, { objective: 'Look', linkedCardId: cardId }),
    ada('POST', `${at}/media-assets?projectId=${project.id}`, new FormData()),
    ada('POST', `${at}/project-drafts`, { name: 'Copy', projectId: project.id }),
  ])
  // A 403 would fail here too: the answer must be the same as for something that does not exist.
  expect(answers.map(({ status }) => status)).toEqual(answers.map(() => 404))
})

it('who does not belong to a workspace learns nothing of it', async () => {
  const tom = local.as('tom')
  expect((await tom('GET', '/orgs/acme/workspaces/default/projects')).body.code).toBe('WORKSPACE_NOT_FOUND')
})
