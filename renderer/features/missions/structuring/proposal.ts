import type { CardStructureProposal } from '../../../api/card-structure.ts'
import { normalizeCardDescription, type StructureApplyPayload } from '../../cards/public.ts'

const clean = (description: string) => (description ? normalizeCardDescription(description) : description)

/** A proposal as cards write their texts. */
export const normalizeStructureProposal = (proposal: CardStructureProposal): CardStructureProposal => ({
  ...proposal,
  description: clean(proposal.description ?? ''),
  checklist: proposal.checklist ?? [],
  subtasks: (proposal.subtasks ?? []).map((subtask) =>
    subtask.description ? { ...subtask, description: clean(subtask.description) } : subtask,
  ),
})

/** The parts of a proposal that a person doesn't want. */
export interface LeftOut {
  description: boolean
  ids: readonly string[]
  /** Steps of the card that stay although the new checklist doesn't have them. */
  keptSteps: readonly string[]
}
export const NOTHING_LEFT_OUT: LeftOut = { description: false, ids: [], keptSteps: [] }

/** What is written into the card. */
export function buildStructurePayload(proposal: CardStructureProposal, leftOut: LeftOut): StructureApplyPayload {
  const isChosen = ({ id }: { id: string }) => !leftOut.ids.includes(id)
  const checklist = proposal.checklist.filter(isChosen).map(({ title }, order) => ({ title, done: false, order }))
  const subtasks = proposal.subtasks.filter(isChosen).map(({ title, description }) => ({
    title,
    ...(description !== undefined && { description: clean(description) }),
  }))
  return {
    ...(!leftOut.description && { description: clean(proposal.description) }),
    ...(checklist.length && { checklist }),
    ...(subtasks.length && { subtasks }),
  }
}
