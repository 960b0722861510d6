/** What the home reads that is large, or takes many requests. The dashboard itself is read again whatever happens. */
type Heavy = 'documents' | 'portfolio' | 'roadmaps' | 'supporting'

/** By the kind of record that an event tells of: what of it may have changed. */
const CONCERNS = new Map<string | undefined, readonly Heavy[]>([
  ['briefing', ['supporting']],
  ['card', ['portfolio', 'roadmaps', 'supporting']],
  ['decision', ['supporting']],
  ['document', ['documents']],
  ['mission', ['portfolio', 'roadmaps', 'supporting']],
  ['run', ['supporting']],
  ['standing_order', ['supporting']],
  ['todo', []],
])

/** A kind that nobody knows here, or none, may concern everything. */
export const mayConcern = (kind: string | undefined, part: Heavy) => CONCERNS.get(kind)?.includes(part) ?? true
