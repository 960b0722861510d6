import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'

export type AiModelTier = NonNullable<AiModelCatalogEntry['tier']>
/** The jobs that a model can have. */
export type AiModelSlot = 'main' | 'fast' | 'economic' | 'image' | 'transcription'

/** Settles between models released on the same day. */
export const AI_MODEL_TIER_ORDER: readonly AiModelTier[] = ['premium', 'standard', 'fast', 'economic', 'specialized']

/** For each job the tiers that suit it, best first; those of one group suit it alike. */
export const AI_MODEL_SLOT_TIER_GROUPS: Record<AiModelSlot, readonly (readonly AiModelTier[])[]> = {
  main: [['standard'], ['premium'], ['fast']],
  fast: [['fast', 'economic'], ['standard']],
  economic: [['economic'], ['fast']],
  image: [['standard', 'fast'], ['premium'], ['economic']],
  transcription: [['standard'], ['economic']],
}
const KIND_OF_SLOT: Record<AiModelSlot, string> = {
  main: 'text',
  fast: 'text',
  economic: 'text',
  image: 'image',
  transcription: 'transcription',
}

const DAY_MS = 86_400_000

/** A model without a readable date is older than all others. */
function modelReleaseDay({ releasedAt }: Pick<AiModelCatalogEntry, 'releasedAt'>): number {
  const time = Date.parse(releasedAt ?? '')
  return Number.isNaN(time) ? -Infinity : Math.floor(time / DAY_MS)
}

const rankOf = ({ tier }: AiModelCatalogEntry) => (tier ? AI_MODEL_TIER_ORDER.indexOf(tier) : -1)

/** Puts the newest first. */
export function compareModelsByReleaseThenTier(one: AiModelCatalogEntry, other: AiModelCatalogEntry): number {
  const [day, otherDay] = [modelReleaseDay(one), modelReleaseDay(other)]
  if (day !== otherDay) return day > otherDay ? -1 : 1
  return rankOf(one) - rankOf(other) || one.modelId.localeCompare(other.modelId)
}

/** The approved model to recommend for a job; none where nothing suits it. */
export function pickDefaultModelForSlot(
  entries: readonly AiModelCatalogEntry[],
  slot: AiModelSlot,
): AiModelCatalogEntry | null {
  const approved = entries
    .filter(({ status, kind }) => status === 'approved' && kind === KIND_OF_SLOT[slot])
    .toSorted(compareModelsByReleaseThenTier)
  for (const group of AI_MODEL_SLOT_TIER_GROUPS[slot]) {
    const found = approved.find(({ tier }) => tier !== undefined && group.includes(tier))
    if (found) return found
  }
  return null
}

/** What waits for an approval and is newer than everything approved of its kind. */
export function listNewerPendingModels(
  entries: readonly AiModelCatalogEntry[],
  kinds: readonly string[],
): AiModelCatalogEntry[] {
  const newest = new Map<string, number>()
  for (const entry of entries)
    if (entry.status === 'approved')
      newest.set(entry.kind, Math.max(newest.get(entry.kind) ?? -Infinity, modelReleaseDay(entry)))
  return entries
    .filter((entry) => entry.status === 'pending' && kinds.includes(entry.kind))
    .filter((entry) => modelReleaseDay(entry) > (newest.get(entry.kind) ?? -Infinity))
    .toSorted(compareModelsByReleaseThenTier)
}

/** Making one takes far longer than using it, and a list needs the same for every row. */
const months = new Map<string, Intl.DateTimeFormat>()

/** "Mar 2026"; null without a readable date. */
export function formatModelReleaseMonth(releasedAt: string | null | undefined, locale: string): string | null {
  const time = Date.parse(releasedAt ?? '')
  if (!releasedAt || Number.isNaN(time)) return null
  // A date alone names that day everywhere, and not midnight in Greenwich.
  const timeZone = /^\d{4}-\d{2}(-\d{2})?$/.test(releasedAt) ? 'UTC' : undefined
  const key = `${locale} ${timeZone}`
  const month =
    months.get(key) ??
    new Intl.DateTimeFormat(locale, { month: 'short', year: 'numeric', ...(timeZone && { timeZone }) })
  months.set(key, month)
  return month.format(time)
}
