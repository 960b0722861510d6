/*
 * Creates, recolours and deletes the labels of a project, and keeps the cards in step when a label
 * goes. The cloud is asked first and the lists change after it has answered. Recolouring and
 * deleting report a failure through complain and then resolve all the same, whereas creating
 * rejects to its caller. Without the right to edit the project there are no operations at all.
 */
import type { Card } from '../../../api/cards.ts'
import {
  createProjectLabel,
  deleteProjectLabel,
  listProjectLabels,
  type ProjectLabel,
  updateProjectLabel,
} from '../../../api/project-settings.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { compareNames } from '../../../core/names.ts'
import type { TextKey } from '../../../core/texts.ts'
import { newestIn, removeOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import { drop, put, replace } from '../logic/list-changes.ts'
import type { LabelOperations } from '../page-context.ts'
import type { ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'

interface LabelDesk {
  id: ProjectId
  lists: ProjectLists
  can: ProjectAbilities
  complain(message: string): void
}

const byName = (labels: readonly ProjectLabel[]) => labels.toSorted((a, b) => compareNames(a.name, b.name))

/**
 * Cards without the label keep their identity; the others are copied with the id taken out.
 */
const withoutLabel = (labelId: string) => (cards: readonly Card[]) =>
  cards.map((card) =>
    card.labelIds.includes(labelId) ? { ...card, labelIds: card.labelIds.filter((id) => id !== labelId) } : card,
  )

export function labelOperations({ id, lists, can, complain }: LabelDesk): LabelOperations {
  if (!can.editProject) return {}
  const at = [id.orgSlug, id.wsSlug, id.projectId] as const
  const { labels, cards } = lists
  const saying = async (fallback: TextKey, work: () => Promise<void>) => {
    try {
      await work()
    } catch (error) {
      complain(safeErrorMessage(error, text(fallback)))
      // Thrown on although both callers catch it: the work has stopped by then, and the lists
      // below the failed call stay unchanged.
      throw error
    }
  }
  return {
    /** Its line says what failed. */
    async createLabel(name, color, attempt) {
      const trimmed = name.trim()
      // A name of nothing but spaces resolves without sending.
      if (!trimmed) return
      const wanted = { name: trimmed, color }
      // A label already in the cloud is recognised by its exact trimmed name, so the name sent
      // must be the trimmed one too.
      const label = await sendOnce(attempt, () => createProjectLabel(...at, wanted), {
        list: () => listProjectLabels(...at),
        isIt: (one) => one.name === trimmed,
      })
      // Sorted again, because put knows nothing of names.
      labels.change((all) => byName(put(label)(all)))
    },
    recolorLabel: (labelId, color) =>
      saying('api.labels.updateError', async () =>
        labels.change(replace(await sendAgainIfLost(() => updateProjectLabel(...at, labelId, { color })))),
      ).catch(() => {}),
    deleteLabel: (labelId) =>
      saying('api.labels.deleteError', async () => {
        await removeOnce(
          labelId,
          () => deleteProjectLabel(...at, labelId),
          newestIn(labels, () => listProjectLabels(...at)),
        )
        labels.change(drop(labelId))
        // Otherwise cards would go on naming a label that no list holds.
        cards.change(withoutLabel(labelId))
      }).catch(() => {}),
  }
}
