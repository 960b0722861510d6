import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import { normalizeAgentTemplate, listAgentTemplates } from './agent-templates.ts'
import * as agents from './agents.ts'
import * as runners from './local-runners.ts'
import * as missions from './missions.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'
import * as access from './tool-access.ts'

const nothing = { gives: undefined }
const policy = { mode: 'none' } as access.ToolAccessPolicy

describe('each call', () => {
  proveRoutes([
    ['GET {ws}/agents', () => agents.listAgents(...AT), 'api.agents.fetchError'],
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
    ['GET {ws}/agents/archived', () => agents.listArchivedAgents(...AT), 'api.agents.fetchArchivedError'],
    ['DELETE {ws}/agents/a', () => agents.archiveAgent(...AT, 'a'), 'api.agents.archiveError', nothing],
    [
      'POST {ws}/agents/a/regenerate-token',
      () => agents.regenerateAgentToken(...AT, 'a'),
      'api.agents.regenerateTokenError',
    ],
    ['GET {ws}/agents/available-tools', () => agents.listAvailableAgentTools(...AT), 'api.agents.fetchToolsError'],
    ['GET {ws}/agents/stats/summary', () => agents.getAgentStatsSummary(...AT), 'api.agents.fetchStatsFailed'],
    ['GET {ws}/agents/a/stats', () => agents.getAgentStats(...AT, 'a'), 'api.agents.fetchStatsFailed'],
    [
      'GET {ws}/agents/a/history?page=0&limit=20',
      () => agents.listAgentHistory(...AT, 'a'),
      'api.agents.fetchHistoryFailed',
    ],
    ['GET {ws}/agents/a/memories', () => agents.listAgentMemories(...AT, 'a'), 'api.agents.fetchMemoriesFailed'],
    [
      'PUT {ws}/agents/a/memories',
      () => agents.upsertAgentMemory(...AT, 'a', { key: 'k' }),
      'api.agents.upsertMemoryFailed',
      { body: { key: 'k' } },
    ],

    ['GET {ws}/tool-access/catalog', () => access.getToolAccessCatalog(...AT), 'api.agents.fetchToolsError'],
    [
      'GET {ws}/tool-access/catalog?agentId=a&provider=codex&machineId=m',
      () => access.getToolAccessCatalog(...AT, { agentId: 'a', provider: 'codex', machineId: 'm' }),
      'api.agents.fetchToolsError',
    ],
    ['GET {ws}/tool-access/profiles', () => access.listToolAccessProfiles(...AT), 'api.agents.fetchToolsError'],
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
    ['DELETE {ws}/tool-access/profiles/p', () => access.deleteToolAccessProfile(...AT, 'p'), 'api.agents.updateError'],
    [
      'GET {ws}/tool-access/profiles/p/impact',
      () => access.getToolAccessProfileImpact(...AT, 'p'),
      'api.agents.fetchToolsError',
    ],
    [
      'POST {ws}/tool-access/profiles/p/impact',
      () => access.getToolAccessProfileImpact(...AT, 'p', policy),
      'api.agents.fetchToolsError',
      { body: { policy } },
    ],

    ['GET {ws}/local-runners/catalog', () => runners.getLocalRunnerCatalog(...AT), 'api.agents.fetchLocalModelsError'],
    [
      'POST {ws}/desktop/hosts/h/commands',
      () => runners.createDesktopHostCommand(...AT, 'h', { type: 't', payload: {} }),
      'api.agents.createDesktopCommandError',
      { body: { type: 't', payload: {} } },
    ],
    [
      'GET {ws}/desktop/local-runners/h/commands',
      () => runners.listDesktopCommands(...AT, 'h'),
      'api.agents.fetchDesktopCommandsError',
    ],
    [
      'POST {ws}/desktop/local-runners/h/commands/c/claim',
      () => runners.claimDesktopCommand(...AT, 'h', 'c'),
      'api.agents.claimDesktopCommandError',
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
      'GET {ws}/agent-runtime/missions',
      () => missions.listAgentMissions(...AT, undefined, { activeOnly: false }),
      'api.agents.fetchMissionsError',
    ],
    [
      'GET {ws}/agent-runtime/missions?agentUserId=u&activeOnly=true',
      () => missions.listAgentMissions(...AT, 'u', { activeOnly: true }),
      'api.agents.fetchMissionsError',
    ],
    [
      'GET {ws}/agent-runtime/missions/m/detail',
      () => missions.getAgentMissionDetail(...AT, 'm'),
      'api.agents.fetchMissionDetailError',
    ],
    [
      'POST {ws}/agent-runtime/missions/m/cancel',
      () => missions.cancelAgentMission(...AT, 'm'),
      'api.agents.cancelMissionError',
      nothing,
    ],
    [
      'POST {ws}/agent-runtime/missions/m/guidance',
      () => missions.sendMissionGuidance(...AT, 'm', { content: ' Go on ', attachmentIds: [] }),
      'api.agents.guidanceError',
      { body: { content: 'Go on' } },
    ],
    ['GET {ws}/agent-runtime/proposals', () => missions.listProposals(...AT), 'api.agents.loadProposalsFailed'],
    [
      'POST {ws}/agent-runtime/proposals/p/approve',
      () => missions.approveProposal(...AT, 'p'),
      'api.agents.approveProposalFailed',
      { reply: { success: true } },
    ],
    [
      'POST {ws}/agent-runtime/proposals/p/reject',
      () => missions.rejectProposal(...AT, 'p'),
      'api.agents.rejectProposalFailed',
      nothing,
    ],
  ])
})

describe('a decision on a proposal', () => {
  fakeCloud()
  it('fails when the cloud could not carry it out, and tells a missing right by its status', async () => {
    answer(
      { body: { success: false, error: 'AI_TEMPORARILY_UNAVAILABLE' } },
      { body: { success: false } },
      { status: 403 },
    )
    await expect(missions.approveProposal(...AT, 'p')).rejects.toThrow('AI_TEMPORARILY_UNAVAILABLE')
    await expect(missions.approveProposal(...AT, 'p')).rejects.toThrow(text('api.agents.approveProposalFailed'))
    await expect(missions.rejectProposal(...AT, 'p')).rejects.toMatchObject({ status: 403 })
  })
})

describe('the catalogue of templates', () => {
  fakeCloud()
  const entry = (id: string, more = {}) => ({ id, name: id, description: '', icon: 'bot', ...more })

  it('drops what is no template and puts its first five forward', async () => {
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
    answer({ body: {} })
    expect(await listAgentTemplates(...AT)).toEqual([])
  })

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
