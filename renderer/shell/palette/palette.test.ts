import { describe, expect, it } from 'vitest'
import type { Project } from '../../api/projects.ts'
import { text } from '../../core/i18n.ts'
import { buildEntries, projectEntries, type PaletteContext } from './build-entries.ts'
import { fuzzyMatch, highlightSegments } from './fuzzy.ts'
import { parsePaletteQuery } from './query.ts'
import { groupEntries, rankEntries } from './rank.ts'

it.each([
  ['pr', 'Projects', 9, [0, 1]],
  ['set', 'Settings', 12, [0, 1, 2]],
  ['set', 'Workspace settings', 3, [4, 8, 12]],
  ['ab', 'a-b', 15, [0, 2]],
  ['', 'anything', 0, []],
])('scores %j in %j with %d', (query, name, score, indices) => {
  expect(fuzzyMatch(query, name)).toEqual({ score, indices })
})

it('finds nothing when a letter is missing, and marks each letter that matched', () => {
  expect(fuzzyMatch('abc', 'ab')).toBeNull()
  expect(highlightSegments('Plan', [0, 2])).toEqual([
    { text: 'P', highlight: true },
    { text: 'l', highlight: false },
    { text: 'a', highlight: true },
    { text: 'n', highlight: false },
  ])
})

it.each([
  ['/Board', { mode: 'slash', search: 'board' }],
  ['/board ', { mode: 'views', viewType: 'board', search: '' }],
  ['  /Board Road Map ', { mode: 'views', viewType: 'board', search: 'road map' }],
  ['/stats ', { mode: 'slash', search: 'stats' }],
  [' Road ', { mode: 'search', search: 'road' }],
])('reads %j', (input, query) => {
  expect(parsePaletteQuery(input)).toEqual(query)
})

const project = (id: string, name: string) => ({ id, name }) as Project
const view = (id: string, type: string, name: string) => ({ id, scopeId: 's', type, name })
const projects = [project('1', 'Alpha'), project('2', 'Beta')]
const structure = new Map([
  ['1', { scopes: [{ id: 's', name: 'Delivery' }], views: [view('v', 'board', 'Wall'), view('w', 'list', 'Rows')] }],
])
const context = {
  t: text,
  wsBase: '/o/a/w/b',
  projects,
  projectRows: projectEntries('/o/a/w/b', projects, structure as never),
  favourites: new Set(['2']),
  recent: [{ path: '/x', projectId: '1', projectName: 'Alpha', viewName: 'Wall', timestamp: 0 }],
  commands: [{ id: 'invite', title: 'common.retry', to: 'team?panel=invite' }],
  canCreate: false,
  destinations: [{ id: 'nav-settings', to: '/settings', label: 'settings.title', icon: () => null, words: 'profil' }],
  logout() {},
} as unknown as PaletteContext

const list = (input: string, more: Partial<PaletteContext> = {}) => {
  const query = parsePaletteQuery(input)
  return groupEntries(rankEntries(buildEntries({ ...context, ...more }, query), query.search))
}
const ids = (input: string, more?: Partial<PaletteContext>) =>
  list(input, more).flatMap(({ entries }) => entries.map(({ id }) => id))

describe('the rows', () => {
  it('begin with recent places and favourites, then projects with their views, pages and actions', () => {
    expect(ids('').slice(0, 6)).toEqual(['recent-/x', 'fav-2', 'project-1', 'view-v', 'view-w', 'project-2'])
    expect(ids('').slice(-2)).toEqual(['command-invite', 'action-logout'])
    expect(list('try again')[0]!.entries[0]).toMatchObject({ action: { to: '/o/a/w/b/team?panel=invite' } })
  })
  it('are views of one type after a command', () => {
    expect(ids('/board ')).toEqual(['view-v'])
    expect(list('/list ')[0]!.entries[0]).toMatchObject({
      breadcrumb: 'Alpha › Delivery',
      action: { to: '/o/a/w/b/projects/1?scope=s&view=w' },
    })
  })
  it('offer only what the person may do, by name or by another word for it', () => {
    expect(buildEntries(context, parsePaletteQuery('/')).map(({ id }) => id)).toHaveLength(5)
    expect(buildEntries({ ...context, canCreate: true }, parsePaletteQuery('/'))).toHaveLength(6)
    expect(buildEntries(context, parsePaletteQuery('/liste')).map(({ id }) => id)).toEqual(['slash-list'])
  })
  it('never sign somebody out who looks for other words with the same letters', () => {
    const meant = ['sign out', 'sign o', 'signout', 'décon', 'deconnecter', 'logout', 'log out']
    const found = ['design', 'scout', 'so', ...meant].filter((search) => ids(search).includes('action-logout'))
    expect(found).toEqual(meant)
  })
  it('outside of a workspace lead to the account alone', () => {
    expect(ids('', { wsBase: '', projectRows: [], projects: [], recent: [] })).toEqual([
      'nav-settings',
      'action-logout',
    ])
  })
  it('keep their sections together, the best row first', () => {
    const groups = list('delivery')
    expect(groups[0]).toMatchObject({ section: 'projects', entries: [{ id: 'view-v' }, { id: 'view-w' }] })
    expect(new Set(groups.map(({ section }) => section)).size).toBe(groups.length)
  })
})
