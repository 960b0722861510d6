/*
 * Works out how far a project's roadmap has come from the state of its cards. Top-level cards that
 * aren't archived get a stage, are gathered under the deliverable that they name, and are counted
 * per deliverable, per phase and for the whole roadmap. Cards that no deliverable claims are
 * reported apart, so they don't weigh on the percentages.
 */
import type { RoadmapProgress, RoadmapProgressCard, RoadmapStage, StageCounts } from '../../renderer/api/roadmap.ts'
import { progressOf } from './card-status.ts'
import { cardsOf, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import type { ProjectRow } from '../projects/projects.ts'
import { columns, scopeTasks } from '../projects/scopes.ts'

/** As many unlinked cards as the roadmap lists by name. */
const UNLINKED = 50

/**
 * The card's own status goes first, and the board is asked about the rest. A card that isn't
 * marked as begun still counts as in progress once its column has a progress above 0.
 */
function stageOf(cloud: Cloud, card: CardRow): RoadmapStage {
  if (card.status === 'cancelled') return 'cancelled'
  if (card.status === 'done') return card.accepted ? 'accepted' : 'delivered'
  const place = scopeTasks(cloud).find(({ taskId }) => taskId === card.id)
  const column = columns(cloud).get(place?.columnId ?? '')
  const hasBegun = card.status === 'in_progress' || (column && progressOf(cloud, column).progress > 0)
  return hasBegun ? 'in_progress' : 'open'
}

/**
 * Has no entry for cancelled, so `count` must skip that stage before it looks here.
 */
const COUNTED = { accepted: 'accepted', delivered: 'delivered', in_progress: 'inProgress', open: 'open' } as const

function count(cards: RoadmapProgressCard[]): StageCounts {
  const counts = { accepted: 0, delivered: 0, inProgress: 0, open: 0 }
  for (const { stage } of cards) if (stage !== 'cancelled') counts[COUNTED[stage]]++
  return counts
}
const sum = ({ accepted, delivered, inProgress, open }: StageCounts) => accepted + delivered + inProgress + open
/**
 * Null when there is nothing to count. One accepted, two delivered and one open card give 100 * 1
 * / 4, so 25.
 */
const accepted = (counts: StageCounts) => (sum(counts) ? Math.round((100 * counts.accepted) / sum(counts)) : null)

export function roadmapProgress(cloud: Cloud, { id, roadmap }: ProjectRow): RoadmapProgress {
  const rows = cardsOf(cloud, id).filter(({ archived, parentTaskId }) => !archived && !parentTaskId)
  const shown = (card: CardRow): RoadmapProgressCard => ({
    id: card.id,
    number: card.number,
    title: card.title,
    archived: card.archived,
    stage: stageOf(cloud, card),
  })
  const phases = roadmap.phases.map(({ id: phaseId, deliverables }) => {
    const served = deliverables.map((deliverable) => {
      const cards = rows.filter((card) => card.roadmapDeliverableId === deliverable.id).map(shown)
      return { deliverableId: deliverable.id, cards, counts: count(cards) }
    })
    const counts = count(served.flatMap(({ cards }) => cards))
    // What is delivered still waits for somebody's word.
    const done = counts.accepted
    const total = sum(counts)
    // An empty phase shows 0 here but null in `acceptedPercent`, which keeps "no cards" apart from
    // "none accepted".
    const progress = total ? Math.round((100 * done) / total) : 0
    return { phaseId, acceptedPercent: accepted(counts), done, total, progress, counts, deliverables: served }
  })
  const linked = phases.flatMap((phase) => phase.deliverables.flatMap(({ cards }) => cards))
  const linkedIds = new Set(linked.map((card) => card.id))
  // Also catches cards whose deliverable isn't in the roadmap; `danglingLinks` counts those.
  const unlinked = rows.filter((card) => !linkedIds.has(card.id))
  const counts = count(linked)
  return {
    acceptedPercent: accepted(counts),
    globalProgress: accepted(counts) ?? 0,
    counts,
    coverage: {
      linkedCards: linked.length,
      totalCards: rows.length,
      unlinkedCards: unlinked.length,
      danglingLinks: unlinked.filter(({ roadmapDeliverableId }) => roadmapDeliverableId).length,
    },
    phases,
    unlinkedCards: unlinked.slice(0, UNLINKED).map(shown),
    unlinkedHasMore: unlinked.length > UNLINKED,
  }
}
