/*
 * Tests how tools are decided about, how policies are completed, merged, compared and sent, and
 * how presets are applied and recognised. The tests share one small catalog and one policy that
 * denies everything, and each states only where it differs from them. The large table runs three
 * decision functions on the same policy and tool, so a row shows at which stage the answer
 * changes. The later groups call the policy and preset functions directly.
 */
import { describe, expect, it } from 'vitest'
import { getConfiguredToolDecision, getEffectiveToolDecision, getToolDecision, toolNeedsReview } from './decisions.ts'
import {
  canonicalPolicyJson,
  createSafeToolAccessPolicy,
  filterCatalogForContext,
  isPartialRunnerAccepted,
  materializeToolAccessPolicy,
  mergeProfileAndAgentOverride,
  normalizeToolAccessPolicy,
  policyHasNoTools,
} from './policy.ts'
import {
  applyCapabilityAccessLevel,
  applySimpleAccessPreset,
  capabilityGroupLevel,
  createRecommendedToolAccessPolicy,
  getSimpleAccessPreset,
} from './presets.ts'
import type { ToolAccessPolicy, ToolCatalog, ToolCatalogTool } from './records.ts'

/**
 * By default a sensitive tool that acts, available everywhere and enforced exactly. Its signature
 * "new" is what the policies below either have on record or don't.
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
  availability: { role: true, plugin: true, provider: true, machine: true },
  securitySignature: 'new',
  supportsApprovalReplay: true,
  ...changes,
})
const read = { category: 'read', riskLevel: 'safe', accessLevel: 'read' } as const
/**
 * Tests below pick tools by position: 0 and 1 are list and move, 2 is run_command, 3 is repo.read.
 * Adding a tool anywhere but at the end shifts them, and any addition can change the counts in the
 * last test.
 */
const catalog: ToolCatalog = {
  baselineRevision: 'r2',
  tools: [
    tool('list', { ...read, aliases: ['old_list'] }),
    tool('move'),
    tool('run_command', { capabilityId: 'local.terminal' }),
    tool('repo.read', { ...read, capabilityId: 'local.files' }),
  ],
  capabilities: ['board', 'local.terminal', 'local.files'].map((id) => ({
    id,
    group: id.startsWith('local') ? 'local' : 'workspace',
    name: id,
    readCount: 1,
    actionCount: 1,
  })),
  runnerContexts: [],
  reviewRequired: [{ toolId: 'run_command' }, { toolId: 'move' }],
  approvalChannel: 'inbox',
  context: {},
}
const safe = createSafeToolAccessPolicy(catalog)
/**
 * Inheritance has its own parameter because the last line replaces whatever changes holds under
 * that key.
 */
const policy = (changes: Partial<ToolAccessPolicy>, inheritance: Partial<ToolAccessPolicy['inheritance']> = {}) => ({
  ...safe,
  ...changes,
  inheritance: { ...safe.inheritance, ...inheritance },
})
const ask = { sensitiveNewTools: 'ask' } as const
/**
 * The tool x was reviewed with the signature it still has.
 */
const known = { knownToolIds: ['x'], reviewedToolSignatures: { x: 'new' } }
/**
 * The tool x was reviewed with "old", but the catalog now says "new", so it counts as changed.
 */
const resigned = { knownToolIds: ['x'], reviewedToolSignatures: { x: 'old' } }
const terminal = { capabilityId: 'local.terminal' }

// Each row holds a title, the policy, the tool, the three expected decisions and whether the tool
// needs review, where leaving it out means no. The words follow the order configured, current,
// effective. For a changed tool "allow ask ask" means that the stored policy allows it, but the
// new signature lowers that to asking. "allow allow deny" for a partly enforced runner shows that
// only the last stage takes the runner into account.
it.each<[string, ToolAccessPolicy, ToolCatalogTool, string, boolean?]>([
  ['nothing without a mode', policy({ mode: 'none', decisions: { x: 'allow' } }), tool('x'), 'deny deny deny'],
  ['what every agent needs', policy({ mode: 'custom' }), tool('describe_tools'), 'allow allow allow'],
  [
    'unless it is denied',
    policy({ decisions: { describe_tools: 'deny' }, mode: 'all' }),
    tool('describe_tools'),
    'deny deny deny',
  ],
  ['a new safe tool', policy({ mode: 'all' }, { safeNewTools: 'allow' }), tool('x', read), 'allow allow allow'],
  [
    'a new tool to review',
    policy({ mode: 'all' }, { safeNewTools: 'review' }),
    tool('x', read),
    'deny deny deny',
    true,
  ],
  ['a new sensitive tool', policy({ mode: 'all' }, ask), tool('x'), 'ask ask ask'],
  [
    'which nobody can be asked for',
    policy({ mode: 'all' }, ask),
    tool('x', { supportsApprovalReplay: false }),
    'ask ask deny',
  ],
  ['a new tool of the mail', policy({ mode: 'all' }, ask), tool('email_send'), 'deny deny deny'],
  [
    'a decision about an unknown tool',
    policy({ mode: 'all', decisions: { x: 'allow' } }),
    tool('x', read),
    'deny deny deny',
  ],
  ['a known tool without a level', policy({ mode: 'managed', ...known }), tool('x'), 'deny deny deny'],
  [
    'writing at level read',
    policy({ mode: 'managed', capabilityLevels: { board: 'read' }, ...known }),
    tool('x'),
    'deny deny deny',
  ],
  [
    'writing at level act',
    policy({ mode: 'managed', capabilityLevels: { board: 'act' }, ...known }),
    tool('x'),
    'ask ask ask',
  ],
  ['a changed tool', policy({ mode: 'all', ...resigned }, ask), tool('x'), 'allow ask ask', true],
  ['a changed tool, with nothing to ask', policy({ mode: 'all', ...resigned }), tool('x'), 'allow deny deny', true],
  [
    'a changed tool of the computer',
    policy({ mode: 'all', ...resigned }, ask),
    tool('x', terminal),
    'allow deny deny',
    true,
  ],
  [
    'which was decided about',
    policy({ mode: 'all', decisions: { x: 'allow' }, ...resigned }, ask),
    tool('x', terminal),
    'allow ask ask',
    true,
  ],
  [
    'a policy never looked at since',
    policy({ mode: 'all', knownToolIds: ['x'], catalogRevision: 'legacy:1' }),
    tool('x'),
    'allow allow allow',
  ],
  [
    'a missing plugin',
    policy({ mode: 'all', ...known }),
    tool('x', { availability: { role: true, plugin: false, provider: true, machine: true } }),
    'allow deny deny',
  ],
  [
    'a runner that enforces in part',
    policy({ mode: 'all', ...known }),
    tool('x', { fidelity: 'partial' }),
    'allow allow deny',
  ],
  [
    'a former name',
    policy({ mode: 'custom', decisions: { x: 'ask' }, ...known }),
    tool('y', { aliases: ['x'] }),
    'ask ask ask',
  ],
  [
    'a name that every object has',
    policy({ mode: 'custom', knownToolIds: ['toString'] }),
    tool('toString'),
    'deny deny deny',
  ],
])('decides about %s', (_, given, about, expected, needsReview = false) => {
  // The order here must match the order of the words in the table.
  const decisions = [
    getConfiguredToolDecision(given, about),
    getToolDecision(given, about),
    getEffectiveToolDecision(given, about, catalog, false),
  ]
  expect(decisions.join(' ')).toBe(expected)
  expect(toolNeedsReview(given, about)).toBe(needsReview)
})

describe('a policy', () => {
  it('becomes complete when it is read, and clean when it is sent', () => {
    // With nothing stored, the safe policy takes over the fallback mode, here "all".
    expect(normalizeToolAccessPolicy(null, catalog, 'all')).toEqual({ ...safe, mode: 'all' })
    // The stored policy has one inheritance field and no mode. The missing fields come from the
    // safe policy, so the other two become "deny".
    const read = normalizeToolAccessPolicy(
      { inheritance: { safeNewTools: 'allow' }, catalogRevision: 'legacy:1' },
      catalog,
    )
    expect(read.inheritance).toEqual({ safeNewTools: 'allow', sensitiveNewTools: 'deny', degradedTools: 'deny' })
    // The input is untidy on purpose: a repeated fingerprint, a blank machine name and blank
    // signatures.
    const sent = materializeToolAccessPolicy(
      {
        ...read,
        acceptedPartialFingerprints: { codex: ['b', 'a', 'b'], claude: [] },
        trustedPartialRunnerUpdates: { codex: { ' ': 's', m2: 's', m1: ' ' }, claude: { m: '' } },
      },
      catalog,
    )
    // The revision "legacy:1" survived reading, but sending replaces it with that of the catalog.
    // Fingerprints are sorted without repeats, and the empty list of claude stays.
    expect(sent).toMatchObject({
      catalogRevision: 'r2',
      acceptedPartialFingerprints: { codex: ['a', 'b'], claude: [] },
    })
    // Of the codex machines only m2 has both a name and a signature. Nothing remains for claude,
    // so the provider goes too. The comparison is exact, because a partial match would let
    // leftover entries pass.
    expect(sent.trustedPartialRunnerUpdates).toEqual({ codex: { m2: 's' } })
  })

  it('of an agent lies over its profile: it decides about tools, and never widens levels', () => {
    const profile = policy({ mode: 'managed', acceptedPartialFingerprints: { codex: ['a'], claude: ['c'] } })
    const exception = policy({
      mode: 'custom',
      capabilityLevels: { board: 'act' },
      acceptedPartialFingerprints: { codex: ['b'] },
    })
    // Fingerprints are merged by provider, not joined: the list of the exception replaces ["a"]
    // for codex, while claude keeps that of the profile. The mode "custom" has no effect here.
    const merged = mergeProfileAndAgentOverride(profile, exception)
    expect(merged).toMatchObject({ mode: 'managed', acceptedPartialFingerprints: { codex: ['b'], claude: ['c'] } })
    // The exception's level "act" for the board is not taken over.
    expect(merged.capabilityLevels).toEqual({})
    // "none" is the one mode of an exception that counts, so it can switch the agent off.
    expect(mergeProfileAndAgentOverride(profile, { mode: 'none' }).mode).toBe('none')
  })

  it('is the same whatever the order of its keys', () => {
    // Both say the same with keys and ids in a different order. JSON.stringify keeps the order of
    // insertion, so the texts match only because the function sorts first.
    const [one, other] = [
      policy({ decisions: { a: 'allow', b: 'ask' }, knownToolIds: ['b', 'a'] }),
      policy({ decisions: { b: 'ask', a: 'allow' }, knownToolIds: ['a', 'b'] }),
    ]
    expect(canonicalPolicyJson(one)).toBe(canonicalPolicyJson(other))
    expect(policyHasNoTools(policy({ mode: 'custom', decisions: { a: 'deny' } }))).toBe(true)
    // The mode is "none", so the decisions that allow or ask don't matter. With "custom" in the
    // next check they do, and the answer turns around.
    expect(policyHasNoTools(one)).toBe(true)
    expect(policyHasNoTools({ ...one, mode: 'custom' })).toBe(false)
    // Even when it is listed as accepted, "unverified" is refused, because it stands for no
    // particular fingerprint.
    const accepted = { acceptedPartialFingerprints: { codex: ['unverified'] } }
    expect(isPartialRunnerAccepted(accepted, 'codex', 'unverified')).toBe(false)
  })
})

describe('a preset', () => {
  it.each(['none', 'read', 'supervised', 'all'] as const)('%s is known again', (preset) => {
    const applied = applySimpleAccessPreset(safe, catalog, preset)
    expect(getSimpleAccessPreset(applied, catalog)).toBe(preset)
    // One decision is enough for "custom", whichever preset was applied, since decisions are
    // looked at before the mode.
    expect(getSimpleAccessPreset({ ...applied, decisions: { list: 'ask' } }, catalog)).toBe('custom')
  })

  it('gives way to the levels of single capabilities', () => {
    // The decision is stored under old_list, a former name of list, which belongs to the board.
    // Setting a level for the board must find it through the alias and remove it.
    const decided = { ...applySimpleAccessPreset(safe, catalog, 'all'), decisions: { old_list: 'deny' as const } }
    const changed = applyCapabilityAccessLevel(decided, catalog, 'board', 'act')
    expect(changed).toMatchObject({ mode: 'managed', decisions: {}, capabilityLevels: { board: 'act' } })
    // The fourth tool belongs to local.files. The mode is now "managed" and only the board was
    // given a level, so this tool falls back to "deny", although "all" had opened it before.
    expect(getToolDecision(changed, catalog.tools[3]!)).toBe('deny')
  })

  it('supervised, with the tools that an agent needs, is where a template begins', () => {
    // The three cases are a former name, a current name and a tool that the catalog doesn't have.
    // The first is stored under its current id, list, and the last is left out.
    const made = createRecommendedToolAccessPolicy(catalog, [
      { toolId: 'old_list', decision: 'ask' },
      { toolId: 'run_command', decision: 'allow' },
      { toolId: 'gone', decision: 'allow' },
    ])
    expect(made.decisions).toEqual({ list: 'ask', run_command: 'allow' })
    expect(getToolDecision(made, catalog.tools[2]!)).toBe('allow')
  })

  it('shows a group at one level, or as mixed', () => {
    const [list, move] = catalog.tools as [ToolCatalogTool, ToolCatalogTool]
    // The first decision is for list, which reads, and the second for move, which acts.
    const level = (...decisions: ('allow' | 'ask' | 'deny')[]) =>
      capabilityGroupLevel([list, move], new Map([list, move].map(({ id }, at) => [id, decisions[at]!])))
    // With only list open the group is at "read". Asking counts as open, so "allow" and "ask"
    // together make "act". With only move open no level fits, and the result is null.
    expect([level('deny', 'deny'), level('allow', 'deny'), level('allow', 'ask'), level('deny', 'ask')]).toEqual([
      'none',
      'read',
      'act',
      null,
    ])
  })
})

it('leaves out what only a computer offers, for an agent that runs on none', () => {
  // Leaving out the flag is not the same as false: the very same catalog comes back, not a copy.
  expect(filterCatalogForContext(catalog)).toBe(catalog)
  const trimmed = filterCatalogForContext(catalog, false)
  // Both local capabilities go, and run_command and repo.read with them. That leaves list and move
  // on the board, and the review entry for run_command disappears along with its tool.
  expect([trimmed.tools.length, trimmed.capabilities.length, trimmed.reviewRequired]).toEqual([
    2,
    1,
    [{ toolId: 'move' }],
  ])
})
