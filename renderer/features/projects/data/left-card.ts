import { text } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { copyAction } from '../../../ui/behaviour/copy-action.ts'

const isText = (value: unknown) => typeof value === 'string'

/** The card that somebody was writing in a column that is gone: no form shows it any more, so its writer gets it here. */
export function leftCard(columnId: string): NewToast | undefined {
  const fields = [`new-card:${columnId}:title`, `new-card:${columnId}:description`, `list-card:${columnId}`] as const
  const words = fields
    .flatMap((field) => readLocalDraft('session', `quillon.draft.${field}`, isText) ?? [])
    .join('\n\n')
  if (!words.trim()) return undefined
  for (const field of fields) writeLocalDraft('session', `quillon.draft.${field}`, null)
  return { type: 'warning', message: text('column.goneWithCard'), action: copyAction(() => words), stays: true }
}
