import { expect, it } from 'vitest'
import type { Scope, ScopeView } from '../../../api/scopes.ts'
import { findPlace, type KnownPlaces } from './address.ts'

const scope = (id: string, isDefault = false): Scope => ({ id, projectId: 'p', name: id, isDefault, type: 'kanban' })
const view = (id: string, scopeId: string, isDefault = false): ScopeView => ({
  id,
  scopeId,
  isDefault,
  name: id,
  type: 'board',
  settings: {},
})
const places: KnownPlaces = {
  scopes: [scope('other'), scope('main', true)],
  views: [view('o1', 'other'), view('o2', 'other', true), view('m1', 'main', true), view('m2', 'main')],
  firstModule: null,
}

/** `module scope view`, and behind an arrow what changes in the address. */
function lead(address: string, known: Partial<KnownPlaces> = {}) {
  const found = findPlace(new URLSearchParams(address), { ...places, ...known })
  const changes = Object.entries(found.correction ?? {}).map(([name, value]) => `${name}=${value}`)
  return [
    [found.module, found.scope?.id, found.view?.id].join(' '),
    ...(changes.length ? [`-> ${changes.join(' ')}`] : []),
  ].join(' ')
}

it.each([
  ['', 'tasks main m1 -> scope=main'],
  ['projectPanel=duplicate', 'tasks main m1 -> scope=main'],
  ['scope=other', 'tasks other o2'],
  ['scope=main&view=m2', 'tasks main m2'],
  ['scope=main&view=m2&card=c&projectPanel=duplicate', 'tasks main m2'],
  ['view=o1', 'tasks other o1 -> scope=other'],
  ['scope=main&view=o1', 'tasks main m1 -> scope=main view=m1'],
  ['scope=other&view=gone', 'tasks other o1 -> scope=other view=o1'],
  ['scope=gone&view=m2', 'tasks main m1 -> scope=main view=null'],
  ['scope=gone&view=roadmap', 'roadmap main m1 -> scope=null'],
  ['view=documents&scope=other', 'documents other o2'],
  ['scope=other&view=tasks', 'tasks other o2'],
  ['board=1', 'tasks main m1 -> board=null scope=main'],
  ['card=c', 'tasks main m1'],
  ['setup=ai&view=roadmap', 'tasks main m1'],
])('reads where %j leads', (address, place) => expect(lead(address)).toBe(place))

it('opens a case on its own part, and a project without boards on the overview', () => {
  expect(lead('', { firstModule: 'messages' })).toBe('messages main m1 -> view=messages')
  expect(lead('scope=other', { firstModule: 'messages' })).toBe('tasks other o2')
  expect(lead('', { scopes: [], views: [] })).toBe('overview  ')
  expect(lead('scope=main', { views: [] })).toBe('tasks main ')
})

it('lets people go on where they were only from an address that says nothing at all', () => {
  const back = (address: string, left = 'scope=other&view=o1') => lead(address, { left: new URLSearchParams(left) })
  expect(back('')).toBe('tasks other o1 -> scope=other view=o1')
  expect(back('appPanel=x', 'view=roadmap')).toBe('roadmap main m1 -> view=roadmap')
  expect(back('', 'scope=gone&view=o1')).toBe('tasks main m1 -> scope=main view=null')
  expect(back('projectPanel=duplicate')).toBe('tasks main m1 -> scope=main')
  expect(back('scope=main')).toBe('tasks main m1')
})
