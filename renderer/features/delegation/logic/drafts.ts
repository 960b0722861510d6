/*
 * Keeps unsent replies in session storage, one record for each user and workspace. `withDraft`
 * limits their number on writing, while `readDrafts` leaves out entries whose key or text is too
 * long.
 */
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

const MOST_DRAFTS = 100
const MOST_KEY = 300
export const MOST_REPLY = 12_000

export type Drafts = Readonly<Record<string, string>>

/**
 * As a JSON array the three parts can't run into each other, whatever characters they hold.
 */
export const draftStorageKey = (userId: string, orgSlug: string, wsSlug: string) =>
  `quillon:delegation-drafts:v1:${JSON.stringify([userId, orgSlug, wsSlug])}` as const
type DraftKey = ReturnType<typeof draftStorageKey>

const isDraft = ([key, draft]: [string, unknown]): boolean =>
  key.length < MOST_KEY && typeof draft === 'string' && draft.length <= MOST_REPLY

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

export const readDrafts = (storageKey: DraftKey): Drafts =>
  Object.fromEntries(Object.entries(readLocalDraft('session', storageKey, isRecord) ?? {}).filter(isDraft)) as Drafts

/** The drafts with one more or one less; the one written last is the last to be dropped. */
export function withDraft(drafts: Drafts, key: string, draft: string): Drafts {
  // Taking the key out first puts a rewritten draft at the end, so the cut below drops the oldest.
  // This relies on insertion order, which whole-number keys would not keep.
  const others = Object.entries(drafts).filter(([name]) => name !== key)
  const kept = draft ? [...others, [key, draft] as const] : others
  return Object.fromEntries(kept.slice(-MOST_DRAFTS))
}

/** False when the browser does not keep them. */
export const writeDrafts = (storageKey: DraftKey, drafts: Drafts): boolean =>
  writeLocalDraft('session', storageKey, Object.keys(drafts).length ? drafts : null)
