import { differences } from './differences.ts'

const WORD = /[\p{L}\p{N}]+|[^\s\p{L}\p{N}]/gu

function wordsIn(element: Element) {
  const words: { node: Node; start: number; end: number; word: string }[] = []
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode())
    for (const { 0: word, index } of node.textContent!.matchAll(WORD))
      words.push({ node, start: index, end: index + word.length, word })
  return words
}

/** The ranges of the words that the other text lacks. Words that follow each other share one. */
function rangesOf(words: ReturnType<typeof wordsIn>, isOwn: readonly boolean[]): Range[] {
  const ranges: Range[] = []
  for (const [at, { node, start, end }] of words.entries()) {
    if (!isOwn[at]) continue
    if (!isOwn[at - 1]) {
      const range = document.createRange()
      range.setStart(node, start)
      ranges.push(range)
    }
    ranges.at(-1)!.setEnd(node, end)
  }
  return ranges
}

/** Where the words of two texts differ as people read them. Texts of the same words differ as a whole: in their form. */
export function differingWords(mine: Element, theirs: Element): { mine: Range[]; theirs: Range[] } {
  const [ours, others] = [wordsIn(mine), wordsIn(theirs)]
  const found = differences(
    ours.map(({ word }) => word),
    others.map(({ word }) => word),
  )
  const isForm = ![...found.mine, ...found.theirs].includes(true)
  return {
    mine: rangesOf(ours, isForm ? ours.map(() => true) : found.mine),
    theirs: rangesOf(others, isForm ? others.map(() => true) : found.theirs),
  }
}

const NAME = 'quillon-difference'

/** Paints ranges without touching the text: it may be anybody's. */
export function highlight(ranges: readonly Range[]): () => void {
  // Highlights are missing in tests without a browser.
  const all = globalThis.CSS?.highlights as HighlightRegistry | undefined
  if (!all) return () => {}
  const shared = all.get(NAME) ?? new Highlight()
  all.set(NAME, shared)
  for (const range of ranges) shared.add(range)
  return () => {
    for (const range of ranges) shared.delete(range)
  }
}
