/*
 * Tests the sidebar tree in a memory router with its data hooks mocked. show puts projects into
 * the shared cloud object and renders the tree at Alpha's address; the tests then work the rows by
 * key, click or context menu and look at the focus, the address or the rows. Requests stay pending
 * until a test resolves answer, which leaves time for other things before the reply.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter, useLocation } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import type { Project } from '../../api/projects.ts'
import { text } from '../../core/i18n.ts'
import { readReferenceFromElement } from '../../ui/references/references.ts'
import { SidebarProjectTree } from './SidebarProjectTree.tsx'

/**
 * Hoisted along with the vi.mock calls, whose factories can't reach ordinary constants while the
 * imports load. show sets projects before it renders, and the mocked hook reads them at each call.
 */
const cloud = vi.hoisted(() => ({ projects: [] as unknown[], answer: undefined as unknown as Promise<unknown> }))

vi.mock('../../api/projects.ts', () => ({ updateProject: () => cloud.answer, deleteProject: () => cloud.answer }))
vi.mock('../../contexts/notifications.tsx', () => ({
  useNotifications: () => ({ addNotification() {} }),
  useOptionalNotifications: () => undefined,
}))
vi.mock('../frame/frame-place.ts', () => ({
  // At /w/boards/Alpha board this gives "Alpha board", which is no project's id, so no project is
  // the open one there.
  useFramePlace: () => ({ wsBase: '/w', projectId: useLocation().pathname.split('/').at(-1) }),
}))
vi.mock('../projects/project-list.ts', () => ({
  useProjectList: () => ({ projects: cloud.projects, change() {}, reload() {} }),
}))
vi.mock('../projects/project-scopes.ts', () => ({
  scopeHref: (_: string, { id }: { id: string }) => `/w/boards/${id}`,
  useCurrentScope: () => undefined,
  // Each id asked for has one board at once, so no test has to wait for a load: Alpha gets "Alpha
  // board", named "Board of Alpha".
  useScopesOf: (ids: string[]) =>
    ids.map((id) => ({ scopes: [{ id: `${id} board`, name: `Board of ${id}`, type: 'kanban' }] })),
}))
vi.mock('../tasks/generating-projects.ts', () => ({ useGeneratingProjects: () => new Set() }))
vi.mock('./project-rights.ts', () => ({ useProjectRights: () => () => ({ canRename: true, canDelete: true }) }))

const Address = () => <output>{useLocation().pathname}</output>
const show = (...names: string[]) => {
  cloud.projects = names.map((name) => ({ id: name, name }) as Project)
  render(
    <MemoryRouter initialEntries={['/w/projects/Alpha']}>
      <SidebarProjectTree onCreate={undefined} />
      <Address />
    </MemoryRouter>,
  )
}
/**
 * The ^ keeps the row "Board of Alpha" out of a search for Alpha, while more text may follow the
 * name. The search fails if two rows match.
 */
const row = (name: string) => screen.getByRole('row', { name: new RegExp(`^${name}`) })
/**
 * Focuses the row first, as a real key press goes to the focused element. act lets the updates
 * caused by the focus finish before the key is sent.
 */
const press = (name: string, key: string) => {
  act(() => row(name).focus())
  fireEvent.keyDown(row(name), { key })
}
const address = () => screen.getByRole('status').textContent
let answer: ReturnType<typeof deferred<object>>
beforeEach(() => {
  answer = deferred()
  cloud.answer = answer.promise
})

it('is one tab stop, from which the keys reach every board and every tool', async () => {
  const user = userEvent.setup()
  show('Alpha', 'Beta')
  await user.tab()
  expect(document.activeElement).toBe(row('Alpha'))
  // Right unfolds Alpha, Down goes to its board and Enter opens that board.
  await user.keyboard('{ArrowRight}{ArrowDown}{Enter}')
  expect(address()).toBe('/w/boards/Alpha board')
  // Down goes on from the board to Beta, the first Right unfolds Beta and the second enters its
  // tools, where the documents link comes first.
  await user.keyboard('{ArrowDown}{ArrowRight}{ArrowRight}')
  expect(document.activeElement?.getAttribute('aria-label')).toBe(
    text('sidebar.openProjectDocuments', { name: 'Beta' }),
  )
  // Another Tab has to leave the rows and their tools altogether; a second tab stop among them
  // would keep the focus inside the parent of the rows.
  await user.tab()
  expect(row('Alpha').parentElement!.contains(document.activeElement)).toBe(false)
})

it('has the focus again after a project was renamed', async () => {
  show('Alpha')
  press('Alpha', 'F2')
  const field = screen.getByRole('textbox')
  expect(document.activeElement).toBe(field)
  fireEvent.keyDown(field, { key: 'Escape' })
  // Waits because the focus may come back only after the key event has been handled.
  await waitFor(() => expect(document.activeElement).toBe(row('Alpha')))
})

it('leaves the next name alone that somebody is typing when the last one is saved', async () => {
  show('Alpha', 'Beta')
  press('Alpha', 'F2')
  const field = () => screen.getAllByRole<HTMLInputElement>('textbox').at(-1)!
  fireEvent.change(field(), { target: { value: 'Alpha 2' } })
  fireEvent.keyDown(field(), { key: 'Enter' })
  press('Beta', 'F2')
  fireEvent.change(field(), { target: { value: 'Beta 2' } })
  // Alpha's save ends while Beta's field holds unsaved text, which has to survive it.
  await act(async () => answer.resolve({}))
  expect(field().value).toBe('Beta 2')
})

it.each([
  ['Alpha', '/w'],
  ['Beta', '/w/projects/Beta'],
])('after Alpha is deleted while %s is open, the page is %s', async (open, expected) => {
  show('Alpha', 'Beta')
  press('Alpha', 'Delete')
  fireEvent.click(screen.getByRole('button', { name: text('common.delete') }))
  // The deletion is still pending at this click, so the address is judged by where the user is
  // when the answer comes, not by where the deletion began.
  fireEvent.click(row(open))
  await act(async () => answer.resolve({}))
  expect(address()).toBe(expected)
})

it('draws the rows in sight, the open project among them, and not all of hundreds', () => {
  // Alpha comes last of 301 projects, so drawing only the top of the list would miss it.
  show(...Array.from({ length: 300 }, (_, at) => `Number ${at}`), 'Alpha')
  expect(row('Alpha').getAttribute('aria-current')).toBe('true')
  expect(screen.getAllByRole('row').length).toBeLessThan(60)
})

it('leaves the menu of a board to the page, which then knows what it is', () => {
  show('Alpha')
  press('Alpha', 'ArrowRight')
  const board = row('Board of Alpha')
  // True when nobody has taken the event for themselves.
  expect(fireEvent.contextMenu(board)).toBe(true)
  act(() => board.focus())
  expect(fireEvent.keyDown(board, { key: 'ContextMenu' })).toBe(true)
  // The row itself carries the reference, so code outside the tree can read from the element which
  // board it is and where it leads.
  expect(readReferenceFromElement(board)).toMatchObject({ kind: 'scope', path: '/w/boards/Alpha board' })
})
