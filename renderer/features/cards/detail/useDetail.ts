/*
 * Joins the hooks for a card's record, checklist, files, documents and mission into the one object
 * that the card's screens read. The record is the centre: text, field changes, the attachment
 * count and the linked deliverable all go through it, and `card` in the result is the record's
 * version, not the one passed in. Opening something pushes an entry built in `stack.ts` onto the
 * panel stack.
 */
import type { Card } from '../../../api/cards.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useChecklist } from '../data/checklist.ts'
import { useCardDocuments } from '../data/documents.ts'
import { useCardFiles } from '../data/files.ts'
import { useCardMission } from '../data/mission.ts'
import { useCardRecord } from '../data/record.ts'
import { patchChange } from '../logic/patches.ts'
import type { CardDetail, CardItem, CardProject } from '../data/card-context.ts'
import { buildAttentionPanelEntry, cardEntry, itemEntry } from './stack.ts'

interface DetailOptions {
  card: Card
  columnName: string | null
  item: CardItem | null
  project: CardProject
  /** It is the card that was opened, not one over it. */
  isRoot: boolean
  /** Hands a saved card to the lists in which it stands. */
  keep(card: Card): void
}

/** Puts together what the panel of a card works with. */
export function useDetail({ card, columnName, item, project, isRoot, keep }: DetailOptions): CardDetail {
  const { editCard: edit, comment, attach, removeAttachments, runAgents } = useProjectAbilities()
  const { pushPanel } = usePanelStack()
  // `edit` is the ability `editCard` renamed; the same object goes to the files, the mission and
  // the result, so they agree on what is allowed.
  const can = { edit, comment, attach, removeAttachments, runAgents }
  const record = useCardRecord({ card, project, onSaved: keep })
  const checklist = useChecklist(record)
  const files = useCardFiles({
    cardId: card.id,
    project,
    can,
    // Works from the count at the time of the change, not at render, and stops at zero: 1 with
    // `by` -2 gives 0.
    onCount: (by) => record.amend((now) => ({ attachmentCount: Math.max(0, now.attachmentCount + by) })),
  })
  const documents = useCardDocuments(project, card.id)
  // `run` and `cancel` are taken out so that the result can add them back for the root card alone.
  // Elsewhere the keys are absent, not undefined.
  const { run, cancel, ...mission } = useCardMission(record.card, project, can)
  return {
    card: record.card,
    columnName,
    project,
    can,
    // The members are passed along for turning the changes into a patch; `failure` travels with it
    // to the record.
    save: (changes, failure) => record.change({ ...patchChange(changes, project.members), failure }),
    saveText: record.send,
    deliverableLinked: (roadmapDeliverableId) => record.amend(() => ({ roadmapDeliverableId })),
    checklist,
    files,
    documents,
    // The agent of a card does its subtasks too.
    mission: { ...mission, ...(isRoot && run && { run }), ...(isRoot && cancel && { cancel }) },
    openCard: (other) => pushPanel(cardEntry(other)),
    // Uses the record's card, so the new panel starts with changes made here since opening.
    openItem: (next) => pushPanel(itemEntry(record.card, next)),
    openAttention: (attentionId) => pushPanel(buildAttentionPanelEntry(record.card, attentionId ?? null)),
    item,
  }
}
