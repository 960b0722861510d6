import { expect, it } from 'vitest'
import type { AiRoute, AiRouteCandidate, AiRoutingCatalogCandidate } from '../../../api/ai-config.ts'
import {
  AI_ROUTING_PURPOSES,
  aiRouteCandidateKey,
  filterRoutingCandidates,
  isDefaultRoutingSource,
  normalizeAiRoutes,
  otherAiRoutes,
  resolveRouteCandidate,
  withChanges,
} from './routes.ts'

const server = (modelRole: AiRouteCandidate['modelRole']): AiRouteCandidate => ({
  sourceType: 'server',
  id: `server:${modelRole}`,
  ...(modelRole && { modelRole }),
})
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
  const offered = { ...server('nano'), label: 'Small', status: 'available', hostId: '' }
  const routes = normalizeAiRoutes([route('economic', offered), route('economic'), route('poetry')])
  expect(routes.map(({ purpose }) => purpose)).toEqual(AI_ROUTING_PURPOSES)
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
  expect(isDefaultRoutingSource('vision', server(undefined))).toBe(true)
  expect(isDefaultRoutingSource('image', server('main'))).toBe(false)
  expect(isDefaultRoutingSource('economic', local())).toBe(false)
})

it('finds a source by its words, and says of one that is gone what it was', () => {
  const offered = [{ ...local(), label: 'Qwen 3', sourceLabel: 'Ollama', machineLabel: 'Studio' }]
  const catalog = offered as AiRoutingCatalogCandidate[]
  expect(filterRoutingCandidates(catalog, '  OLLAMA ')).toHaveLength(1)
  expect(filterRoutingCandidates(catalog, 'gpt')).toHaveLength(0)
  expect(resolveRouteCandidate(local(), catalog, '?').label).toBe('Qwen 3')
  expect(resolveRouteCandidate(server('nano'), catalog, '?')).toMatchObject({ label: 'nano', status: 'unavailable' })
})

it('replaces only the purposes that were changed', () => {
  const theirs = normalizeAiRoutes([route('economic', server('nano')), route('image', server('image'))])
  const saved = withChanges(theirs, { economic: [local(), server('nano')] })
  expect(saved[2]!.candidates).toHaveLength(2)
  expect(saved[3]!.candidates).toEqual([server('image')])
})
