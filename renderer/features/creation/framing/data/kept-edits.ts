import { readLocalDraft, writeLocalDraft } from '../../../../core/local-drafts.ts'

const keyOf = (draftId: string, part: string) => `quillon:framing-edit:${draftId}/${part}`

/**
 * What a person has changed of a draft and not sent yet. It outlives a reload, and counts only as long as the cloud has
 * what it was made from.
 */
export function readEdit<Value>(draftId: string, part: 'answers' | 'brief' | 'roadmap', base: unknown) {
  const isCurrent = (kept: unknown): kept is { base: string; value: Value } =>
    typeof kept === 'object' && kept !== null && (kept as { base?: unknown }).base === JSON.stringify(base)
  return readLocalDraft('session', keyOf(draftId, part), isCurrent)?.value ?? null
}

export const keepEdit = (draftId: string, part: 'answers' | 'brief' | 'roadmap', base: unknown, value: unknown) =>
  writeLocalDraft('session', keyOf(draftId, part), { base: JSON.stringify(base), value })

export const forgetEdit = (draftId: string, part: 'answers' | 'brief' | 'roadmap') =>
  writeLocalDraft('session', keyOf(draftId, part), null)
