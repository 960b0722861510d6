/*
 * Turns each part of a card into two short texts: a badge that counts and a summary that names.
 * Both functions switch on the same `CardItem` and read the same `Known`, and neither stores or
 * loads anything. The badge is null where there is nothing to count, while the summary mostly
 * falls back to a translated text for the empty case. Custom fields pass through one shared
 * filter, so the badge's count and the summary's names rest on the same fields.
 */
import type { Card } from '../../../api/cards.ts'
import { text } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { formatDateRangeLabel, formatIsoDateShort } from '../../../ui/dates/iso-date.ts'
import { displayName } from '../../../ui/people/assignees.ts'
import type { CardDetail, CardItem } from '../data/card-context.ts'

type Known = Pick<CardDetail, 'card' | 'project' | 'checklist' | 'files' | 'documents'>

/**
 * `0` and `false` are values, so a field answered with no still counts as filled.
 */
const hasValue = (value: unknown) => value !== null && value !== undefined && value !== ''

export function formatCustomFieldValue(value: unknown): string {
  if (!hasValue(value) || (Array.isArray(value) && !value.length)) return text('common.none')
  if (typeof value === 'boolean') return text(value ? 'common.yes' : 'common.no')
  // Has to come before the `typeof` test: an array is an object too and would be shown as JSON.
  if (Array.isArray(value)) return value.join(', ')
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number)
}

const filledFields = ({ card, project }: Known) =>
  project.customFields.filter(({ id }) => hasValue(card.customFields[id]))

/**
 * Zero becomes null, so that an empty item gets no badge instead of a `0`.
 */
const count = (value: number) => (value > 0 ? String(value) : null)

/** How much of it there is, at the end of its line. */
export function cardItemBadge(item: CardItem, known: Known): string | null {
  const { card, project, checklist, files, documents } = known
  switch (item) {
    case 'checklist': {
      const { items } = checklist
      return items.length ? `${items.filter(({ done }) => done).length}/${items.length}` : null
    }
    case 'subtasks':
      return count(card.subtaskCount)
    case 'customFields':
      return project.customFields.length ? `${filledFields(known).length}/${project.customFields.length}` : null
    case 'documents':
      // Only documents linked to the card itself count. Those inherited from other levels are left
      // out, here and in the summary.
      return count(documents.byLevel?.direct?.length ?? 0)
    case 'attachments':
      // The sum is taken before `||`: two attachments and one media asset give 3, and the card's
      // own count is used only when both lists are empty.
      return count(files.attachments.length + files.mediaAssets.length || card.attachmentCount)
    case 'assignee':
      return count(card.assignees.length)
    case 'labels':
      return count(card.labelIds.length)
    default:
      return null
  }
}

/** What a card waits for: the first card that is still open, and how many there are. */
function cardDependencySummary(state: Card['dependencyState'] | null): string {
  const blockers = state?.blockers ?? []
  if (!blockers.length) return text('card.dependencySummary.none')
  // Blockers exist at this point, so `state` can't be null.
  if (!state!.isBlocked) return text('card.dependencySummary.cleared', { count: blockers.length })
  const open = blockers.filter(({ status, archived, deleted }) => status !== 'done' && !archived && !deleted)
  // A card may still be blocked though each blocker is done, archived or deleted. Then all of them
  // are named, which also keeps `named[0]` from being undefined.
  const named = open.length ? open : blockers
  return text('card.dependencySummary.blockedBy', { count: named.length, title: named[0]!.title })
}

/**
 * Empty names go before the cut: `['', 'A', 'B', 'C']` gives `A · B`. With no names left the
 * result is an empty string, on which the callers' `||` fallbacks rely.
 */
const firstTwo = (names: readonly string[]) => names.filter(Boolean).slice(0, 2).join(' · ')

/** What is in it, in a few words. */
export function cardItemSummary(item: CardItem, known: Known): string {
  const { card, project, checklist, files, documents } = known
  switch (item) {
    case 'checklist': {
      if (!checklist.items.length) return text('common.noItems')
      // Names the first step still to be done, in list order. `find` gives undefined only when
      // every step is done.
      return checklist.items.find(({ done }) => !done)?.title ?? text('card.checklistAllDone')
    }
    case 'subtasks':
      return card.subtaskCount ? `${card.subtaskDoneCount ?? 0}/${card.subtaskCount}` : text('common.noItems')
    case 'customFields': {
      const filled = filledFields(known).map(({ id, name }) =>
        phrase(name, ': ', formatCustomFieldValue(card.customFields[id])),
      )
      return firstTwo(filled) || `0/${project.customFields.length}`
    }
    case 'dependencies':
      return cardDependencySummary(card.dependencyState)
    case 'documents': {
      const titles = (documents.byLevel?.direct ?? []).map(({ title }) => title || text('documents.untitled'))
      return firstTwo(titles) || text('cardDocuments.noLinkedDoc')
    }
    case 'attachments': {
      const names = [
        ...files.attachments.map(({ originalName }) => originalName),
        ...files.mediaAssets.map(({ title, originalName }) => title || (originalName ?? '')),
      ]
      return firstTwo(names) || text('resources.emptyTitle')
    }
    case 'activity':
      return formatIsoDateShort(card.updatedAt.slice(0, 10)) || text('common.none')
    case 'assignee':
      return card.assignees.map(displayName).join(', ') || text('common.none')
    case 'dates':
      return formatDateRangeLabel(card.startDate, card.dueDate) ?? text('common.none')
    case 'priority':
      return text(card.priority ? `common.priority.${card.priority}` : 'common.none')
    case 'labels': {
      // Goes through the project's labels, so the names follow the project's order, and an id that
      // the project doesn't know is left out.
      const names = project.labels.filter(({ id }) => card.labelIds.includes(id)).map(({ name }) => name)
      return names.join(', ') || text('common.none')
    }
  }
}
