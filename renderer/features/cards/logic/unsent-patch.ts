import type { Card, CardPatch, ChecklistItem } from '../../../api/cards.ts'
import { isSame } from '../../../core/is-same.ts'
import { isoDayOf } from '../../../ui/dates/iso-date.ts'
import { changeBetween, renumberChecklist, sortedChecklist } from './checklist.ts'

type Read = (card: Card, patch: CardPatch) => unknown

/** What people and agents change beside each other. Whatever else a patch holds is sent again as it is. */
const SHARED = {
  assigneeIds: (card) => card.assignees.map(({ userId }) => userId),
  checklist: (card) => renumberChecklist(sortedChecklist(card)),
  customFields: (card, { customFields = {} }) =>
    Object.fromEntries(Object.keys(customFields).map((id) => [id, card.customFields[id] ?? null])),
  dueDate: (card) => card.dueDate,
  labelIds: (card) => card.labelIds,
  parentTaskId: (card) => card.parentTaskId,
  pipelineId: (card) => card.pipelineId,
  priority: (card) => card.priority,
  startDate: (card) => card.startDate,
  status: (card) => card.status,
  title: (card) => card.title,
} satisfies { [Field in keyof CardPatch]?: Read }
type Field = keyof typeof SHARED

/** What a card says where a patch changes it. */
export type SeenCard = Partial<Record<Field, unknown>>

const fieldsOf = (patch: CardPatch) => (Object.keys(SHARED) as Field[]).filter((field) => patch[field] !== undefined)

export const seenOf = (card: Card, patch: CardPatch): SeenCard =>
  Object.fromEntries(fieldsOf(patch).map((field) => [field, (SHARED[field] as Read)(card, patch) ?? null]))

/** Without what the cloud may write otherwise than it was sent. */
function meaningOf(field: Field, value: unknown): unknown {
  if (field === 'startDate' || field === 'dueDate') return isoDayOf(value as string | null)
  return field === 'labelIds' ? ((value ?? []) as string[]).toSorted((a, b) => a.localeCompare(b)) : value
}

/** Fields of their own are added up; of any other the next value counts. */
const add = <Fields extends CardPatch | SeenCard>(now: Fields, next: Fields): Fields => ({
  ...now,
  ...next,
  ...(now.customFields && next.customFields ? { customFields: { ...now.customFields, ...next.customFields } } : {}),
})

/**
 * What is left to store of patches whose answers never came, since the card said what was `seen` then: nothing where the
 * cloud has it already, or where somebody has changed the same meanwhile. Steps are changed one by one.
 */
export function restOfPatches(
  changes: readonly { patch: CardPatch; seen?: SeenCard }[],
  card: Card | undefined,
): CardPatch | 'stored' | 'overtaken' {
  const patch = changes.map((change) => change.patch).reduce(add)
  const seen = changes.map((change) => change.seen)
  if (!card || !seen.every((one) => one !== undefined)) return patch
  const before = seen.reduceRight((later, one) => add(later, one))
  /** What the card says when nobody else has changed it: the cloud may have some of the patches, in their order. */
  const own = [before]
  for (const change of changes) own.push(add(own.at(-1)!, change.patch))

  const now = seenOf(card, patch)
  const steps = (list: unknown) => (list ?? []) as ChecklistItem[]
  const rest = { ...patch }
  if (patch.checklist)
    rest.checklist = renumberChecklist(
      changeBetween(steps(before.checklist), steps(patch.checklist))(steps(now.checklist)),
    )
  const says = (field: Field, value: unknown) => isSame(meaningOf(field, now[field]), meaningOf(field, value))
  const fields = fieldsOf(patch)
  const left = fields.filter((field) => !says(field, rest[field]))
  if (fields.length && !left.length) return 'stored'
  const isOwn = (field: Field) => own.some((one) => says(field, one[field]))
  return left.every((field) => field === 'checklist' || isOwn(field)) ? rest : 'overtaken'
}
