/*
 * Carries the outcome of a run into the cloud through two endings, completeLocalMission for one
 * that came to an end and failLocalMission for one that broke. Both report to the mission's
 * progress first and change the mission row last. A completion also ticks off work, comments on
 * the card and opens or closes attentions, depending on the resolution status. The progress log
 * doubles as memory: handOver writes there which guidance was passed on, and the completion reads
 * it again to keep what is left.
 */
import type { ChecklistItem, MissionCompletionPayload } from '../../shared/missions.ts'
import { changeMission, reportProgress, type MissionRow } from '../agents/missions.ts'
import { addComment, attentions, type AttentionRow } from '../projects/card-talk.ts'
import { cards, changeCard, subtasksOf, tellAttention, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now } from '../server/input.ts'
import { deliverAgain } from './deliveries.ts'

/** What a run on somebody's computer leaves behind in the cloud: ticks, a comment, and what a person has to decide. */

const CHANGED_FILES = { en: 'Changed files', fr: 'Fichiers modifiés' }
const SAID_NOTHING = {
  en: 'The tool ended without an answer.',
  fr: 'L’outil s’est terminé sans donner de réponse.',
}
const FAILED = 'Agent run ended with status: failed'

/**
 * Guidance carries no read mark of its own: the progress events tell. With g1 and g2 pending and
 * one consumed event for g1, only g2 comes back.
 */
function unreadGuidance({ progress, pendingGuidance }: MissionRow) {
  const read = progress.filter(({ event }) => event === 'human_guidance_consumed').map(({ data }) => data['guidanceId'])
  return pendingGuidance.filter(({ guidanceId }) => !read.includes(guidanceId))
}

/** Says once of each piece of guidance that the computer has it now. It stays with the mission until that ends. */
export function handOver(mission: MissionRow) {
  // Once its event stands in the progress, an id is filtered out here, so calling this again
  // reports nothing twice.
  for (const { guidanceId } of unreadGuidance(mission))
    reportProgress(mission, { event: 'human_guidance_consumed', data: { guidanceId } })
}

/** Ticks what the run has finished, on its own card alone, and tells what it was. */
function tick(
  cloud: Cloud,
  card: CardRow,
  { completedSubtaskIds, completedChecklistItemIds }: MissionCompletionPayload,
) {
  const subtasks = subtasksOf(cloud, card.id)
  // Items already done are left out, so the report names only what this run has changed.
  const isTicked = ({ id, done }: ChecklistItem) => !done && completedChecklistItemIds.includes(id ?? '')
  // Only this card and its subtasks are searched; ids of items elsewhere have no effect. A card
  // without a new tick is not written at all.
  const items = [card, ...subtasks].flatMap((owner) => {
    const ticked = owner.checklist.filter(isTicked)
    const checklist = owner.checklist.map((item) => (isTicked(item) ? { ...item, done: true } : item))
    if (ticked.length) changeCard(cloud, owner.id, { checklist })
    return ticked.map(({ id }) => id)
  })
  // The list is complete before the first status changes, so the loop below cannot alter what is
  // returned.
  const done = subtasks.filter(({ id, status }) => status !== 'done' && completedSubtaskIds.includes(id))
  for (const { id } of done) changeCard(cloud, id, { status: 'done' })
  return { completedSubtaskIds: done.map(({ id }) => id), completedChecklistItemIds: items }
}

function raise(cloud: Cloud, mission: MissionRow, attention: Pick<AttentionRow, 'kind' | 'title' | 'details'>) {
  const card = cards(cloud).get(mission.card?.id ?? '')
  // A mission of another kind, or one whose card is gone, raises nothing, and its caller carries
  // on as usual.
  if (!card || mission.kind !== 'card') return
  attentions(cloud).add({
    ...attention,
    cardId: card.id,
    proposedAnswers: [],
    status: 'open',
    resolutionText: null,
    lastMissionRunId: mission.id,
    originMissionRunId: mission.id,
    createdAt: now(),
  })
  tellAttention(cloud, card)
}

/** What a run has done well needs nobody to look at what the runs before it left. */
function closeBlockers(cloud: Cloud, card: CardRow) {
  // Open questions stay, and so do blockers that no run has raised: those are for people to close.
  for (const row of attentions(cloud).of('cardId', card.id))
    if (row.status === 'open' && row.kind === 'blocker' && row.originMissionRunId)
      attentions(cloud).change(row.id, { status: 'resolved' })
  tellAttention(cloud, card)
}

export function completeLocalMission(cloud: Cloud, mission: MissionRow, completion: MissionCompletionPayload) {
  const { resolutionStatus, summary, filesChanged, diffSummary, remainingWork, verification } = completion
  const card = cards(cloud).get(mission.card?.id ?? '')
  reportProgress(mission, { event: 'local_result', data: { filesChanged, diffSummary } })
  // Stays undefined without a card, and then no board event follows.
  const ticked = card && tick(cloud, card, completion)
  if (ticked && (ticked.completedSubtaskIds.length || ticked.completedChecklistItemIds.length))
    reportProgress(mission, { event: 'local_board_reconciled', data: ticked })
  // Whoever follows the run reads nothing after this.
  reportProgress(mission, { event: 'complete', data: { status: 'completed', resolutionStatus, summary } })
  if (card) {
    const language = languageOf(cloud, mission.workspaceId)
    const title = CHANGED_FILES[language]
    const files = filesChanged.length ? `\n\n**${title}**\n\n\`\`\`\n${filesChanged.join('\n')}\n\`\`\`` : ''
    // The file list begins with blank lines, which trim removes when the summary is empty. With
    // neither summary nor files, the fixed sentence stands in, so the comment is not blank.
    const content = `${summary}${files}`.trim() || SAID_NOTHING[language]
    addComment(cloud, card, mission.agentUserId, { content })
    if (resolutionStatus === 'done') closeBlockers(cloud, card)
  }
  if (resolutionStatus !== 'done') {
    // With remaining work A, B and C, the title is A and the details are B and C on two lines. The
    // fallback title serves only an empty list.
    const [title = verification.summary || summary, ...rest] = remainingWork
    const kind = resolutionStatus === 'needs_input' ? 'question' : 'blocker'
    raise(cloud, mission, { kind, title, details: rest.join('\n') })
  }
  // The status says that the run has ended, not that the work is done: a partial result is also
  // 'completed', and resolutionStatus makes the difference.
  const ended = { status: 'completed', resolutionStatus, summaryText: summary, completion } as const
  // What nobody has read waits for the card's next run.
  const row = changeMission(cloud, mission.id, { ...ended, pendingGuidance: unreadGuidance(mission) })
  // Must follow the change, since it works on the row that already holds the result and the
  // remaining guidance.
  deliverAgain(cloud, row)
  return row
}

/**
 * The reason lands in the error event, in the blocker's title and in the mission's summary.
 * Without a card there is no blocker, but the mission is still marked as failed.
 */
export function failLocalMission(cloud: Cloud, mission: MissionRow, reason: string) {
  reportProgress(mission, { event: 'error', data: { message: reason } })
  raise(cloud, mission, { kind: 'blocker', title: `${FAILED} (${reason})`, details: '' })
  return changeMission(cloud, mission.id, { status: 'failed', summaryText: reason })
}
