/*
 * Makes and replaces the `Work` that the tool access editor holds. `openWork` builds the first one
 * from an agent, a selection or a managed profile; the other steps return a new one and leave the
 * old as it was. A step that puts a policy down goes through `lay`, which makes it draft and
 * baseline at once. `isChanged` later measures the draft against that baseline, and the link
 * against the agent's.
 */
import type { ToolAccessPolicy, ToolAccessProfile, ToolCatalog } from '../../../api/tool-access.ts'
import { createToolListPolicy } from '../../../../shared/tool-access/drafts.ts'
import {
  canonicalPolicyJson,
  createSafeToolAccessPolicy,
  mergeProfileAndAgentOverride,
  normalizeToolAccessPolicy,
} from '../../../../shared/tool-access/policy.ts'
import type { Source, ToolAccessIntent, Work } from './types.ts'

/**
 * Gives undefined without a link, and also for a link to a profile that isn't in the list.
 */
export const profileOf = ({ profiles, profileId }: Pick<Work, 'profiles' | 'profileId'>) =>
  profiles.find(({ id }) => id === profileId)

/** Puts another policy on the desk: by itself that is no change. */
function lay(work: Omit<Work, 'draft' | 'baseline'>, policy: ToolAccessPolicy): Work {
  // Normalized before it becomes both, so what normalizing alters doesn't count as somebody's
  // edit.
  const draft = normalizeToolAccessPolicy(policy, work.catalog, policy.mode)
  return { ...work, draft, baseline: draft }
}

export const wordsOf = (profile: ToolAccessProfile | undefined) => ({
  name: profile?.name ?? '',
  description: profile?.description ?? '',
})

/**
 * Reached only when no profile was found; a manager then begins with the safe policy, whatever
 * else the source holds.
 */
function startingPolicy({ agent, initialSelection, safeDefault, isManager }: Source, catalog: ToolCatalog) {
  const safe = createSafeToolAccessPolicy(catalog)
  if (isManager) return safe
  // Its list of tools is all that such an agent has: it keeps them.
  const listed = agent?.tools?.length ? createToolListPolicy(catalog, agent.tools) : undefined
  // The first that is there wins: an agent with both a policy and a list begins with the policy.
  return agent?.toolAccessPolicy ?? listed ?? initialSelection?.policy ?? safeDefault ?? safe
}

export function openWork(
  catalog: ToolCatalog,
  profiles: ToolAccessProfile[],
  source: Source,
  lastProfileId: string | null | undefined,
): Work {
  const { agent, initialSelection, isManager } = source
  const wanted = isManager
    ? (lastProfileId ?? profiles[0]?.id)
    : (agent?.toolAccessProfileId ?? initialSelection?.profileId)
  const profile = profiles.find(({ id }) => id === wanted)
  const linked = agent?.toolAccessPolicy ? 'exception' : 'link'
  // An agent with a known profile and a policy of its own gives an exception, with the profile
  // alone a link. If its profile isn't in the list, it is custom and `profileId` becomes null.
  const intent = isManager ? 'profile-edit' : profile ? linked : 'custom'
  const began = { agent, sent: [] }
  const desk = { catalog, profiles, profileId: profile?.id ?? null, intent, ...wordsOf(profile), ...began } as const
  if (!profile) return lay(desk, startingPolicy(source, catalog))
  const isException = intent === 'exception'
  return lay(desk, isException ? mergeProfileAndAgentOverride(profile.policy, agent?.toolAccessPolicy) : profile.policy)
}

/**
 * The draft so far is given up for the profile's policy, and the words for the profile's.
 */
export const selectProfile = (work: Work, profile: ToolAccessProfile, isManager: boolean): Work =>
  lay(
    { ...work, profileId: profile.id, intent: isManager ? 'profile-edit' : 'link', ...wordsOf(profile) },
    profile.policy,
  )

/** A profile with what was changed of it earlier. */
export function resumeDraft(
  work: Work,
  profile: ToolAccessProfile,
  { draft, ...words }: Pick<Work, 'name' | 'description' | 'draft'>,
): Work {
  // The profile is laid first, so the baseline is its own policy. The earlier draft then replaces
  // only the draft, and still counts as a change.
  const fresh = selectProfile(work, profile, true)
  return { ...fresh, ...words, draft: normalizeToolAccessPolicy(draft, work.catalog, draft.mode) }
}

/**
 * The baseline moves along with the draft, even when the policy stays the same.
 */
export const switchIntent = (work: Work, intent: ToolAccessIntent, policy = work.draft): Work =>
  lay({ ...work, intent }, policy)

/** The agent gets a copy of what was shown, and follows no profile any more. */
export const makeCustom = (work: Work): Work =>
  switchIntent({ ...work, profileId: null, ...wordsOf(undefined) }, 'custom')

/**
 * Without a profile there is nothing to make an exception from, and the same work comes back.
 */
export function makeException(work: Work, agentPolicy: ToolAccessPolicy | null | undefined): Work {
  const profile = profileOf(work)
  if (!profile) return work
  return switchIntent(work, 'exception', mergeProfileAndAgentOverride(profile.policy, agentPolicy))
}

/** The cloud's answer to a saved profile, or to a new one, which stands first. */
export function takeProfile(work: Work, profile: ToolAccessProfile, intent: ToolAccessIntent): Work {
  // A known profile keeps its place in the list. Its policy as answered becomes the new baseline,
  // so nothing of it is left to save.
  const isKnown = work.profiles.some(({ id }) => id === profile.id)
  const profiles = isKnown
    ? work.profiles.map((other) => (other.id === profile.id ? profile : other))
    : [profile, ...work.profiles]
  return lay({ ...work, profiles, profileId: profile.id, intent, ...wordsOf(profile) }, profile.policy)
}

export function dropProfile(work: Work, profileId: string): Work {
  const profiles = work.profiles.filter(({ id }) => id !== profileId)
  const [next] = profiles
  // The first of those that are left is opened for editing; after the last one, an empty name and
  // the safe policy remain.
  if (next) return selectProfile({ ...work, profiles }, next, true)
  const empty = { ...work, profiles, profileId: null, ...wordsOf(undefined) }
  return lay(empty, createSafeToolAccessPolicy(work.catalog))
}

/** Whether closing would lose something. */
export function isChanged(work: Work, { isManager }: Pick<Source, 'isManager'>): boolean {
  const { draft, baseline, profileId, intent, agent } = work
  // The same object needs no comparison. Another one with the same content is no change either,
  // which the canonical text shows.
  if (draft !== baseline && canonicalPolicyJson(draft) !== canonicalPolicyJson(baseline)) return true
  // Choosing another profile lays its policy as draft and baseline alike, so only the id tells of
  // it.
  if (agent && profileId !== (agent.toolAccessProfileId ?? null)) return true
  // The exception that the agent still has was dropped.
  if (agent?.toolAccessPolicy && intent === 'link') return true
  // Words belong to a profile, so they are compared only where profiles are managed.
  const profile = isManager && profileOf(work)
  return profile ? work.name !== profile.name || work.description !== profile.description : false
}
