/*
 * Checks the pure functions behind the routes, with no rendering and no requests. Small builders
 * make sources and routes, so that a case reads as lists of names. The last test covers the merge
 * of two people's changes, where each expected list depends on what was added, removed or moved on
 * either side, and on earlier versions of one's own that may have been saved already.
 */
import { expect, it } from 'vitest'
import type { AiRoute, AiRouteCandidate, AiRoutingCatalogCandidate } from '../../../api/ai-config.ts'
import {
  AI_ROUTING_PURPOSES,
  aiRouteCandidateKey,
  filterRoutingCandidates,
  isDefaultRoutingSource,
  mergeChanges,
  normalizeAiRoutes,
  otherAiRoutes,
  resolveRouteCandidate,
} from './routes.ts'

/**
 * Without a role the field is left out altogether, not set to undefined, as in a route that never
 * named one.
 */
const server = (modelRole: AiRouteCandidate['modelRole']): AiRouteCandidate => ({
  sourceType: 'server',
  id: `server:${modelRole}`,
  ...(modelRole && { modelRole }),
})
/**
 * Both variants share one id, so only the host tells their keys apart.
 */
const local = (hostId?: string): AiRouteCandidate => ({
  sourceType: 'local_desktop',
  id: 'l',
  provider: 'ollama',
  model: 'qwen',
  ...(hostId && { hostId }),
})
const route = (purpose: string, ...candidates: AiRouteCandidate[]): AiRoute => ({
  purpose,
  fallbackMode: 'ordered',
  candidates,
})

it('always names every purpose once, and keeps of a source what names it', () => {
  // Label and status are catalogue data, and the empty `hostId` is falsy: normalizing should drop
  // all three.
  const offered = { ...server('nano'), label: 'Small', status: 'available', hostId: '' }
  // Of the two routes for `economic` the first counts, and `poetry` is not a known purpose.
  const routes = normalizeAiRoutes([route('economic', offered), route('economic'), route('poetry')])
  expect(routes.map(({ purpose }) => purpose)).toEqual(AI_ROUTING_PURPOSES)
  // Index 2 is `economic` in the fixed order of purposes.
  expect(routes[2]!.candidates).toEqual([server('nano')])
  expect(otherAiRoutes([route('economic'), route('poetry')])).toEqual([route('poetry')])
})

it('knows a source again, on one computer or on any', () => {
  expect([local(), local('h1'), server(undefined)].map(aiRouteCandidateKey)).toEqual([
    'local:ollama:qwen:any',
    'local:ollama:qwen:h1',
    'server:main',
  ])
})

it('keeps the source that a purpose falls back on', () => {
  expect(isDefaultRoutingSource('economic', server('nano'))).toBe(true)
  // A missing role counts as `main`, which is also the role for `vision`, as that purpose has no
  // entry of its own.
  expect(isDefaultRoutingSource('vision', server(undefined))).toBe(true)
  expect(isDefaultRoutingSource('image', server('main'))).toBe(false)
  expect(isDefaultRoutingSource('economic', local())).toBe(false)
})

it('finds a source by its words, and says of one that is gone what it was', () => {
  const offered = [{ ...local(), label: 'Qwen 3', sourceLabel: 'Ollama', machineLabel: 'Studio' }]
  const catalog = offered as AiRoutingCatalogCandidate[]
  // The search is trimmed and ignores case, and here it matches the source's label for its origin,
  // not its name.
  expect(filterRoutingCandidates(catalog, '  OLLAMA ')).toHaveLength(1)
  expect(filterRoutingCandidates(catalog, 'gpt')).toHaveLength(0)
  expect(resolveRouteCandidate(local(), catalog, '?').label).toBe('Qwen 3')
  // With no model to show, the label comes from the role; the `?` would be used only if that were
  // missing too.
  expect(resolveRouteCandidate(server('nano'), catalog, '?')).toMatchObject({ label: 'nano', status: 'unavailable' })
})

it('lays what was changed in a purpose over what somebody else has made of it', () => {
  const [nano, any, one, two] = [server('nano'), local(), local('h1'), local('h2')]
  /** What the route is in the end; `own` is what it was at the beginning, and what one has made of it before the last change. */
  const merge = (own: AiRouteCandidate[][], candidates: AiRouteCandidate[], theirs: AiRouteCandidate[]) => {
    const newest = normalizeAiRoutes([route('economic', ...theirs), route('image', server('image'))])
    const merged = mergeChanges(newest, { economic: { own, candidates } })
    // A purpose without a change passes through the merge as it is.
    expect(merged[3]!.candidates).toEqual([server('image')])
    return merged[2]!.candidates
  }
  // One adds, the other removes; one adds, the other moves; both move.
  expect(merge([[any, nano]], [any, nano, one], [nano])).toEqual([nano, one])
  // Own order is unchanged since the beginning, so theirs decides: nano, any, and then the new one
  // at the end.
  expect(merge([[any, nano]], [any, nano, one], [nano, any])).toEqual([nano, any, one])
  expect(merge([[any, nano]], [nano], [any, nano, two])).toEqual([nano, two])
  // Here the own order did change, so it wins over theirs, and what they added follows.
  expect(merge([[any, nano]], [nano, any], [any, nano, two])).toEqual([nano, any, two])
  // Sent again, taken back or moved back after the answer got lost.
  const added = [any, nano, one]
  // `one` is already in their list from the lost save. It appears once, at the place it has there.
  expect(merge([[any, nano]], added, [any, nano, two, one])).toEqual([any, nano, two, one])
  // `one` was in an earlier own version and is missing now, so it counts as taken out. `two` was
  // in none of them and stays.
  expect(merge([[any, nano], added], [any, nano], [any, nano, two, one])).toEqual([any, nano, two])
  // `any` was removed in between and then put back. As one own version lacks it, it counts as
  // added, though the newest list no longer has it.
  expect(merge([[any, nano], [nano]], [nano, any], [nano, two])).toEqual([nano, any, two])
  // The last order equals the first, but differs from the version in between that may have been
  // saved, so it still counts as a move.
  expect(
    merge(
      [
        [any, nano],
        [nano, any],
      ],
      [any, nano],
      [nano, any],
    ),
  ).toEqual([any, nano])
})
