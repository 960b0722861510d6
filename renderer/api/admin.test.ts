/*
 * Checks the administration calls against a pretend server: which method, address and body each
 * call sends, which message key belongs to its failure, and what it gives back. Most cases are
 * rows for proveRoutes, made of the expected route, the call, the message key and, where needed,
 * the reply, result or body. Cases that don't fit a row, such as refusals with their own words and
 * cancelled calls, set up an answer or look at the recorded requests themselves.
 */
import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import * as pell from './admin-pell.ts'
import * as admin from './admin.ts'
import * as support from './support-access.ts'
import { answer, fakeCloud, proveRoutes, sent } from '../../tests/support/api-calls.ts'

/**
 * Spread into rows whose call resolves to undefined, such as the two-factor reset.
 */
const nothing = { gives: undefined }
const page = { reply: { data: [], total: 0 } }
/**
 * Must stay in step with the query text below, which is what these two days turn into in an
 * address.
 */
const dates = ['2026-01-01', '2026-01-31'] as const
const between = 'from=2026-01-01&to=2026-01-31'

/**
 * Turns 'a b' into { a: [], b: [] }, the least a reply needs where only the presence of its lists
 * matters.
 */
const withLists = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, []]))
/**
 * Holds the required lists and nothing more. The summaries and acquisition are left out
 * deliberately, so the row using it also covers a sparse reply.
 */
const SITE = {
  series: withLists('pageViewsByDay uniqueVisitorsByDay appClicksByDay completedRegistrationsByDay'),
  webVitals: withLists('byPath'),
  breakdowns: withLists('pageTypeBreakdown localeBreakdown referrerBreakdown utmCampaignBreakdown'),
  leaderboards: withLists('topPages topCtas topLandingPagesToAppClicks topSourcesToRegistrations'),
}

describe('figures', () => {
  // The usage row follows older replies: 1001 tokens make 2 credits because the second thousand
  // has begun, and a day without tokens makes 0. The context-intelligence row shows that days left
  // undefined don't reach the address.
  proveRoutes([
    [
      `GET /admin/stats/site?${between}`,
      () => admin.getAdminSiteStats(...dates),
      'api.admin.fetchSiteMetricsError',
      { reply: SITE },
    ],
    [
      'GET /admin/stats/context-intelligence?workspaceId=w',
      () => admin.getAdminContextIntelligenceStats(undefined, undefined, 'w'),
      'api.admin.fetchContextIntelligenceError',
      {
        reply: { aiUsage: {}, audit: {}, digests: {}, gates: {}, memory: { candidates: {} }, missions: {}, tools: {} },
      },
    ],
    ['GET /admin/stats/growth?period=day', () => admin.getAdminGrowthStats(), 'api.admin.fetchGrowthMetricsError'],
    [
      'GET /admin/stats/usage',
      () => admin.getAdminUsageStats(),
      'api.admin.fetchUsageMetricsError',
      {
        reply: { aiTokens: [{ date: 'd', totalTokens: 1001 }, { date: 'e' }] },
        gives: expect.objectContaining({
          aiCredits: [
            { date: 'd', creditsCharged: 2, estimatedCost: 0 },
            { date: 'e', creditsCharged: 0, estimatedCost: 0 },
          ],
          cards: [],
          topOrgsByActivity: [],
        }),
      },
    ],
    [
      `GET /admin/stats/capability-gaps?${between}&limit=5`,
      () => admin.getAdminCapabilityGaps(...dates, 5),
      'api.admin.fetchAgentStatsError',
    ],
    ['GET /admin/rankings?limit=10', () => admin.getAdminRankings(), 'api.admin.fetchRankingsError'],
    [
      'GET /admin/audit-log?page=2&limit=20&action=delete_user',
      () => admin.listAdminAuditLog(2, 20, 'delete_user'),
      'api.admin.fetchAuditLogError',
    ],
    [
      'GET /admin/audit-log?page=1&limit=20&actionPrefix=context_intelligence_',
      () => admin.listAdminContextIntelligenceAuditLog(),
      'api.admin.fetchAuditLogError',
    ],
  ])
})

describe('people and places', () => {
  // The order of these keys is the order in the expected address, because the filters are spread
  // into the query as they stand.
  const activity = { kind: 'tool', days: 30, page: 1, limit: 15, outcome: 'issues' } as const
  // The workspace row passes an empty issue and expects no such parameter; the models row does the
  // same with 'all'. That row also answers with {} and expects a complete, empty catalogue.
  proveRoutes([
    ['GET /admin/users?page=1&limit=20', () => admin.listAdminUsers(), 'api.admin.fetchUsersError', page],
    [
      'POST /admin/users/u/two-factor/reset',
      () => admin.resetAdminUserTwoFactor('u'),
      'api.admin.resetTwoFactorError',
      { body: {}, ...nothing },
    ],
    [
      'GET /admin/organizations?page=1&limit=20&search=a',
      () => admin.listAdminOrganizations(1, 20, 'a'),
      'api.admin.fetchOrganizationsError',
      page,
    ],
    [
      'GET /admin/workspaces?page=1&limit=20&health=at_risk',
      () => admin.listAdminWorkspaces(1, 20, { health: 'at_risk', issue: '' }),
      'api.admin.fetchWorkspacesError',
      page,
    ],
    [
      'GET /admin/workspaces/w/ai-activity?kind=tool&days=30&page=1&limit=15&outcome=issues',
      () => admin.listAdminWorkspaceAiActivity('w', activity),
      'admin.aiActivity.loadError',
    ],
    [
      'POST /admin/support-access/workspaces/w',
      () => support.beginSupportAccess('w', 'They asked'),
      'api.admin.beginSupportAccessError',
      { body: { reason: 'They asked' } },
    ],
    [
      'POST /admin/support-access/end',
      support.endSupportAccess,
      'api.admin.endSupportAccessError',
      { body: {}, ...nothing },
    ],
    [
      'GET /admin/ai-models',
      () => admin.listAdminAiModels({ kind: 'all', status: 'all' }),
      'api.admin.fetchAiModelsError',
      {
        reply: {},
        gives: { models: [], counts: { total: 0, pending: 0, approved: 0, disabled: 0 }, lastDiscoveredAt: null },
      },
    ],
    [
      'PATCH /admin/ai-models/m',
      () => admin.updateAdminAiModel('m', { status: 'approved' }),
      'api.admin.updateAiModelError',
      { body: { status: 'approved' } },
    ],
  ])

  it('says in its own words why an account has to stay', async () => {
    // The status is an ordinary server failure, so only the code in the body can lead to the
    // special words.
    answer({ status: 500, body: { code: 'ACCOUNT_DATA_UNDER_LEGAL_HOLD' } })
    await expect(admin.deleteAdminUser('u')).rejects.toThrow(text('api.admin.deleteUserLegalHold'))
    // Markup in place of JSON holds no code to read, so the refusal has to end in the general
    // server message instead of breaking on the body.
    answer({ status: 502, body: '<html>' })
    await expect(admin.deleteAdminUser('u')).rejects.toThrow(text('api.error.serverError'))
  })
})

describe('Pell', () => {
  // Message keys: load for the reading call, save for the ones that change or test something.
  const [load, save] = ['api.admin.pellLoadError', 'api.admin.pellSaveError'] as const
  // Too small for what the create calls demand, hence the casts to never. The rows only prove that
  // the body is sent on unchanged.
  const change = { enabled: false }
  proveRoutes([
    ['PATCH /admin/pell/config', () => pell.updateAdminPellConfig(change), save, { body: change }],
    ['POST /admin/pell/config/test', pell.testAdminPellConfig, save, { body: {} }],
    ['POST /admin/pell/knowledge', () => pell.createAdminPellKnowledge(change as never), save, { body: change }],
    ['PATCH /admin/pell/knowledge/k', () => pell.updateAdminPellKnowledge('k', change), save, { body: change }],
    ['POST /admin/pell/actions', () => pell.createAdminPellAction(change as never), save, { body: change }],
    ['PATCH /admin/pell/actions/a', () => pell.updateAdminPellAction('a', change), save, { body: change }],
    ['GET /admin/pell/conversations?page=1&limit=30', () => pell.listAdminPellConversations(), load],
  ])
})

describe('a call that is cancelled', () => {
  fakeCloud()
  it('is never sent once its signal has ended', async () => {
    const filters = { kind: 'call', days: 7, page: 1, limit: 15, outcome: 'all' } as const
    // The signal has already ended when the call begins, so the outcome doesn't depend on timing.
    const asked = admin.listAdminWorkspaceAiActivity('w', filters, { signal: AbortSignal.abort() })
    await expect(asked).rejects.toMatchObject({ name: 'AbortError' })
    // The rejection alone would also fit a request that was sent and then dropped; the empty
    // record proves that none went out.
    expect(sent).toEqual([])
  })
})
