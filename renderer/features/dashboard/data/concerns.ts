/** What the home reads that is large, or takes many requests. The rest is read again whatever happens. */
type Heavy = 'documents' | 'portfolio' | 'roadmaps'

/** By the kind of record that an event tells of: what of it may have changed. */
const CONCERNS = new Map<string | undefined, readonly Heavy[]>([
  ['briefing', []],
  ['card', ['portfolio', 'roadmaps']],
  ['decision', []],
  ['document', ['documents']],
  ['mission', ['portfolio', 'roadmaps']],
  ['run', []],
  ['standing_order', []],
  ['todo', []],
])

/** A kind that nobody knows here, or none, may concern everything. */
export const mayConcern = (kind: string | undefined, part: Heavy) => CONCERNS.get(kind)?.includes(part) ?? true
