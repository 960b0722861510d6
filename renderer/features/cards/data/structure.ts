import { useState } from 'react'
import type { CardAiStructure } from '../../../api/card-structure.ts'
import { createCardSubtask, listCardSubtasks, type ChecklistItem } from '../../../api/cards.ts'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { createSaveLine } from '../../../core/save-line.ts'
import { createStore, useStore } from '../../../core/store.ts'
import { useCardDetail } from './card-context.ts'
import type { CardDetailScreen } from '../logic/screens.ts'
import {
  applySteps,
  missingSubtasks,
  newStructure,
  SCREEN_AFTER,
  screenBefore,
  structureAfter,
  type StructureStep,
} from '../logic/structure.ts'
import { useSubtasks } from './subtasks.ts'

/** The part of a proposal that a person has chosen. */
export interface StructureApplyPayload {
  description?: string
  checklist?: Omit<ChecklistItem, 'id'>[]
  /** The steps of the card that go with it. */
  replacedSteps?: readonly string[]
  subtasks?: { title: string; description?: string }[]
}

type Save = (record: CardAiStructure) => Promise<void>

/** Saves one record at a time, and of those that wait only the newest. What a failed save held stays shown. */
export function createStructureSaver() {
  /** What the card doesn't have yet. */
  const draft = createStore<CardAiStructure | null>(null)
  const line = createSaveLine()
  return {
    draft,
    /** `save` rejects after it has told of the failure. */
    save(record: CardAiStructure, save: Save) {
      draft.set(record)
      void line.save(async () => {
        try {
          await save(record)
          draft.set((now) => (now === record ? null : now))
        } catch {
          // It has been told, and the next record holds all that this one did.
        }
      })
    },
    /** Nothing is saved any more once this settles. */
    async end() {
      await line.stop()
      draft.set(null)
    },
  }
}

interface Options {
  screen: CardDetailScreen
  onShow(screen: CardDetailScreen): void
}

/** How far AI has come with structuring the open card: for the three screens on which that happens. */
export function useCardStructure({ screen, onShow }: Options) {
  const t = useText()
  const { card, checklist: steps, columnName, project, save, saveText } = useCardDetail()
  const { addNotification } = useNotifications()
  const { subtasks, list, isLoading } = useSubtasks(project, card.id)
  /** The description on which a proposal rests. */
  const [base, setBase] = useState(card.description)
  const [theirs, setTheirs] = useState<string | null>(null)
  const [saver] = useState(createStructureSaver)
  const draft = useStore(saver.draft)
  const subtaskTitles = subtasks.map(({ title }) => title)
  const stored = card.aiStructure ?? newStructure(card, { subtaskTitles, scopeId: project.scopeId, columnName })

  const take = (step: StructureStep) => {
    // Several steps may be taken before the screen is drawn again.
    const now = saver.draft.get() ?? stored
    const next = structureAfter(now, step)
    if (next !== now) saver.save(next, (record) => save({ aiStructure: record }))
    const target = SCREEN_AFTER[step.type]
    if (target) onShow(target)
  }
  const addSubtasks = async (added: NonNullable<StructureApplyPayload['subtasks']>) => {
    const { orgSlug, wsSlug, projectId } = project
    if (!added.length) return
    try {
      const there = await listCardSubtasks(orgSlug, wsSlug, projectId, card.id)
      // oxlint-disable-next-line no-await-in-loop -- they stand in the order in which they were made
      for (const subtask of missingSubtasks(there, added))
        await createCardSubtask(orgSlug, wsSlug, projectId, card.id, subtask)
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('cardModal.structureError')) })
      throw error
    }
  }
  return {
    /** What AI is told about the card is known. */
    isReady: card.aiStructure !== null || draft !== null || !isLoading,
    /** What the screens show. */
    structure: draft ?? stored,
    /** Somebody has changed the description since: nothing is written over it before the person has chosen. */
    otherDescription: theirs,
    settleDescription() {
      setBase(theirs ?? base)
      setTheirs(null)
    },
    take,
    back: () => onShow(screenBefore(screen, saver.draft.get() ?? stored)),
    /** Writes what was chosen into the card, and ends the structuring. What was written before a failure stays. */
    async apply({ description, checklist, replacedSteps = [], subtasks = [] }: StructureApplyPayload) {
      try {
        if (description) {
          await saveText({ description, baseDescription: theirs ?? base })
          setBase(description)
          setTheirs(null)
        }
        if (checklist?.length) await steps.change(applySteps(checklist, replacedSteps))
        await addSubtasks(subtasks)
        await saver.end()
        await save({ aiStructure: null })
        onShow('card')
        addNotification({ type: 'success', message: t('cardModal.structureApplied') })
      } catch (error) {
        // Each step has told of any other failure.
        if (error instanceof CardDescriptionConflictError) setTheirs(error.currentDescription ?? '')
      }
      list.refresh()
    },
  }
}
