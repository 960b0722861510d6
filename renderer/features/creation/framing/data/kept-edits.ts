import { readLocalDraft, writeLocalDraft } from '../../../../core/local-drafts.ts'

type Part = 'answers' | 'brief' | 'documents' | 'roadmap'

const keyOf = (draftId: string, part: Part) => `quillon:framing-edit:${draftId}/${part}` as const

/**
 * What a person has changed of a draft and not sent yet. It outlives a reload, and counts only as long as the cloud has
 * what it was made from.
 */
export function readEdit<Value>(draftId: string, part: Part, base: unknown) {
  const isCurrent = (kept: unknown): kept is { base: string; value: Value } =>
    typeof kept === 'object' && kept !== null && (kept as { base?: unknown }).base === JSON.stringify(base)
  return readLocalDraft('session', keyOf(draftId, part), isCurrent)?.value ?? null
}

export const forgetEdit = (draftId: string, part: Part) => writeLocalDraft('session', keyOf(draftId, part), null)

/** What is too long is not kept: an older edit must not come back in its place. */
export function keepEdit(draftId: string, part: Part, base: unknown, value: unknown) {
  if (!writeLocalDraft('session', keyOf(draftId, part), { base: JSON.stringify(base), value }))
    forgetEdit(draftId, part)
}
