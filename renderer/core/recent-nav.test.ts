/*
 * Checks how addresses are reduced to one canonical form and how visits are kept as a list, newest
 * first. The address cases call `canonicalRecentPath` alone, while the list cases record visits
 * and read them back through local storage. Each case starts with an empty storage and the user
 * `ada`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { canonicalRecentPath } from './project-route.ts'
import {
  lastProjectPath,
  NAV_RECORDED_EVENT,
  readRecentNav,
  recentNavKey,
  recentNavLabel,
  recordRecentNav,
  removeRecentNavView,
  setRecentNavUser,
} from './recent-nav.ts'

const WS = '/o/acme/w/main'
/**
 * `more` adds what the address cannot tell, such as the name of a view.
 */
const visit = (projectId: string, query = '', more = {}) =>
  recordRecentNav({ path: `${WS}/projects/${projectId}${query}`, projectId, projectName: projectId, ...more })

beforeEach(() => {
  localStorage.clear()
  setRecentNavUser('ada')
})

it.each([
  ['?card=c1&panel=x&view=overview', ''],
  ['?view=documents&scope=s', '?view=documents'],
  ['?view=v1', ''],
  ['?notesPanel=note:1&folder=f', '?folder=f'],
  ['?view=v1&zoom=2&scope=s', '?scope=s&view=v1'],
  ['/documents/?scope=s&folder=f', '?folder=f&view=documents'],
  ['/other?b=2&a=1', '/other?a=1&b=2'],
])('a project address with %s is kept with %j', (given, kept) => {
  expect(canonicalRecentPath(`${WS}/projects/p1${given}`)).toBe(`${WS}/projects/p1${kept}`)
})

// `projects` stands where an organization's name goes, so no project is recognised and the view
// stays in the query.
it('takes no organization for a project', () => {
  expect(canonicalRecentPath('/o/projects/w/main?view=v1')).toBe('/o/projects/w/main?view=v1')
})

describe('the list', () => {
  it('keeps the newest visit of each of the last eight projects', () => {
    for (let index = 1; index <= 9; index++) visit(`p${index}`)
    // Nine projects compete for eight places, so p1, the oldest, has fallen out. This second visit
    // of p5 replaces its first and moves it to the front.
    visit('p5', '?scope=s&view=v1', { viewId: 'v1', viewName: 'Sprint' })
    expect(readRecentNav().map(({ projectId }) => projectId)).toEqual(['p5', 'p9', 'p8', 'p7', 'p6', 'p4', 'p3', 'p2'])
    expect(lastProjectPath('p5')).toBe(`${WS}/projects/p5?scope=s&view=v1`)
    expect(lastProjectPath('p9')).toBe(`${WS}/projects/p9?view=overview`)
    expect(lastProjectPath('p1')).toBeNull()
  })

  it('belongs to one person, and tells of its changes', () => {
    const heard = vi.fn()
    window.addEventListener(NAV_RECORDED_EVENT, heard)
    visit('p1', '?scope=s&view=v1', { viewId: 'v1', viewName: 'Sprint' })
    visit('p2', '/documents')
    removeRecentNavView('p1', 'v1')
    expect(heard).toHaveBeenCalledTimes(3)
    const [entry] = readRecentNav()
    expect([recentNavKey(entry!), recentNavLabel(entry!)]).toEqual(['mode:p2|documents', 'Documents'])
    setRecentNavUser(null)
    // Without a user nothing is recorded, so the list of `ada` still holds p2 alone.
    visit('p3')
    expect(readRecentNav()).toEqual([])
    setRecentNavUser('ada')
    expect(readRecentNav()).toHaveLength(1)
    window.removeEventListener(NAV_RECORDED_EVENT, heard)
  })
})
