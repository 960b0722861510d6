/*
 * Checks what the calls for agents, tool access, local runners and missions send, and what they
 * make of the cloud's replies. A table of routes first pins down the method, path, error text and
 * body of single calls. The later groups queue replies with `answer` and look at the value or
 * error that comes out, so the calls in a test must run in the order of their replies.
 * `normalizeAgentTemplate` is also tried directly, since it works on a plain record without a
 * request.
 */
import { describe, expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import { normalizeAgentTemplate, listAgentTemplates } from './agent-templates.ts'
import * as agents from './agents.ts'
import * as runners from './local-runners.ts'
import * as missions from './missions.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'
import * as access from './tool-access.ts'

/**
 * The cast allows a policy with nothing but its mode. The same object stands in the calls and in
 * the expected bodies, so the rows prove that it is passed on unchanged.
 */
const policy = { mode: 'none' } as access.ToolAccessPolicy

describe('each call', () => {
  // A row holds the expected request, the call, the key of its error text and, where it matters, a
  // body or a reply. Some rows also fix defaults: history without paging asks for
  // `page=0&limit=20`, and completing a command without a result sends `{ result: {} }`. The
  // guidance row shows a clean-up: ' Go on ' is sent as 'Go on', and an empty `attachmentIds` is
  // left out.
  proveRoutes([
    [
      'POST {ws}/agents',
      () => agents.createAgent(...AT, { name: 'A' }),
      'api.agents.createError',
      { body: { name: 'A' } },
    ],
    [
      'PATCH {ws}/agents/a',
      () => agents.updateAgent(...AT, 'a', { rules: [] }),
      'api.agents.updateError',
      { body: { rules: [] } },
    ],
    [
      'GET {ws}/agents/a/history?page=0&limit=20',
      () => agents.listAgentHistory(...AT, 'a'),
      'api.agents.fetchHistoryFailed',
      { reply: { items: [] } },
    ],
    [
      'PUT {ws}/agents/a/memories',
      () => agents.upsertAgentMemory(...AT, 'a', { key: 'k' }),
      'api.agents.upsertMemoryFailed',
      { body: { key: 'k' } },
    ],
    [
      'GET {ws}/tool-access/catalog?agentId=a&provider=codex&machineId=m',
      () => access.getToolAccessCatalog(...AT, { agentId: 'a', provider: 'codex', machineId: 'm' }),
      'api.agents.fetchToolsError',
    ],
    [
      'POST {ws}/tool-access/profiles',
      () => access.createToolAccessProfile(...AT, { name: 'A', description: '', policy }),
      'api.agents.updateError',
      { body: { name: 'A', description: '', policy } },
    ],
    [
      'PATCH {ws}/tool-access/profiles/p',
      () => access.updateToolAccessProfile(...AT, 'p', { policy, expectedRevision: 2 }),
      'api.agents.updateError',
      { body: { policy, expectedRevision: 2 } },
    ],
    [
      'POST {ws}/tool-access/profiles/p/impact',
      () => access.getToolAccessProfileImpact(...AT, 'p', policy),
      'api.agents.fetchToolsError',
      { body: { policy } },
    ],
    [
      'POST {ws}/desktop/hosts/h/commands',
      () => runners.createDesktopHostCommand(...AT, 'h', { type: 't', payload: {} }),
      'api.agents.createDesktopCommandError',
      { body: { type: 't', payload: {} } },
    ],
    [
      'POST {ws}/desktop/local-runners/h/commands/c/complete',
      () => runners.completeDesktopCommand(...AT, 'h', 'c'),
      'api.agents.completeDesktopCommandError',
      { body: { result: {} } },
    ],
    [
      'POST {ws}/desktop/local-runners/h/commands/c/fail',
      () => runners.failDesktopCommand(...AT, 'h', 'c', 'no'),
      'api.agents.failDesktopCommandError',
      { body: { error: 'no' } },
    ],
    [
      'POST {ws}/agent-runtime/run',
      () => missions.launchAgentRun(...AT, { agentUserId: 'u', objective: 'o', maxSteps: 3 }),
      'api.agents.launchRunFailed',
      { body: { agentUserId: 'u', objective: 'o', maxSteps: 3 } },
    ],
    [
      'GET {ws}/agent-runtime/missions?agentUserId=u&activeOnly=true',
      () => missions.listAgentMissions(...AT, 'u', { activeOnly: true }),
      'api.agents.fetchMissionsError',
    ],
    [
      'POST {ws}/agent-runtime/missions/m/guidance',
      () => missions.sendMissionGuidance(...AT, 'm', { content: ' Go on ', attachmentIds: [] }),
      'api.agents.guidanceError',
      { body: { content: 'Go on' } },
    ],
    [
      'POST {ws}/agent-runtime/proposals/p/approve',
      () => missions.approveProposal(...AT, 'p'),
      'api.agents.approveProposalFailed',
      { reply: { success: true } },
    ],
  ])
})

describe('a decision on a proposal', () => {
  fakeCloud()
  it('fails when the cloud could not carry it out, and tells a missing right by its status', async () => {
    // The first two replies arrive with a good status and still mean failure, because `success` is
    // false. The third has no body to explain it, just the status.
    answer(
      { body: { success: false, error: 'AI_TEMPORARILY_UNAVAILABLE' } },
      { body: { success: false } },
      { status: 403 },
    )
    // The reply's own error wins where there is one. The second call gets none and falls back to
    // the translated text, and the third keeps 403 on the error so that a caller can tell a
    // missing right from a failed attempt.
    await expect(missions.approveProposal(...AT, 'p')).rejects.toThrow('AI_TEMPORARILY_UNAVAILABLE')
    await expect(missions.approveProposal(...AT, 'p')).rejects.toThrow(text('api.agents.approveProposalFailed'))
    await expect(missions.rejectProposal(...AT, 'p')).rejects.toMatchObject({ status: 403 })
  })
})

describe('an answer that comes when the work is done', () => {
  fakeCloud()
  it('may take longer than a minute', async () => {
    // The spy watches the limits that are asked for, so the test needn't wait for one to run out.
    const limits = vi.spyOn(AbortSignal, 'timeout')
    answer({ body: {} }, { body: { success: true } })
    await missions.launchAgentRun(...AT, { agentUserId: 'u', objective: 'o', maxSteps: 50 })
    await missions.approveProposal(...AT, 'p')
    // Both calls together may ask for exactly one limit, of 300,000 ms or five minutes. A
    // one-minute limit on either of them would add an entry and fail here.
    expect(limits.mock.calls).toEqual([[300_000]])
    // `AbortSignal.timeout` is global, so the spy has to come off before other tests use it.
    limits.mockRestore()
  })
  // A missing list reads as empty, and a step without a `toolResult` counts as not successful.
  // What the reply does say, such as the confidence, stays as it is.
  it('tells of a run also without some of its parts', async () => {
    answer({ body: { runId: 'r', plan: { steps: [{}] }, steps: [{ toolId: 't' }], review: { confidence: 'high' } } })
    expect(await missions.launchAgentRun(...AT, { agentUserId: 'u', objective: 'o', maxSteps: 3 })).toEqual({
      runId: 'r',
      plan: { steps: [{ toolsNeeded: [] }], readFirstTargets: [] },
      steps: [{ toolId: 't', toolResult: { success: false } }],
      review: { confidence: 'high', actionsPerformed: [], openQuestions: [] },
    })
  })
})

describe('the catalogue of templates', () => {
  fakeCloud()
  // `more` is spread last, so a test can add fields to a sound template or override its basic
  // ones.
  const entry = (id: string, more = {}) => ({ id, name: id, description: '', icon: 'bot', ...more })

  it('drops what is no template and puts its first five forward', async () => {
    // Places count in the raw reply: 'b' is dropped for lack of a name and the rest, but still
    // takes the second of the five places. So 'e' at index 4 is featured and 'f' at index 5 is
    // not. 'debug-bot' at index 6 is featured all the same, so place is not the sole ground.
    answer({ body: [entry('a'), { id: 'b' }, ...['c', 'd', 'e', 'f'].map((id) => entry(id)), entry('debug-bot')] })
    const templates = await listAgentTemplates(...AT)
    expect(templates.map(({ id, featured }) => [id, featured])).toEqual([
      ['a', true],
      ['c', true],
      ['d', true],
      ['e', true],
      ['f', false],
      ['debug-bot', true],
    ])
    // A reply that is no list gives an empty catalogue instead of an error.
    answer({ body: {} })
    expect(await listAgentTemplates(...AT)).toEqual([])
  })

  // The 7 is the template's place, beyond the first five, hence `featured: false`. Unknown words
  // fall back to a known value ('moon' becomes 'cloud'), 'yes' is not taken for true, and the
  // number among the skills is dropped. Plain `tools` become recommendations: `browser_navigate`
  // is allowed, while `create_card` has to ask.
  it('completes what a template leaves out or says wrongly', () => {
    expect(
      normalizeAgentTemplate(
        entry('qa-product', {
          category: 'design',
          autonomyMode: 'full',
          recommendedExecutionMode: 'moon',
          requiresLocalRepository: 'yes',
          skills: ['a', 1],
          tools: ['browser_navigate', 'create_card'],
        }),
        7,
      ),
    ).toMatchObject({
      category: 'build',
      featured: false,
      autonomyMode: 'supervised',
      recommendedExecutionMode: 'cloud',
      requiresLocalRepository: false,
      skills: ['a'],
      toolRecommendations: [
        { toolId: 'browser_navigate', decision: 'allow', required: true },
        { toolId: 'create_card', decision: 'ask', required: true },
      ],
    })
    // A denied tool is no recommendation and disappears. `required` becomes true when left out,
    // but an explicit false must survive.
    const toolRecommendations = [
      { toolId: 'a', decision: 'deny' },
      { toolId: 'b', decision: 'ask', required: false },
      { toolId: 'c', decision: 'allow' },
    ]
    expect(normalizeAgentTemplate(entry('x', { toolRecommendations }))?.toolRecommendations).toEqual([
      { toolId: 'b', decision: 'ask', required: false },
      { toolId: 'c', decision: 'allow', required: true },
    ])
  })
})
