import type { Card, ChecklistItem } from '../../../api/cards.ts'
import type {
  CardAiStructure,
  CardStructureContext,
  CardStructureProposal,
  StructureDocumentSelection,
} from '../../../api/card-structure.ts'
import type { ReadinessAssessment, RefinementRound, RefiningAnswers } from '../../../api/refining.ts'
import { newChecklistItemId, sortedChecklist, type ChecklistChange } from './checklist.ts'
import type { CardDetailScreen } from './screens.ts'

export const DEFAULT_DOCUMENT_SELECTION: StructureDocumentSelection = { mode: 'auto', documentIds: [] }
const DEFAULT_DEPTH = 3

interface Around {
  subtaskTitles: readonly string[]
  scopeId: string | null
  columnName: string | null
}

/** Where the structuring of a card begins: with what the card says. */
export const newStructure = (card: Card, { subtaskTitles, scopeId, columnName }: Around): CardAiStructure => ({
  context: {
    title: card.title,
    description: card.description,
    checklist: sortedChecklist(card).flatMap(({ title }) => title || []),
    subtasks: [...subtaskTitles],
    depth: DEFAULT_DEPTH,
    scopeId,
    columnId: card.columnId ?? null,
    columnName,
  },
  documentSelection: DEFAULT_DOCUMENT_SELECTION,
  proposal: null,
  status: 'context',
  refinementRounds: [],
  currentReadiness: null,
})

/** What a round of questions came to. */
export interface RefinementState {
  status: 'refining' | 'ready_for_proposal'
  refinementRounds: RefinementRound[]
  currentReadiness?: ReadinessAssessment | null
}

/** What happens on the screens of a structuring. */
export type StructureStep =
  | { type: 'saved' | 'refine' | 'generate'; context: CardStructureContext; selection: StructureDocumentSelection }
  | { type: 'refined' | 'generateRefined'; state: RefinementState }
  | { type: 'answered'; answers: RefiningAnswers }
  | { type: 'proposed'; proposal: CardStructureProposal }
  | { type: 'selected'; selection: StructureDocumentSelection }

/** The structuring after a step. The same object when nothing has changed. */
export function structureAfter(now: CardAiStructure, step: StructureStep): CardAiStructure {
  switch (step.type) {
    case 'saved':
      return { ...now, context: step.context, documentSelection: step.selection }
    case 'selected':
      return { ...now, documentSelection: step.selection }
    case 'refine':
      return {
        ...now,
        context: step.context,
        documentSelection: step.selection,
        proposal: null,
        status: 'refining',
      }
    case 'generate':
      return {
        context: step.context,
        documentSelection: step.selection,
        proposal: null,
        status: 'proposal',
        refinementRounds: [],
        currentReadiness: null,
      }
    case 'refined':
    case 'generateRefined': {
      const { status, refinementRounds, currentReadiness = null } = step.state
      const next = { ...now, refinementRounds, currentReadiness }
      return step.type === 'refined' ? { ...next, status } : { ...next, proposal: null, status: 'proposal' }
    }
    case 'answered': {
      const last = now.refinementRounds.at(-1)
      if (!last) return now
      return {
        ...now,
        status: now.status === 'ready_for_proposal' ? now.status : 'refining',
        refinementRounds: now.refinementRounds.with(-1, { ...last, answers: step.answers }),
      }
    }
    case 'proposed':
      return { ...now, proposal: step.proposal, status: 'proposal' }
  }
}

/** The screen to which a step leads, if it leads anywhere. */
export const SCREEN_AFTER: Partial<Record<StructureStep['type'], CardDetailScreen>> = {
  refine: 'refinement',
  generate: 'result',
  generateRefined: 'result',
}

/** One screen back. */
export const screenBefore = (screen: CardDetailScreen, { refinementRounds }: CardAiStructure): CardDetailScreen => {
  if (screen === 'result') return refinementRounds?.length ? 'refinement' : 'context'
  return screen === 'refinement' ? 'context' : 'card'
}

/** The open steps of a card that a new checklist doesn't take over. */
export function stepsToReplace(card: Card, chosen: readonly { title: string }[]): ChecklistItem[] {
  const titles = new Set(chosen.map(({ title }) => title?.trim()))
  return chosen.length ? sortedChecklist(card).filter(({ done, title }) => !done && !titles.has(title?.trim())) : []
}

/**
 * Puts the chosen steps into a checklist. Those that it has already stay as done as they are by then, and of the others
 * only those go of which the person was told.
 */
export function applySteps(chosen: readonly Omit<ChecklistItem, 'id'>[], replaced: readonly string[]): ChecklistChange {
  const added = chosen.map((item) => ({ ...item, id: newChecklistItemId() }))
  return (items) => {
    const known = [...items]
    const applied = added.map((item) => {
      const at = known.findIndex(({ id, title }) => id === item.id || title?.trim() === item.title?.trim())
      const [same] = at < 0 ? [] : known.splice(at, 1)
      return { ...item, id: same?.id ?? item.id, done: same?.done ?? item.done }
    })
    return [...known.filter(({ id, done }) => done || !replaced.includes(id)), ...applied]
  }
}

/** The chosen subtasks that the card lacks: an attempt that broke off may have written some. */
export function missingSubtasks<Chosen extends { title: string }>(
  there: readonly { title: string }[],
  chosen: readonly Chosen[],
): Chosen[] {
  const titles = new Set(there.map(({ title }) => title?.trim()))
  return chosen.filter(({ title }) => !titles.has(title?.trim()))
}
