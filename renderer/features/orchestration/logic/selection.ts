import type { OrchestrationPreparation, OrchestrationRun, OrchestrationTeamMember } from '../../../api/orchestration.ts'

type OrchestrationPreparationCard = OrchestrationPreparation['cards'][number]

/** Who takes part in a run, and which cards have rules of their own. */
export interface OrchestrationSelection {
  /** False until a preparation has filled it. */
  initialized: boolean
  /** Empty for none. */
  pilot: string
  team: readonly string[]
  locked: readonly string[]
  milestones: readonly string[]
}

export const EMPTY_ORCHESTRATION_SELECTION: OrchestrationSelection = {
  initialized: false,
  pilot: '',
  team: [],
  locked: [],
  milestones: [],
}

export const splitNonEmptyLines = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

export const isOrchestratorCandidate = ({ isAgent, canOrchestrate }: OrchestrationTeamMember) =>
  isAgent && canOrchestrate !== false

export function normalizeOrchestratorMode(mode: string | undefined): 'local' | 'mcp' | 'cloud' {
  if (mode === 'local_desktop' || mode === 'local' || mode === 'desktop') return 'local'
  return mode === 'external_mcp' || mode === 'mcp' ? 'mcp' : 'cloud'
}

type Chosen = Pick<OrchestrationSelection, 'pilot' | 'team'>

/** Why a card can't stay with its assignees; undefined when it can. */
export function lockProblem({ assigneeUserIds }: OrchestrationPreparationCard, { pilot, team }: Chosen) {
  if (!assigneeUserIds.length) return 'Unassigned'
  if (assigneeUserIds.includes(pilot)) return 'Pilot'
  return assigneeUserIds.every((id) => team.includes(id)) ? undefined : 'Team'
}

const withMember = (team: readonly string[], userId: string) =>
  !userId || team.includes(userId) ? team : [...team, userId]

/** Drops what no longer fits the project. The first time everybody takes part. */
export function keepInStep(now: OrchestrationSelection, { team, cards }: OrchestrationPreparation) {
  const candidates = team.filter(isOrchestratorCandidate)
  const pilot =
    candidates.find(({ userId }) => userId === now.pilot) ??
    candidates.find(({ available }) => available) ??
    candidates[0]
  const ids = team.map(({ userId }) => userId)
  const members = now.initialized ? now.team.filter((id) => ids.includes(id)) : ids
  const next = { pilot: pilot?.userId ?? '', team: withMember(members, pilot?.userId ?? '') }
  const known = new Map(cards.map((card) => [card.cardId, card]))
  return {
    ...next,
    initialized: true,
    locked: now.locked.filter((id) => known.has(id) && !lockProblem(known.get(id)!, next)),
    milestones: now.milestones.filter((id) => known.has(id)),
  } satisfies OrchestrationSelection
}

/** Another pilot or team, without the locks that this breaks; says how many those are. */
export function withTeam(
  now: OrchestrationSelection,
  change: Partial<Chosen>,
  cards: readonly OrchestrationPreparationCard[],
) {
  const pilot = change.pilot ?? now.pilot
  const next = { pilot, team: withMember(change.team ?? now.team, pilot) }
  const broken = new Set(cards.filter((card) => lockProblem(card, next)).map(({ cardId }) => cardId))
  const locked = now.locked.filter((id) => !broken.has(id))
  return { selection: { ...now, ...next, locked }, removedLocks: now.locked.length - locked.length }
}

/** The choices of a run that is over, for the next one. */
export const selectionOf = ({ cards, orchestratorUserId, teamUserIds }: OrchestrationRun): OrchestrationSelection => ({
  initialized: true,
  pilot: orchestratorUserId,
  team: teamUserIds,
  locked: cards.filter(({ assignmentLocked }) => assignmentLocked).map(({ cardId }) => cardId),
  milestones: cards.filter(({ humanMilestone }) => humanMilestone).map(({ cardId }) => cardId),
})
