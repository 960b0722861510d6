export interface Match {
  score: number
  /** The places in the text of the characters that matched. */
  indices: readonly number[]
}

const WORD_END = /[\s_\-./\\]/

/** Finds the letters of a query in a text, in order; null when one is missing. */
export function fuzzyMatch(query: string, text: string): Match | null {
  const wanted = query.toLowerCase()
  const letters = text.toLowerCase()
  if (wanted.length === 0) return { score: 0, indices: [] }
  const indices: number[] = []
  let score = 0
  for (let at = 0; at < letters.length && indices.length < wanted.length; at++) {
    if (letters[at] !== wanted[indices.length]) continue
    const beginsWord = at === 0 || WORD_END.test(letters[at - 1]!)
    score += beginsWord ? 3 : indices.at(-1) === at - 1 ? 2 : 1
    indices.push(at)
  }
  if (indices.length < wanted.length) return null
  return { score: score + Math.max(0, 10 - (letters.length - wanted.length)), indices }
}

/** Cuts a text into runs, each matched letter a run of its own. */
export function highlightSegments(text: string, indices: readonly number[]) {
  const segments: { text: string; highlight: boolean }[] = []
  let end = 0
  const addPlain = (until: number) => {
    if (until > end) segments.push({ text: text.slice(end, until), highlight: false })
  }
  for (const at of indices) {
    addPlain(at)
    segments.push({ text: text.slice(at, at + 1), highlight: true })
    end = at + 1
  }
  addPlain(text.length)
  return segments
}
