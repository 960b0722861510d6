export interface Match {
  score: number
  /** The places in the text of the characters that matched. */
  indices: readonly number[]
}

const WORD_END = /[\s_\-./\\]/

/**
 * The score of a query in a text, both in small letters: its letters stand there in order, the first place of each
 * counts. Null when one is missing. `indices` gets the places.
 */
export function scoreLetters(wanted: string, letters: string, indices?: number[]): number | null {
  if (!wanted) return 0
  let last = -1
  let score = 0
  for (let place = 0; place < wanted.length; place++) {
    const at = letters.indexOf(wanted[place]!, last + 1)
    if (at < 0) return null
    const beginsWord = at === 0 || WORD_END.test(letters[at - 1]!)
    score += beginsWord ? 3 : place > 0 && last === at - 1 ? 2 : 1
    last = at
    indices?.push(at)
  }
  return score + Math.max(0, 10 - (letters.length - wanted.length))
}

/** Finds the letters of a query in a text, in order; null when one is missing. */
export function fuzzyMatch(query: string, text: string): Match | null {
  const indices: number[] = []
  const score = scoreLetters(query.toLowerCase(), text.toLowerCase(), indices)
  return score === null ? null : { score, indices }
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
