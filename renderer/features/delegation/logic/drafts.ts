const MOST_DRAFTS = 100
const MOST_KEY = 300
export const MOST_REPLY = 12_000

export type Drafts = Readonly<Record<string, string>>

export const draftStorageKey = (userId: string, orgSlug: string, wsSlug: string) =>
  `quillon:delegation-drafts:v1:${JSON.stringify([userId, orgSlug, wsSlug])}`

const isDraft = ([key, draft]: [string, unknown]): boolean =>
  key.length < MOST_KEY && typeof draft === 'string' && draft.length <= MOST_REPLY

export function readDrafts(storageKey: string): Drafts {
  try {
    const stored = JSON.parse(sessionStorage.getItem(storageKey) ?? '{}') as Record<string, unknown>
    return Object.fromEntries(Object.entries(stored).filter(isDraft)) as Drafts
  } catch {
    return {}
  }
}

/** The drafts with one more or one less; the one written last is the last to be dropped. */
export function withDraft(drafts: Drafts, key: string, draft: string): Drafts {
  const others = Object.entries(drafts).filter(([name]) => name !== key)
  const kept = draft ? [...others, [key, draft] as const] : others
  return Object.fromEntries(kept.slice(-MOST_DRAFTS))
}

/** False when the browser does not keep them. */
export function writeDrafts(storageKey: string, drafts: Drafts): boolean {
  try {
    if (Object.keys(drafts).length) sessionStorage.setItem(storageKey, JSON.stringify(drafts))
    else sessionStorage.removeItem(storageKey)
    return true
  } catch {
    return false
  }
}
