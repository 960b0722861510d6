/*
 * Turns the records of several sources into one common shape, AttentionItem, and puts them in
 * order. buildAttentionItems runs one builder per source with the same arguments and joins the
 * results; sortAttentionItems then applies the comparisons of the chosen mode. What a reader can
 * do travels with the item as callbacks, which are left out where the action is not possible, so a
 * row needs no rules of its own. The current time is passed in and not read here, which keeps the
 * result repeatable.
 */
import type { ToolProposal } from '../../../../api/missions.ts'
import type { DocumentSummary } from '../../../../api/documents.ts'
import type { PortfolioAttentionCard } from '../../../../api/projects.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { getToolDisplayName } from '../../../../ui/approval/tool-name.ts'
import { parseIsoDate } from '../../../../ui/dates/iso-date.ts'
import { canReviewDocument, isDocumentReviewPending } from '../../../../ui/document-parts/review.ts'
import { getProposalReviewDeniedMessage } from '../../../../ui/format/proposal-review.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../../widget-data.ts'

/**
 * A higher urgency sorts first. The inbox also takes its tone from these numbers, with 3 as danger
 * and 2 as warning, so the levels can't be renumbered here alone.
 */
const URGENT = { urgency: 3, tint: 'bg-error/12 text-error' } as const
const WAITING = { urgency: 2, tint: 'bg-warning/12 text-warning' } as const

const DAY_MS = 86_400_000

/** When the day of a date is over, where the reader is. */
export const endOfDay = (due: Date) => due.getTime() + DAY_MS

/** The cloud counts in its own time: a card is late once the reader's day has passed, not before. */
export function kindToday({ kind, dueDate }: Pick<PortfolioAttentionCard, 'kind' | 'dueDate'>, now: number) {
  // Only "overdue" is ever corrected, and only with a readable date. A card due on 30 December is
  // due soon at 18:00 that day and overdue from 00:00 on the 31st, as the comparison is strict.
  const due = parseIsoDate(dueDate)
  return kind === 'overdue' && due && now < endOfDay(due) ? 'due_soon' : kind
}

/** What can wait for a person, and how urgent it is. */
export const ATTENTION_KINDS = {
  blocked_mission: { ...URGENT, labelKey: 'cockpit.widgets.inbox.kind.blockedMission' },
  overdue_card: { ...URGENT, labelKey: 'cockpit.widgets.inbox.kind.overdueCard' },
  approval: { ...WAITING, labelKey: 'cockpit.widgets.inbox.kind.approval' },
  document_review: { ...WAITING, labelKey: 'cockpit.widgets.inbox.kind.documentReview' },
  proposal: { ...WAITING, labelKey: 'cockpit.widgets.inbox.kind.proposal' },
  due_soon_card: { urgency: 1, tint: 'bg-blue/12 text-blue', labelKey: 'cockpit.widgets.inbox.kind.dueSoonCard' },
  blocked_todo: { urgency: 1, tint: 'bg-slate/12 text-muted', labelKey: 'cockpit.widgets.inbox.kind.blockedTodo' },
} as const
/**
 * Taken from the table, so a new kind can't be added without its urgency, tint and label.
 */
export type AttentionKind = keyof typeof ATTENTION_KINDS

export interface AttentionItem {
  id: string
  kind: AttentionKind
  title: string
  subtitle?: string | null | undefined
  /** Since when it waits, or when it is due. */
  ts: number
  /** Stands in place of the age. */
  dueTs?: number
  onOpen?: (() => void) | undefined
  /** What can be decided about it in place. */
  document?: { row: DocumentSummary; onApprove: (() => Promise<void>) | undefined }
  /**
   * Present only when the reader may decide and both handlers exist, so it is never half usable.
   */
  proposal?: { row: ToolProposal; onApprove(): Promise<void>; onReject(): Promise<void> }
}

/**
 * One signature for all sources lets them be called in a loop. A builder that needs no translation
 * simply leaves the last parameter out.
 */
type Build = (data: CockpitWidgetData, actions: CockpitWidgetActions, now: number, t: Translate) => AttentionItem[]

/** Absent where the time can't be read: that must not decide about the order. */
const timeOf = (time: string | null | undefined, now: number) => Date.parse(time ?? '') || now

const blockedWork: Build = ({ dashboard: { missions, todos } }, { openMission }, now) => {
  const known = new Set(missions.map(({ id }) => id))
  const opens = (id: string | null | undefined) =>
    openMission && id && known.has(id) ? () => openMission(id) : undefined
  return [
    ...missions
      .filter(({ status }) => status === 'blocked')
      .map(({ id, objective, blockedReason, updatedAt }): AttentionItem => {
        // The last update stands for the time since when the mission waits, so any later update
        // makes it look younger.
        const ts = timeOf(updatedAt, now)
        return {
          id: `m-${id}`,
          kind: 'blocked_mission',
          title: objective,
          subtitle: blockedReason,
          ts,
          onOpen: opens(id),
        }
      }),
    ...todos
      .filter(({ status }) => status === 'blocked')
      .map(({ id, label, blockedReason, createdAt, missionId }): AttentionItem => {
        const ts = timeOf(createdAt, now)
        return {
          id: `t-${id}`,
          kind: 'blocked_todo',
          title: label,
          subtitle: blockedReason,
          ts,
          onOpen: opens(missionId),
        }
      }),
  ]
}

const dueCards: Build = ({ portfolio }, { openCard, openProject }, now) =>
  (portfolio?.attentionCards ?? []).flatMap((card) => {
    const { taskId, title, projectId, projectName, dueDate } = card
    const kind = kindToday(card, now)
    // High priority alone is neither late nor due, so the card is dropped: flatMap turns the empty
    // array into no item at all.
    if (kind === 'high_priority') return []
    const due = parseIsoDate(dueDate)
    // The card itself is the better target. The project is opened only where no handler for cards
    // exists, and with neither the row can't be opened.
    const onOpen = openCard
      ? () => openCard({ projectId, cardId: taskId })
      : openProject && (() => openProject(projectId))
    // Without a readable date, ts falls back to now and dueTs is left out altogether, so the card
    // goes behind the dated ones when sorting by due date.
    return {
      id: `c-${taskId}`,
      kind: kind === 'overdue' ? ('overdue_card' as const) : ('due_soon_card' as const),
      title,
      subtitle: projectName,
      ts: due?.getTime() ?? now,
      ...(due && { dueTs: due.getTime() }),
      onOpen,
    }
  })

/**
 * The title is chosen with || and not ??, so an empty card title also gives way to the pipeline's
 * name and then to the general label.
 */
const waitingApprovals: Build = ({ pendingApprovals = [] }, { openDashboardPanel }, now, t) =>
  pendingApprovals
    .filter(({ status }) => status === 'waiting_approval')
    .map(({ id, card, pipeline, project, startedAt }) => ({
      id: `a-${id}`,
      kind: 'approval',
      title: card?.title || pipeline.name || t('cockpit.widgets.inbox.kind.approval'),
      subtitle: project?.name,
      ts: timeOf(startedAt, now),
      onOpen: openDashboardPanel && (() => openDashboardPanel('pipelines')),
    }))

/**
 * A document that waits for review is listed even for somebody who can't approve it. In that case
 * only onApprove is undefined, and the row can still open the document or, failing that, the
 * documents panel.
 */
const documentsToReview: Build = ({ documents = [] }, actions, now) => {
  const { openDocument, openDashboardPanel, onApproveDocument } = actions
  return documents
    .filter(({ reviewStatus }) => isDocumentReviewPending(reviewStatus))
    .map((row) => ({
      id: `d-${row.id}`,
      kind: 'document_review',
      title: row.title,
      ts: timeOf(row.updatedAt, now),
      onOpen: openDocument ? () => openDocument(row.id) : openDashboardPanel && (() => openDashboardPanel('documents')),
      document: {
        row,
        onApprove: onApproveDocument && canReviewDocument(row) ? () => onApproveDocument(row.id) : undefined,
      },
    }))
}

const agentRequests: Build = ({ agentPendingProposals = [] }, { onApproveProposal, onRejectProposal }, now) =>
  agentPendingProposals.map((row) => {
    // A reason for denial does two things: it replaces the subtitle, so the reader sees why, and
    // it keeps the proposal field out, so there is nothing to decide. Spreading false adds no
    // field.
    const denied = getProposalReviewDeniedMessage(row)
    return {
      id: `p-${row.id}`,
      kind: 'proposal',
      title: row.reasonSummary || row.description || getToolDisplayName(row.toolId),
      subtitle: denied ?? [getToolDisplayName(row.toolId), row.actor?.name].filter(Boolean).join(' · '),
      ts: timeOf(row.createdAt, now),
      ...(!denied &&
        onApproveProposal &&
        onRejectProposal && {
          proposal: { row, onApprove: () => onApproveProposal(row.id), onReject: () => onRejectProposal(row.id) },
        }),
    }
  })

/** Everything that waits for a person, source by source. */
export const buildAttentionItems: Build = (...asked) =>
  [blockedWork, dueCards, waitingApprovals, documentsToReview, agentRequests].flatMap((build) => build(...asked))

export const INBOX_SORT_MODES = ['urgency', 'due', 'type'] as const
export type InboxSortMode = (typeof INBOX_SORT_MODES)[number]

type Compare = (one: AttentionItem, other: AttentionItem) => number
const byUrgency: Compare = (one, other) => ATTENTION_KINDS[other.kind].urgency - ATTENTION_KINDS[one.kind].urgency
const byAge: Compare = (one, other) => one.ts - other.ts
/**
 * Items without a due date count as infinitely far away and go last. Two of them are caught by the
 * equality test, as Infinity - Infinity would be NaN.
 */
const byDue: Compare = ({ dueTs: one = Infinity }, { dueTs: other = Infinity }) => (one === other ? 0 : one - other)
const byKind: Compare = (one, other) => (one.kind === other.kind ? 0 : one.kind < other.kind ? -1 : 1)

/**
 * The first comparison weighs most, and later ones only settle ties. By type, urgency still leads,
 * so kinds are grouped within their level and not across the whole list.
 */
const ORDERS: Record<InboxSortMode, readonly Compare[]> = {
  urgency: [byUrgency, byAge],
  due: [byDue, byUrgency, byAge],
  type: [byUrgency, byKind, byAge],
}

export function sortAttentionItems(items: readonly AttentionItem[], mode: InboxSortMode): AttentionItem[] {
  const order = ORDERS[mode]
  // Two urgent items, one from 1 February and one from 1 March, tie on urgency, so age puts
  // February first. If all comparisons tie, the stable sort keeps the order of the sources.
  return items.toSorted((one, other) => {
    for (const compare of order) {
      const difference = compare(one, other)
      if (difference) return difference
    }
    return 0
  })
}
