import { createCardSubtask, listCardSubtasks, type Subtask } from '../../../api/cards.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'

export type SubtaskPlace = readonly [orgSlug: string, wsSlug: string, projectId: string, cardId: string]

/** `known` are those that the page shows already. */
export default function sendSubtask(entry: Unsent<string, SubtaskPlace>, known?: readonly Subtask[]): Promise<Subtask> {
  const [at, title] = [entry.at!, entry.input]
  return sendOnce<Subtask>(entry, () => createCardSubtask(...at, { title }), {
    known,
    list: () => listCardSubtasks(...at),
    isIt: (one) => one.title === title,
  })
}
