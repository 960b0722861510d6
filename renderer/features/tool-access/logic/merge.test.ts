/*
 * Runs `mergeTools` against a catalog of two tools, each alone in its capability, with policies
 * built by the shared presets. A case opens a work on the agent as it was, alters its draft or
 * what was sent, and hands over a newer agent that stands for what is saved by now. What comes
 * back is one draft that holds both sides, or an error.
 */
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import type { ToolAccessPolicy, ToolAccessProfile, ToolCatalog, ToolCatalogTool } from '../../../api/tool-access.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import { createSafeToolAccessPolicy } from '../../../../shared/tool-access/policy.ts'
import { applyCapabilityAccessLevel, applySimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import { mergeTools } from './merge.ts'
import { makeException, openWork } from './work.ts'

// The refusal is matched by its text below, so the texts are loaded before a case runs.
await loadTexts('tool-access')

const tool = (id: string, capabilityId: string) =>
  ({
    id,
    capabilityId,
    category: 'read',
    riskLevel: 'safe',
    accessLevel: 'read',
    fidelity: 'exact',
    securitySignature: id,
    availability: { role: true, plugin: true, provider: true, machine: true },
  }) as ToolCatalogTool
const catalog = {
  baselineRevision: 'r1',
  tools: [tool('list_cards', 'board'), tool('read_document', 'documents')],
  capabilities: [{ id: 'board' }, { id: 'documents' }],
} as ToolCatalog
const reads = applySimpleAccessPreset(createSafeToolAccessPolicy(catalog), catalog, 'read')
const all = applySimpleAccessPreset(reads, catalog, 'all')
const off = (policy: ToolAccessPolicy, id: string) => applyCapabilityAccessLevel(policy, catalog, id, 'none')
/**
 * Replaces the whole record of decisions, so the result denies exactly this one tool by name.
 */
const denied = (policy: ToolAccessPolicy, id: string): ToolAccessPolicy => ({ ...policy, decisions: { [id]: 'deny' } })

const begin = (agent: Partial<Agent>, profiles: ToolAccessProfile[] = []) =>
  openWork(catalog, profiles, { agent: agent as Agent, isManager: false }, undefined)

it('keeps what others have changed of an agent’s tools, and never allows again what they forbid', () => {
  const work = begin({ toolAccessPolicy: reads })
  // Only the draft is swapped: the work's agent still has `reads`, from which both sides are
  // measured.
  const save = (draft: ToolAccessPolicy, newest: ToolAccessPolicy) =>
    mergeTools({ ...work, draft }, { toolAccessPolicy: newest } as Agent).draft
  expect(save(off(reads, 'documents'), off(reads, 'board'))).toEqual(off(off(reads, 'documents'), 'board'))
  // Saved without a change.
  expect(save(reads, off(reads, 'board'))).toEqual(off(reads, 'board'))
  // Here both sides change the board, one to more and one to none, so no draft can hold both.
  const acts = applyCapabilityAccessLevel(reads, catalog, 'board', 'act')
  // All tools would be more than what is left without the board.
  for (const draft of [acts, all])
    expect(() => save(draft, off(reads, 'board'))).toThrow(text('agent.toolAccess.errorOvertaken'))
})

it('takes what was sent without an answer for nobody else’s', () => {
  const sent = off(reads, 'board')
  // The newest tools equal the sent ones, so the draft wins as it stands: the board comes back.
  const work = {
    ...begin({ toolAccessPolicy: reads }),
    sent: [{ profileId: null, intent: 'custom' as const, draft: sent }],
  }
  expect(mergeTools(work, { toolAccessPolicy: sent } as Agent).draft).toEqual(reads)
})

it('lays two exceptions over a profile together, but none over another profile', () => {
  const profile = { id: 'p', policy: all } as ToolAccessProfile
  // A mere link would be refused once the agent's tools differ, so the work becomes an exception
  // first.
  const work = makeException(begin({ toolAccessProfileId: 'p' }, [profile]), null)
  const mine = { ...work, draft: denied(work.draft, 'list_cards') }
  const theirs = { toolAccessProfileId: 'p', toolAccessPolicy: denied(all, 'read_document') } as Agent
  expect(mergeTools(mine, theirs).draft.decisions).toEqual({ list_cards: 'deny', read_document: 'deny' })
  // Now the profile itself has become stricter: the third argument brings it as it is, while the
  // work keeps the old one to compare with.
  const stricter = [{ ...profile, policy: denied(all, 'read_document') }]
  expect(mergeTools(mine, { toolAccessProfileId: 'p' } as Agent, stricter).draft.decisions).toEqual({
    list_cards: 'deny',
    read_document: 'deny',
  })
  expect(() => mergeTools(mine, { toolAccessProfileId: 'other' } as Agent)).toThrow()
})
