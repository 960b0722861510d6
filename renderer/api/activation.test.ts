/*
 * Checks the addresses, bodies and fallback texts of the activation, AI text and progress stream
 * calls against a table of routes. A row names the route, makes the call and gives the text key
 * for a failure, then what is sent or answered. Suggestions have a test of their own, because
 * there a refusal is not an error.
 */
import { describe, expect, it } from 'vitest'
import * as activation from './activation.ts'
import * as ai from './ai-text.ts'
import * as streams from './progress-streams.ts'
import { answer, AT, jsonOf, proveRoutes, sent } from '../../tests/support/api-calls.ts'

const agent = { hostId: 'h', provider: 'codex', model: 'm', projectId: 'p', name: 'Ada' } as const
/**
 * The caller passes only the two ids; the tools and the repository flag are added by
 * checkMissionPrerequisites and must match its list in the same order.
 */
const checked = {
  agentId: 'a',
  projectId: 'p',
  requiredToolIds: ['repo.read', 'repo.write', 'terminal.exec'],
  requiresRepository: true,
}
/**
 * One event as it travels, closed by a blank line, beside the parsed form a reader should get.
 */
const stream = { reply: 'event: complete\ndata: {}\n', gives: [{ event: 'complete', data: {} }] }

describe('each call', () => {
  proveRoutes([
    [
      'POST {ws}/activation/local-app/connection',
      () => activation.connectLocalApp(...AT, 'h', 'codex'),
      'activation.errors.request',
      { body: { hostId: 'h', provider: 'codex' } },
    ],
    [
      'POST {ws}/activation/local-agent',
      () => activation.createLocalAgent(...AT, agent),
      'activation.errors.request',
      { body: agent },
    ],
    [
      'POST {ws}/activation/mission-prerequisites',
      () => activation.checkMissionPrerequisites(...AT, 'a', 'p'),
      'activation.errors.request',
      { body: checked, reply: { ready: true, blockers: [] } },
    ],
    [
      'POST {ws}/ai/transcriptions',
      () => ai.transcribeAudio(...AT, new File(['a'], 'a.webm')),
      'api.ai.transcribeAudioError',
      { body: [['file', 'a.webm']] },
    ],
    [
      'GET {ws}/project-drafts/d/execute/progress?lastIndex=5',
      () => streams.reconnectDraftProgress(...AT, 'd', 5),
      'api.sseReconnectError',
      stream,
    ],
    [
      'GET {ws}/projects/p/unlock-next-phase/progress?lastIndex=0',
      () => streams.reconnectUnlockProgress(...AT, 'p'),
      'api.sseReconnectError',
      stream,
    ],
    [
      'GET /pipeline-runs/r/test-events?lastIndex=0',
      () => streams.streamPipelineTestEvents('r'),
      'api.sseReconnectError',
      stream,
    ],
  ])

  it('for a suggestion gives nothing when there is none', async () => {
    const request = { projectId: 'p', fieldName: 'title', currentValue: 'A' }
    // Three answers for three asks, in order: a suggestion, a body without one, and a refusal. The
    // last two both give an empty text, so the field being typed in shows no error.
    answer({ body: { suggestion: 'And' } }, { body: {} }, { status: 403 })
    const ask = () => ai.fetchAutocompleteSuggestion({ ...request, siblingFields: { status: 'open' } })
    expect([await ask(), await ask(), await ask()]).toEqual(['And', '', ''])
    // The sibling fields leave as a JSON text inside the JSON body, not as a nested object.
    expect(jsonOf(sent[0]!)).toEqual({ ...request, siblingFields: '{"status":"open"}' })
  })
})
