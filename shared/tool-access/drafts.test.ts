/*
 * Checks how edits change a tool access policy, which runners refuse the result, and what counts
 * as a policy at all. The cases share one small catalog and one starting policy, so an edit that
 * altered `safe` in place would leak into later cases.
 */
import { expect, it } from 'vitest'
import {
  createToolListPolicy,
  decideTools,
  setToolAccessMode,
  togglePartialRunner,
  toggleTrustedUpdates,
} from './drafts.ts'
import { isToolAccessPolicy } from './parse.ts'
import { createSafeToolAccessPolicy, isPartialRunnerAccepted, isRunnerUpdateTrusted } from './policy.ts'
import { applySimpleAccessPreset } from './presets.ts'
import type { RunnerContext, ToolAccessPolicy, ToolCatalog, ToolCatalogTool } from './records.ts'
import { runnersThatRefuse } from './whole-surface.ts'

/**
 * The changes are spread last and shallowly: passing `availability` replaces all four flags.
 */
const tool = (id: string, changes: Partial<ToolCatalogTool> = {}): ToolCatalogTool => ({
  id,
  name: id,
  description: '',
  capabilityId: 'board',
  category: 'write',
  riskLevel: 'sensitive',
  accessLevel: 'act',
  fidelity: 'exact',
  securitySignature: `${id}@1`,
  supportsApprovalReplay: true,
  availability: { role: true, plugin: true, provider: true, machine: true },
  ...changes,
})
/**
 * Partial fidelity makes these five depend on whether the runner is accepted.
 */
const own = ['repo.read', 'repo.write', 'terminal.exec', 'web.fetch', 'web.search'].map((id) =>
  tool(id, { capabilityId: 'local.all', fidelity: 'partial', supportsApprovalReplay: false }),
)
/**
 * `move` is the one tool here with exact fidelity.
 */
const [move, gone] = [tool('move', { aliases: ['shift'] }), tool('gone', { fidelity: 'unsupported' })]
const catalog: ToolCatalog = {
  baselineRevision: 'r1',
  tools: [move, gone, ...own],
  capabilities: [],
  reviewRequired: [],
  approvalChannel: 'inbox',
  context: {},
}
const safe = createSafeToolAccessPolicy(catalog)
const codex: RunnerContext = {
  provider: 'codex',
  machineId: 'm',
  label: 'Laptop',
  fidelity: 'partial',
  fingerprint: 'f',
  trustSignature: 's',
  limitations: ['builtin_tools_not_fully_isolatable'],
}

it('a decision switches the policy on and off, and never reaches what a runner cannot be held to', () => {
  const isPartialAccepted = false
  const on = decideTools(safe, catalog.tools, 'allow', { isPartialAccepted })
  // Extra keys in `decisions` would pass `toMatchObject`, but arrays must match in full, so
  // `knownToolIds` is what shows that the other six tools were left alone.
  expect(on).toMatchObject({ mode: 'custom', decisions: { move: 'allow' }, knownToolIds: ['move'] })
  expect(decideTools(on, [move], 'deny', { isPartialAccepted }).mode).toBe('none')
  // In an exception the profile's own mode comes back: that is what the agent would get.
  expect(decideTools(safe, [move], 'ask', { isPartialAccepted, profileMode: 'all' }).mode).toBe('all')
  // The same object comes back when no tool can be reached.
  expect(decideTools(safe, [gone], 'deny', { isPartialAccepted })).toBe(safe)
  // A denial is recorded even for an unaccepted runner; allowing the same five takes the
  // acceptance on the next line.
  expect(Object.keys(decideTools(safe, own, 'deny', { isPartialAccepted }).decisions)).toHaveLength(5)
  expect(Object.keys(decideTools(safe, own, 'allow', { isPartialAccepted: true }).decisions)).toHaveLength(5)
})

it('an agent with a plain list of tools keeps exactly these', () => {
  // `shift` is a former id of `move`, and the decision lands under the current one.
  expect(createToolListPolicy(catalog, ['shift', 'unknown'])).toMatchObject({
    mode: 'custom',
    decisions: { move: 'allow' },
  })
  expect(createToolListPolicy(catalog, []).mode).toBe('none')
})

it('trust in updates accepts the runner, and goes with the acceptance', () => {
  const trusting = toggleTrustedUpdates(safe, codex)
  // Reads as a pair: accepted at this fingerprint, then trusted for updates.
  const says = (policy: ToolAccessPolicy) => [
    isPartialRunnerAccepted(policy, 'codex', 'f'),
    isRunnerUpdateTrusted(policy, codex),
  ]
  expect(says(trusting)).toEqual([true, true])
  // Withdrawing trust leaves the acceptance, while withdrawing the acceptance ends both.
  expect(says(toggleTrustedUpdates(trusting, codex))).toEqual([true, false])
  expect(says(togglePartialRunner(trusting, codex))).toEqual([false, false])
  // An unverified fingerprint cannot be accepted, so nothing changes.
  expect(togglePartialRunner(safe, { ...codex, fingerprint: 'unverified' })).toBe(safe)
})

it('knows beforehand which runners refuse to start with only some of their own tools', () => {
  const refuse = (policy: ToolAccessPolicy) => runnersThatRefuse(policy, catalog, [codex])
  expect(refuse(applySimpleAccessPreset(safe, catalog, 'supervised'))).toEqual([codex])
  expect(refuse(setToolAccessMode(safe, catalog, 'all'))).toEqual([])
  // Without a listed limitation the runner is not reported.
  expect(runnersThatRefuse(safe, catalog, [{ ...codex, limitations: [] }])).toEqual([])
})

it.each([
  ['no policy', null],
  ['a word that nobody knows', { ...safe, decisions: { move: 'sure' } }],
  ['a missing part', { ...safe, inheritance: undefined }],
  ['a list where names belong', { ...safe, capabilityLevels: ['act'] }],
])('refuses %s', (_what, policy) => {
  // The valid policy is checked alongside, so a check that refused everything would fail too.
  expect([isToolAccessPolicy(safe), isToolAccessPolicy(policy)]).toEqual([true, false])
})
