import { useEffect, useEffectEvent } from 'react'
import type { Card } from '../../../api/cards.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { useChecklist } from '../data/checklist.ts'
import { useCardDocuments } from '../data/documents.ts'
import { useCardFiles } from '../data/files.ts'
import { useCardMission } from '../data/mission.ts'
import { useCardRecord } from '../data/record.ts'
import { takeSubtask, useSubtasks } from '../data/subtasks.ts'
import { patchChange } from '../logic/patches.ts'
import { CardDetailContext, type CardDetail, type CardItem, type CardProject } from './card-context.ts'
import { CardScreens } from './CardScreens.tsx'
import { useOwnPlace, type CardPlace } from './place.ts'
import { ItemPanel } from './ItemPanel.tsx'
import { attentionEntry, cardEntry, cardHeading, itemEntry } from './stack.ts'

interface Props {
  /** As it was when the panel opened: the newest stands in the lists of the project. */
  card: Card
  item: CardItem | null
  project: CardProject
  /** For the card at the bottom, whose screen others choose too. */
  place?: CardPlace
  onSaved(card: Card): void
  /** Somebody has deleted it. */
  onGone(): void
}

/** A card, or one part of it, in a panel of the stack, with everything that its sections work with. */
export function CardPanel({ card: opened, item, project, place, onSaved, onGone }: Props) {
  const { cards } = project
  const { subtasks, isKnown, list } = useSubtasks(project, opened.parentTaskId)
  const siblings = opened.parentTaskId ? subtasks : cards
  const found = siblings.find(({ id }) => id === opened.id)
  const keep = (card: Card) =>
    opened.parentTaskId ? list.change(takeSubtask(opened.parentTaskId, card)) : onSaved(card)

  const isGone = opened.parentTaskId !== null && isKnown && !found
  const leave = useEffectEvent(onGone)
  useEffect(() => {
    if (isGone) leave()
  }, [isGone])

  const own = useOwnPlace()
  const detail = useDetail({ card: found ?? opened, item, project, isRoot: place !== undefined, keep })
  return (
    <CardDetailContext value={detail}>
      {item ? (
        <ItemPanel item={item} />
      ) : (
        <>
          <PanelHeader title={cardHeading(detail.card)} />
          <CardScreens {...(place ?? own)} />
        </>
      )}
    </CardDetailContext>
  )
}

interface DetailOptions {
  card: Card
  item: CardItem | null
  project: CardProject
  isRoot: boolean
  keep(card: Card): void
}

function useDetail({ card, item, project, isRoot, keep }: DetailOptions): CardDetail {
  const { editCard: edit, comment, attach, removeAttachments, runAgents } = useProjectAbilities()
  const { pushPanel } = usePanelStack()
  const can = { edit, comment, attach, removeAttachments, runAgents }
  const record = useCardRecord({ card, project, onSaved: keep })
  const checklist = useChecklist(record)
  const files = useCardFiles({
    cardId: card.id,
    project,
    can,
    onCount: (by) => record.amend((now) => ({ attachmentCount: Math.max(0, now.attachmentCount + by) })),
  })
  const documents = useCardDocuments(project, card.id)
  const { run, cancel, ...mission } = useCardMission(record.card, project, can)
  return {
    card: record.card,
    project,
    can,
    save: (changes) => record.change(patchChange(changes, project.members)),
    saveText: record.send,
    checklist,
    files,
    documents,
    // The agent of a card does its subtasks too.
    mission: { ...mission, ...(isRoot && run && { run }), ...(isRoot && cancel && { cancel }) },
    openCard: (other) => pushPanel(cardEntry(other)),
    openItem: (next) => pushPanel(itemEntry(record.card, next)),
    openAttention: (attentionId) => pushPanel(attentionEntry(record.card, attentionId ?? null)),
    item,
  }
}
