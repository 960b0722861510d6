import type { OrchestrationQuestion, OrchestrationRun, OrchestrationRunCard } from '../../../api/orchestration.ts'

/** Who looks at a run, and what they may do in it. */
export interface Person {
  userId: string | undefined
  /** Steers runs: starts, stops, answers and decides. */
  canManage: boolean
  /** Works on cards. */
  canContribute: boolean
}

export const hasEnded = ({ status }: Pick<OrchestrationRun, 'status'>) =>
  status === 'completed' || status === 'cancelled'

/** What this person has to do about a card now: hand in their work, or decide on somebody else's. */
export function dutyOn(card: OrchestrationRunCard, { userId, canManage, canContribute }: Person) {
  const { stage, assigneeUserId, isBlocked, humanMilestone, humanMilestoneApproved } = card
  if (stage === 'human_pending' || stage === 'assigned')
    return assigneeUserId && assigneeUserId === userId && canContribute && !isBlocked ? 'submission' : null
  return stage === 'review' && humanMilestone && !humanMilestoneApproved && canManage ? 'review' : null
}

const GROUPS = ['activeWork', 'reviewWork', 'nextWork', 'acceptedWork'] as const
export type WorkGroup = (typeof GROUPS)[number]

function groupOf({ stage, isBlocked }: OrchestrationRunCard): WorkGroup | undefined {
  switch (stage) {
    case 'assigned':
    case 'running':
    case 'human_pending':
      return isBlocked ? 'nextWork' : 'activeWork'
    case 'review':
      return 'reviewWork'
    case 'pending':
    case 'blocked':
      return 'nextWork'
    case 'accepted':
      return 'acceptedWork'
    default:
      // A newer cloud may know more stages.
      return undefined
  }
}

export interface Work {
  duties: OrchestrationRunCard[]
  /** Those that this person can answer. */
  questions: OrchestrationQuestion[]
  openQuestions: OrchestrationQuestion[]
  /** Only those that have cards. */
  groups: { group: WorkGroup; cards: OrchestrationRunCard[] }[]
  acceptedCount: number
}

/** Lays a run out for one person: what waits for them, then all the rest by how far it is. */
export function layOut(run: OrchestrationRun, person: Person): Work {
  const isOver = hasEnded(run)
  const openQuestions = run.questions.filter(({ status }) => status === 'open')
  const duties = isOver ? [] : run.cards.filter((card) => dutyOn(card, person))
  const others = run.cards.filter((card) => !duties.includes(card))
  return {
    duties,
    openQuestions,
    questions: person.canManage && !isOver ? openQuestions : [],
    groups: GROUPS.map((group) => ({ group, cards: others.filter((card) => groupOf(card) === group) })).filter(
      ({ cards }) => cards.length,
    ),
    acceptedCount: run.cards.filter(({ stage }) => stage === 'accepted').length,
  }
}
