import { partsOf } from '../markdown/parser.ts'

/** Beyond that many comparisons, all between the first and the last difference counts as different. */
const MOST_COMPARED = 4_000_000

/** Which entries of each list the other one lacks, as few as it takes. */
export function differences(
  mine: readonly string[],
  theirs: readonly string[],
): { mine: boolean[]; theirs: boolean[] } {
  let start = 0
  while (start < mine.length && mine[start] === theirs[start]) start++
  let [mineEnd, theirsEnd] = [mine.length, theirs.length]
  while (mineEnd > start && theirsEnd > start && mine[mineEnd - 1] === theirs[theirsEnd - 1]) {
    mineEnd--
    theirsEnd--
  }
  const result = {
    mine: mine.map((_, at) => at >= start && at < mineEnd),
    theirs: theirs.map((_, at) => at >= start && at < theirsEnd),
  }
  const width = theirsEnd - start + 1
  const height = mineEnd - start + 1
  if (width * height > MOST_COMPARED) return result
  /** How much is alike from each pair of places to the end. */
  const alike = new Uint32Array(width * height)
  for (let y = height - 2; y >= 0; y--)
    for (let x = width - 2; x >= 0; x--)
      alike[y * width + x] =
        mine[start + y] === theirs[start + x]
          ? alike[(y + 1) * width + x + 1]! + 1
          : Math.max(alike[(y + 1) * width + x]!, alike[y * width + x + 1]!)
  let [y, x] = [0, 0]
  while (y < height - 1 && x < width - 1) {
    if (mine[start + y] === theirs[start + x]) {
      result.mine[start + y++] = false
      result.theirs[start + x++] = false
    } else if (alike[(y + 1) * width + x]! >= alike[y * width + x + 1]!) y++
    else x++
  }
  return result
}

/** The paragraphs, entries of lists and other parts of a markdown text; the lines of any other. */
function blocksOf(text: string, isPlain: boolean): string[] {
  if (isPlain) return text.split(/(?<=\n)/)
  const blocks: string[] = []
  for (const token of partsOf(text).tokens) {
    if (token.type === 'space') blocks.push((blocks.pop() ?? '') + token.raw)
    else if (token.type === 'list') blocks.push(...(token['items'] as { raw: string }[]).map(({ raw }) => raw))
    else blocks.push(token.raw)
  }
  return blocks
}

export interface Passage {
  mine: string
  theirs: string
}

/** Where two texts say something else, each with all that lies between two parts that are alike. */
export function passagesOf(mine: string, theirs: string, isPlain: boolean): Passage[] {
  const [ours, others] = [blocksOf(mine, isPlain), blocksOf(theirs, isPlain)]
  const found = differences(
    ours.map((block) => block.trim()),
    others.map((block) => block.trim()),
  )
  const passages: Passage[] = []
  let [y, x] = [0, 0]
  while (y < ours.length || x < others.length) {
    const passage = { mine: '', theirs: '' }
    while (found.mine[y]) passage.mine += ours[y++]!
    while (found.theirs[x]) passage.theirs += others[x++]!
    if (passage.mine.trim() || passage.theirs.trim()) passages.push(passage)
    y++
    x++
  }
  return passages
}
