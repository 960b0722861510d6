import type { WizardFraming } from '../../../../api/project-drafts.ts'
import { readLocalDraft, writeLocalDraft } from '../../../../core/local-drafts.ts'

/** More doesn't fit into the browser's storage. */
const MOST_STORED_CHARACTERS = 5_000_000

export const EMPTY_BRIEF: WizardFraming = { name: '', description: '', contextDocuments: [] }

/** What a project says of itself, as the beginning of its brief. */
export const briefOf = ({ name, description }: { name: string; description?: string | null }): WizardFraming => ({
  ...EMPTY_BRIEF,
  name,
  description: description ?? '',
})

/** The brief of a draft that may have been made without a part of it. */
export const wholeBrief = (framing: { [Part in keyof WizardFraming]?: WizardFraming[Part] | null }): WizardFraming => ({
  name: framing.name ?? '',
  description: framing.description ?? '',
  contextDocuments: framing.contextDocuments ?? [],
})

export const newProjectBriefKey = (orgSlug: string, wsSlug: string, projectId: string | null) =>
  `quillon:new-project-brief:${orgSlug}/${wsSlug}/${projectId ?? ''}` as const
type BriefKey = ReturnType<typeof newProjectBriefKey>

function isNewProjectBrief(value: unknown): value is WizardFraming {
  const { name, description, contextDocuments } = (value ?? {}) as Partial<Record<keyof WizardFraming, unknown>>
  return (
    typeof name === 'string' &&
    typeof description === 'string' &&
    Array.isArray(contextDocuments) &&
    contextDocuments.every((document) => typeof document === 'string')
  )
}

const hasContent = ({ name, description, contextDocuments }: WizardFraming) =>
  name.trim() !== '' || description.trim() !== '' || contextDocuments.length > 0

export const readBrief = (key: BriefKey) => readLocalDraft('local', key, isNewProjectBrief)

/** Keeps what was typed so far. What is too long is kept without its documents: an older brief must not come back. */
export function storeBrief(key: BriefKey, brief: WizardFraming) {
  if (!hasContent(brief)) return void writeLocalDraft('local', key, null)
  const size = brief.contextDocuments.reduce((sum, { length }) => sum + length, brief.description.length)
  if (size < MOST_STORED_CHARACTERS && writeLocalDraft('local', key, brief)) return
  if (!writeLocalDraft('local', key, { ...brief, contextDocuments: [] })) writeLocalDraft('local', key, null)
}

/** Whether the cloud took the brief as it was typed, but for the space around its words. */
export const isSameBrief = (stored: WizardFraming, typed: WizardFraming) =>
  stored.name === typed.name.trim() &&
  stored.description === typed.description.trim() &&
  stored.contextDocuments.length === typed.contextDocuments.length &&
  stored.contextDocuments.every((document, at) => document === typed.contextDocuments[at])
