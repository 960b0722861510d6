import type { Agent } from '../../../api/agents.ts'
import type { ToolAccessPolicy, ToolAccessProfile } from '../../../api/tool-access.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { getConfiguredToolDecision } from '../../../../shared/tool-access/decisions.ts'
import { canonicalPolicyJson } from '../../../../shared/tool-access/policy.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import type { AgentTools, Work } from './types.ts'
import { openWork } from './work.ts'

/** Whichever list of tools was there when they were saved. */
const keyOf = ({ profileId, draft }: AgentTools) =>
  `${profileId} ${canonicalPolicyJson({ ...draft, catalogRevision: '' })}`
const isSameTools = (one: AgentTools, other: AgentTools) => keyOf(one) === keyOf(other)

/** Entry by entry: each capability, tool and runner stands for itself. */
function mergePolicies(mine: ToolAccessPolicy, own: readonly ToolAccessPolicy[], newest: ToolAccessPolicy) {
  const merge = <Part extends object>(partOf: (policy: ToolAccessPolicy) => Part): Part => {
    const known = own.map(partOf)
    // An entry that was taken out has changed, too.
    const names = known.flatMap((part) => Object.keys(part))
    const all = { ...Object.fromEntries(names.map((name) => [name, undefined])), ...partOf(mine) }
    const merged = Object.entries(mergeRecord(all, known, partOf(newest)))
    return Object.fromEntries(merged.filter(([, value]) => value !== undefined)) as Part
  }
  return {
    ...mine,
    ...merge(({ mode, knownToolIds }) => ({ mode, knownToolIds })),
    capabilityLevels: merge((policy) => policy.capabilityLevels),
    decisions: merge((policy) => policy.decisions),
    inheritance: merge((policy) => policy.inheritance),
    acceptedPartialFingerprints: merge((policy) => policy.acceptedPartialFingerprints),
    trustedPartialRunnerUpdates: merge((policy) => policy.trustedPartialRunnerUpdates),
    reviewedToolSignatures: merge((policy) => policy.reviewedToolSignatures),
  }
}

/** Both have what they changed, for every tool: a level or a mode of the one may say something of the other's tools. */
function holdsBoth(work: Work, policies: readonly ToolAccessPolicy[]) {
  return work.catalog.tools.every((tool) => {
    const [before, mine, theirs, merged] = policies.map((policy) => getConfiguredToolDecision(policy, tool))
    if (mine === before) return merged === theirs
    return merged === mine && (theirs === before || theirs === mine)
  })
}

function merge(mine: Work, own: readonly [AgentTools, ...AgentTools[]], newest: AgentTools): AgentTools | undefined {
  if ([...own, mine].some((one) => isSameTools(one, newest))) return mine
  const [first] = own
  if (own.length === 1 && isSameTools(first, mine)) return newest
  const isApart = mine.profileId !== null && mine.profileId !== newest.profileId
  if (mine.intent === 'link' || isApart || first.profileId !== newest.profileId) return undefined
  try {
    const known = own.map(({ draft }) => draft)
    const draft = mergePolicies(mine.draft, known, newest.draft)
    return holdsBoth(mine, [first.draft, mine.draft, newest.draft, draft]) ? { ...mine, draft } : undefined
  } catch (error) {
    if (error instanceof OvertakenError) return undefined
    throw error
  }
}

/**
 * What somebody has changed of an agent's tools, laid over what the agent has by now. What others have changed since the
 * editor opened stays, above all what they forbid; where both can't hold, nothing is saved.
 */
export function mergeTools(work: Work, newest: Agent, profiles = work.profiles) {
  const read = (agent: Agent, known: ToolAccessProfile[]): AgentTools => ({
    ...openWork(work.catalog, known, { agent, isManager: false }, undefined),
    // Also of a profile that isn't known here yet.
    profileId: agent.toolAccessProfileId ?? null,
  })
  const merged = merge(work, [read(work.agent ?? newest, work.profiles), ...work.sent], read(newest, profiles))
  if (!merged) throw new UserFacingError(text('agent.toolAccess.errorOvertaken'))
  return merged
}
