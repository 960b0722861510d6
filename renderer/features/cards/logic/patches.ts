import type { Card, CardPatch } from '../../../api/cards.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { CardChange } from '../data/card-saver.ts'

const SHOWN = [
  'labelIds',
  'startDate',
  'dueDate',
  'priority',
  'pipelineId',
  'agentContextSettings',
  'aiStructure',
  'checklist',
] as const

/** How a card looks once a patch is saved, as far as the page can tell. */
export function withPatch(card: Card, patch: CardPatch, members: readonly ProjectMember[]): Card {
  const next = { ...card }
  for (const field of SHOWN) if (patch[field] !== undefined) Object.assign(next, { [field]: patch[field] })
  if (patch.customFields) next.customFields = { ...card.customFields, ...patch.customFields }
  if (patch.assigneeIds)
    next.assignees = patch.assigneeIds.flatMap((userId, order) => {
      const known = card.assignees.find((one) => one.userId === userId) ?? members.find((one) => one.userId === userId)
      return known ? [{ userId, name: known.name, email: known.email, isAgent: known.isAgent, order }] : []
    })
  return next
}

/** A patch as a change that shows at once. Fields that are sent as a whole follow each other; others are added up. */
export const patchChange = (patch: CardPatch, members: readonly ProjectMember[]): CardChange => {
  const fields = Object.keys(patch)
  const isWhole = fields.every((field) => field !== 'customFields' && field !== 'inheritanceReset')
  return {
    name: isWhole ? fields.toSorted((a, b) => a.localeCompare(b)).join() : Symbol('added up'),
    show: (card) => withPatch(card, patch, members),
    patch: () => patch,
  }
}
