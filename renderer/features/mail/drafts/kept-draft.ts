import type { MailDraft } from '../../../api/mail-records.ts'
import { keptIn } from '../../../core/kept-copy.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { RECIPIENTS, type RecipientName } from './recipients.ts'

/** What a person writes, as the cloud takes it. */
export type DraftContent = Pick<
  MailDraft,
  'to' | 'cc' | 'bcc' | 'subject' | 'bodyJson' | 'bodyText' | 'includeSignature'
>

const isContent = (value: unknown): value is DraftContent => {
  const { to, cc, bcc, subject, bodyJson, bodyText } = (value ?? {}) as Partial<DraftContent>
  return [to, cc, bcc].every(Array.isArray) && [subject, bodyJson, bodyText].every((text) => typeof text === 'string')
}
/** Outlives a closed window, until it is saved or the person signs out. */
export const keptDraft = (draftId: string) => keptIn<DraftContent, number>('local', `mail.${draftId}`, isContent)

/** With the words that only this computer has, as long as they can't be saved: nobody takes it for empty. */
export const asWritten = (draft: MailDraft) => ({ ...draft, ...keptDraft(draft.id).read()?.text })

/** An answer that was opened and not begun is nobody's draft yet. */
export function isBegun(draft: MailDraft) {
  const { bodyText, attachments } = asWritten(draft)
  return Boolean(bodyText.trim() || attachments.length)
}

/** What is typed in each field of people and is no address yet. The cloud takes addresses alone. */
export type TypedPeople = Record<RecipientName, string>
export const NOBODY_TYPED: TypedPeople = { to: '', cc: '', bcc: '' }
export const isTyped = (typed: TypedPeople) => RECIPIENTS.some((name) => typed[name].trim())

const peopleNameOf = (draftId: string) => `quillon.draft.mail-people.${draftId}` as const
const isPeople = (value: unknown): value is TypedPeople =>
  RECIPIENTS.every((name) => typeof (value as Partial<TypedPeople> | null)?.[name] === 'string')

export const keepTypedPeople = (draftId: string, typed: TypedPeople) =>
  void writeLocalDraft('local', peopleNameOf(draftId), isTyped(typed) ? typed : null)
export const readTypedPeople = (draftId: string) =>
  readLocalDraft('local', peopleNameOf(draftId), isPeople) ?? NOBODY_TYPED
