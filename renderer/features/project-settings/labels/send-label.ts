/*
 * Creates one queued label through sendOnce, which also gets a way to list the project's labels
 * and a test for recognising this one.
 */
import { createProjectLabel, listProjectLabels } from '../../../api/project-settings.ts'
import { sendOnce } from '../../../ui/forms/made-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'

export type LabelPlace = readonly [orgSlug: string, wsSlug: string, projectId: string]
export interface TypedLabel {
  name: string
  color: string
}

export default function sendLabel(entry: Unsent<TypedLabel, LabelPlace>) {
  const [at, label] = [entry.at!, entry.input]
  return sendOnce(entry, () => createProjectLabel(...at, label), {
    list: () => listProjectLabels(...at),
    // The name alone decides: the same name in another colour counts as this label.
    isIt: ({ name }) => name === label.name,
  })
}
