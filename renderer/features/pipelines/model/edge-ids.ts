/*
 * Turns canvas nodes and links into string ids and back, so that a link can be recovered from its
 * id alone. Writing and parsing must change together.
 */
import { END_STEP_INDEX, START_STEP_INDEX, type Branch, type Link } from './links.ts'

const START_NODE = '__start__'
const END_NODE = '__end__'

export const nodeIdOf = (index: number) =>
  index === START_STEP_INDEX ? START_NODE : index === END_STEP_INDEX ? END_NODE : String(index)
export const indexOfNode = (id: string) =>
  id === START_NODE ? START_STEP_INDEX : id === END_NODE ? END_STEP_INDEX : Number(id)

/** A link's name on the canvas. It holds the whole link, so nothing else has to travel with it. */
export function edgeIdOf({ from, branch, to }: Link): string {
  if (branch === 'start') return `e-start-${to}`
  if (branch === 'next') return to === END_STEP_INDEX ? `e-${from}-end` : `e${from}-${to}`
  // From step 2, branch `true`, to the end gives `e2-true-end`, which the third form below reads
  // back.
  return `e${from}-${branch}-${to === END_STEP_INDEX ? 'end' : to}`
}

/**
 * A new branch has to be added here by hand, or its ids are not recognised and parse to
 * `undefined`.
 */
const FORMS = [
  /^e-(?<branch>start)-(?<to>\d+)$/,
  /^e-(?<from>\d+)-(?<to>end)$/,
  /^e(?<from>\d+)-(?:(?<branch>true|false|loop|done|approved|rejected)-(?<to>\d+|end)|(?<next>\d+))$/,
]

export function parseBranchEdgeId(id: string): Link | undefined {
  const parts = FORMS.map((form) => form.exec(id)?.groups).find(Boolean)
  if (!parts) return undefined
  const to = parts['to'] ?? parts['next']
  return {
    from: Number(parts['from'] ?? START_STEP_INDEX),
    branch: (parts['branch'] ?? 'next') as Branch,
    to: to === 'end' ? END_STEP_INDEX : Number(to),
  }
}
