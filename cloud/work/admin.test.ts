/*
 * Drives the administrators' endpoints over HTTP against one test cloud: who may read the reports,
 * temporary access to a workspace, approval of models, and the limits of the public assistant's
 * settings. The cloud is shared by the tests, so what one changes is there for those after it. The
 * client `ada` has the rights of an administrator, and `lea` stands for an account without them.
 */
import { expect, it } from 'vitest'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()
const ada = local.as('ada')

it('answers every report, to administrators of the platform only', async () => {
  const lea = local.as('lea')
  const stats = [
    'site',
    'growth',
    'usage',
    'onboarding',
    'security',
    'agents',
    'capability-gaps',
    'context-intelligence',
  ]
  const reports = [
    ...stats.map((name) => `stats/${name}`),
    'stats',
    'rankings',
    'alerts',
    'audit-log',
    'users',
    'organizations',
    'workspaces',
    'ai-models',
    ...['config', 'knowledge', 'actions', 'conversations', 'analytics'].map((name) => `pell/${name}`),
    ...['', '/support-summary', '/ai-activity?kind=mission'].map((rest) => `workspaces/${WORKSPACE}${rest}`),
    `users/${PEOPLE.marc}`,
  ]
  const answers = await Promise.all(
    reports.map(async (report) => {
      // The same path is asked by both clients, so a report that is missing and one that is open
      // to everybody both show up.
      const [own, other] = await Promise.all([ada('GET', `/admin/${report}`), lea('GET', `/admin/${report}`)])
      return `${report}: ${own.status} ${other.status}`
    }),
  )
  // A good line ends in `: 200 403` and is dropped. Comparing what is left with an empty list
  // makes a failure name the reports concerned, with their two statuses.
  expect(answers.filter((answer) => !answer.endsWith(': 200 403'))).toEqual([])
})

it('lets an administrator look into a workspace for a while, without writing, and keeps a record of it', async () => {
  const { data } = (await ada('GET', '/admin/workspaces?search=Harbour')).body
  const workspace = data.find(({ isPersonal }: { isPersonal: boolean }) => !isPersonal)
  const at = '/orgs/harbour-tea/workspaces/main'
  // The same address answers 404 before access starts and after it ends, which shows that the
  // access in between comes from the support request and not from a membership.
  expect((await ada('GET', at)).status).toBe(404)
  const { url } = (await ada('POST', `/admin/support-access/workspaces/${workspace.id}`, { reason: 'They asked' })).body
  expect(url).toMatch(/\/o\/harbour-tea\/w\/main\/cockpit$/)
  const slugs = (await ada('GET', '/organizations')).body.map(({ slug }: { slug: string }) => slug)
  expect(slugs).toContain('harbour-tea')
  expect((await ada('GET', at)).body.myRole).toBe('viewer')
  expect((await ada('POST', `${at}/projects`, { name: 'X' })).body.code).toBe('supportAccess.readOnly')
  await ada('POST', '/admin/support-access/end', {})
  expect((await ada('GET', at)).status).toBe(404)
  // The two newest entries are sorted by name before the comparison, so the order in which the log
  // returns them does not matter here.
  const log = (await ada('GET', '/admin/audit-log?limit=2')).body.data.map(({ action }: { action: string }) => action)
  expect(log.toSorted()).toEqual(['support_access_end', 'support_access_start'])
})

it('finds a new model, which the assistant can speak with once it is approved', async () => {
  const list = async () => (await ada('GET', '/admin/ai-models?provider=openai&kind=text')).body
  const before: { modelId: string }[] = (await list()).models
  expect((await ada('POST', '/admin/ai-models/discover', {})).body.created).toBe(1)
  // The new model is the one whose `modelId` was not in the list fetched before, so the test need
  // not know its name.
  const found = (await list()).models.find(
    ({ modelId }: { modelId: string }) => !before.some((model) => model.modelId === modelId),
  )
  expect(found).toMatchObject({ status: 'pending' })
  // The same choice is sent twice: it is refused while the model is pending and accepted after
  // approval, with nothing else changed in between.
  const choose = () => ada('PATCH', '/admin/pell/config', { model: found.modelId })
  expect((await choose()).status).toBe(400)
  await ada('PATCH', `/admin/ai-models/${found.id}`, { status: 'approved' })
  expect((await choose()).body.model).toBe(found.modelId)
})

it('keeps the public assistant from spending or leading anywhere', async () => {
  const change = async (fields: object) => (await ada('PATCH', '/admin/pell/config', fields)).status
  // Negative, zero, too large, fractional and textual budgets are each refused. The accepted
  // 1,500,000 further down comes back as 1.5 euros.
  for (const dailyBudgetMicroEur of [-5_000_000, 0, 1_000_000_000, 1.5, '5'])
    expect(await change({ dailyBudgetMicroEur }), String(dailyBudgetMicroEur)).toBe(400)
  // One entry that is no origin is enough to refuse the whole list, although the other entry is
  // valid.
  expect(await change({ allowedOrigins: ['https://quillon.example', 'anything'] })).toBe(400)
  expect(await change({ dailyBudgetMicroEur: 1_500_000, allowedOrigins: ['https://quillon.example'] })).toBe(200)
  const { body } = await ada('GET', '/admin/pell/config')
  expect(body).toMatchObject({ dailyBudgetEur: 1.5, enabled: true, welcomeMessages: { en: expect.any(String) } })

  const lead = async (url: string) => (await ada('POST', '/admin/pell/actions', { slug: 'x', url })).status
  // The third address begins with the same text as an accepted one but belongs to another host, so
  // comparing prefixes would not be enough.
  for (const url of ['javascript:alert(1)', 'http://quillon.example/', 'https://quillon.example.evil.test/', ''])
    expect(await lead(url), url).toBe(400)
  for (const url of ['https://quillon.example/pricing', 'https://discord.gg/quillon']) expect(await lead(url)).toBe(200)
})
