/*
 * Checks the frame's small decisions without rendering it: paths and sections, notice links, keys
 * and clicks, column filters, project lists and the sidebar's width. The helpers get plain values
 * or a few elements written into the document body, which the next test that needs elements
 * replaces.
 */
import { expect, it } from 'vitest'
import type { Project } from '../../api/projects.ts'
import { changeProjects } from '../projects/project-list.ts'
import { recentPlaces } from '../projects/recent-places.ts'
import { sidebarWidth } from '../sidebar/widths.ts'
import { placeFilter } from '../top-bar/ColumnFilterPopover.tsx'
import { toggleColumn } from '../top-bar/column-choice.ts'
import { isBareBar } from '../top-bar/title-bar.ts'
import { isNoticePath } from './notice-links.ts'
import { isForFrame } from './shortcuts.ts'
import { isPathWithin, workspaceSectionFromPath } from './section.ts'

const BASE = '/o/a/w/b'

// A slash at the end of the base is dropped before comparing, and the match must end at a slash,
// so `settings-x` isn't in `settings`. An empty base holds nothing.
it.each([
  [`${BASE}/settings/`, `${BASE}/settings/`, true],
  [`${BASE}/settings-x`, `${BASE}/settings`, false],
  ['/anything', '', false],
])('%s within %s: %s', (path, base, expected) => {
  expect(isPathWithin(path, base)).toBe(expected)
})

// Only the first segment below the workspace counts: `pipelines/run-1` leads to `pipelines`. Home
// addresses and paths outside the workspace have no section.
it.each([
  [`${BASE}/pipelines/run-1`, { label: 'pipelines.title', to: `${BASE}/pipelines` }],
  [`${BASE}/cockpit`, null],
  [BASE, null],
  ['/settings', null],
])('%s belongs to a section', (path, section) => {
  expect(workspaceSectionFromPath(path, BASE)).toEqual(section)
})

// The pattern covers the path from its start, which rules out a full URL. A chat id must end it,
// so `&panel=x` fails; capitals pass.
it.each([
  [`${BASE}/delegation?item=question:1`, true],
  [`${BASE}?chat=ABC-12`, true],
  [`${BASE}/projects/1`, false],
  [`${BASE}?chat=1&panel=x`, false],
  ['https://elsewhere.test/o/a/w/b/delegation', false],
])('a notice may lead to %s: %s', (path, expected) => {
  expect(isNoticePath(path)).toBe(expected)
})

it('takes a double click for the window only where the bar is empty', () => {
  document.body.innerHTML = '<header><i></i><button><b></b></button></header><p></p>'
  const find = (name: string) => document.querySelector(name)!
  expect(['i', 'b', 'p'].map((name) => isBareBar(find('header'), find(name)))).toEqual([true, false, false])
})

it('leaves keys to those who type, to a control that has used them, and to what is open', () => {
  document.body.innerHTML = '<button></button><p contenteditable="true"><b></b></p>'
  const [button, typed] = [document.querySelector('button')!, document.querySelector('b')!]
  const heard: boolean[] = []
  const listen = (event: KeyboardEvent) => heard.push(isForFrame(event))
  document.addEventListener('keydown', listen)
  // The event has to bubble to reach the listener on the document, and be cancelable for
  // `preventDefault` to leave its mark.
  const press = (target: Element) =>
    target.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true, cancelable: true }))
  press(button)
  press(typed)
  document.body.insertAdjacentHTML('beforeend', '<div role="dialog" aria-modal="true"></div>')
  press(button)
  document.body.lastElementChild!.remove()
  // The button's own listener runs before the document's. The dialog is gone by now, so only the
  // prevented default can make the last answer false.
  button.addEventListener('keydown', (event) => event.preventDefault())
  press(button)
  document.removeEventListener('keydown', listen)
  expect(heard).toEqual([true, false, false, false])
})

// `null` stands for no filter. Ticking `a` beside `b` completes the list and gives `null`, while
// unticking the last one gives an empty list.
it('ticks columns: all of them are no filter, and none is none', () => {
  const columns = ['a', 'b'].map((id) => ({ id, name: id }))
  expect(toggleColumn(columns, null, 'a')).toEqual(['b'])
  expect(toggleColumn(columns, ['b'], 'b')).toEqual([])
  expect(toggleColumn(columns, ['b'], 'a')).toBeNull()
})

it('opens a filter above its button at the foot of the window, and never beyond the right edge', () => {
  const [right, bottom] = [window.innerWidth, window.innerHeight]
  // The button's top is at `bottom - 40`; less the height of 100 and a gap of 8 that makes `bottom
  // - 148`. The left is the right edge less the width of 200 and 8.
  expect(placeFilter({ right, top: bottom - 40, bottom: bottom - 8 }, 200, 100)).toEqual({
    left: right - 208,
    top: bottom - 148,
  })
})

it('keeps a project once, in its new place', () => {
  const [one, two] = ['1', '2'].map((id) => ({ id, name: id }) as Project)
  const again = { ...two!, name: 'again' }
  expect(changeProjects([one!, two!], { type: 'created', project: again })).toEqual([again, one])
  expect(changeProjects([one!], { type: 'updated', project: { id: '1', name: 'new' } })).toEqual([
    { id: '1', name: 'new' },
  ])
})

// Each path is the visit's index. The first visit in the list wins, so project 1 keeps 0 and not
// 2; `gone` has no project, and project 5 would be the fifth.
it('shows the last visit of each project that still exists, and no more than four', () => {
  const visits = ['1', 'gone', '1', '2', '3', '4', '5'].map(
    (projectId, at) => ({ projectId, path: String(at) }) as never,
  )
  const projects = ['1', '2', '3', '4', '5'].map((id) => ({ id }) as Project)
  expect(recentPlaces(visits, projects).map(({ path }) => path)).toEqual(['0', '3', '4', '5'])
})

// Hidden wins over the rest. Without a workspace the bar is narrow even when not collapsed, but
// for an admin it is wide even when collapsed.
it.each([
  [{ isCollapsed: false, hasWorkspace: true, isAdmin: false }, false, 304],
  [{ isCollapsed: true, hasWorkspace: true, isAdmin: false }, false, 56],
  [{ isCollapsed: false, hasWorkspace: false, isAdmin: false }, false, 56],
  [{ isCollapsed: true, hasWorkspace: false, isAdmin: true }, false, 304],
  [{ isCollapsed: false, hasWorkspace: true, isAdmin: false }, true, 0],
])('the sidebar of %j, hidden %s, takes %d px', (situation, isHidden, width) => {
  expect(sidebarWidth(situation, isHidden)).toBe(width)
})
