import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { RECIPIENTS, type RecipientName } from './recipients.ts'

/** What a person writes, as the cloud takes it. */
export interface DraftContent {
  to: string[]
  cc: string[]
  bcc: string[]
  subject: string
  bodyJson: string
  bodyText: string
  includeSignature: boolean
}

/** A text that the cloud does not have yet, with the revision that it started from. */
export interface KeptDraft {
  content: DraftContent
  revision: number
  /** What the cloud was handed without an answer. */
  unanswered: string[]
}

const nameOf = (draftId: string) => `quillon.draft.mail.${draftId}` as const

const isKept = (value: unknown): value is KeptDraft => {
  const { content, revision, unanswered } = (value ?? {}) as Partial<KeptDraft>
  const { to, cc, bcc, subject, bodyJson, bodyText } = content ?? {}
  return (
    [to, cc, bcc, unanswered].every(Array.isArray) &&
    [subject, bodyJson, bodyText].every((text) => typeof text === 'string') &&
    typeof revision === 'number'
  )
}

/** Outlives a closed window, until it is saved or the person signs out. */
export const keepDraft = (draftId: string, kept: KeptDraft | null) =>
  void writeLocalDraft('local', nameOf(draftId), kept)
export const readKeptDraft = (draftId: string) => readLocalDraft('local', nameOf(draftId), isKept)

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
