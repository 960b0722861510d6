import { fetchPellProactivity, type PellProactivitySnapshot } from '../../../../api/pell-follow-up.ts'
import type { ChatPlace } from '../../contract.ts'

/** The two lists of which a snapshot has the first page. */
const LISTS = {
  initiatives: { next: 'nextInitiativesCursor', after: 'afterInitiative' },
  watches: { next: 'nextWatchesCursor', after: 'afterWatch' },
} as const
export type FollowUpList = keyof typeof LISTS

export const nextCursorOf = (snapshot: PellProactivitySnapshot, list: FollowUpList) => snapshot[LISTS[list].next]

/** The snapshot with one more page of a list at its end. */
export function withPage(
  snapshot: PellProactivitySnapshot,
  page: PellProactivitySnapshot,
  list: FollowUpList,
): PellProactivitySnapshot {
  const { next } = LISTS[list]
  const { [next]: _, ...rest } = snapshot
  const known = new Set(snapshot[list].map(({ id }) => id))
  const more = (page[list] as { id: string }[]).filter(({ id }) => !known.has(id))
  return { ...rest, [list]: [...snapshot[list], ...more], ...(page[next] && { [next]: page[next] }) }
}

export const readPage = (
  { orgSlug, wsSlug }: ChatPlace,
  list: FollowUpList,
  cursor: string,
  signal?: AbortSignal,
): Promise<PellProactivitySnapshot> =>
  fetchPellProactivity(orgSlug, wsSlug, { [LISTS[list].after]: cursor, ...(signal && { signal }) })

/** Goes on until as much is there as was shown before: reading anew takes nothing away from the reader. */
export async function readAsFar(
  place: ChatPlace,
  first: PellProactivitySnapshot,
  shown: PellProactivitySnapshot | undefined,
  signal?: AbortSignal,
): Promise<PellProactivitySnapshot> {
  let whole = first
  for (const list of ['initiatives', 'watches'] as const) {
    const used = new Set<string>()
    while (whole[list].length < (shown?.[list].length ?? 0)) {
      const cursor = nextCursorOf(whole, list)
      if (!cursor || used.has(cursor)) break
      used.add(cursor)
      whole = withPage(whole, await readPage(place, list, cursor, signal), list)
    }
  }
  return whole
}
