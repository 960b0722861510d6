/*
 * Tests the project list against a fake cloud whose answer is released by hand, so that something
 * else can happen between a request and its reply. Each test renders the same page at Alpha,
 * presses keys on the row links, goes on while the request hangs, then resolves the answer inside
 * act and checks what is left.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import type { Project } from '../../api/projects.ts'
import { text } from '../../core/i18n.ts'
import { ProjectTree } from './ProjectTree.tsx'

const projects = ['Alpha', 'Beta'].map((name) => ({ id: name, name }) as Project)
/**
 * vi.mock calls are hoisted above the constants, so what their factories share has to come from
 * vi.hoisted. The mocks read answer when they are called, which is how the new promise of each
 * test reaches them.
 */
const cloud = vi.hoisted(() => ({ answer: undefined as unknown as Promise<unknown> }))

vi.mock('../../api/projects.ts', () => ({ updateProject: () => cloud.answer, deleteProject: () => cloud.answer }))
vi.mock('../../contexts/notifications.tsx', () => ({ useNotifications: () => ({ addNotification() {} }) }))
vi.mock('../frame/frame-place.ts', () => ({
  // The open project is the last segment of the path, so following a link to /w/projects/Beta
  // makes Beta the open one.
  useFramePlace: () => ({ wsBase: '/w', projectId: useLocation().pathname.split('/').at(-1) }),
}))
vi.mock('../projects/project-list.ts', () => ({ useProjectList: () => ({ projects, change() {}, reload() {} }) }))
vi.mock('../tasks/generating-projects.ts', () => ({ useGeneratingProjects: () => new Set() }))
vi.mock('./project-rights.ts', () => ({ useProjectRights: () => () => ({ canRename: true, canDelete: true }) }))

/**
 * An output element has the role status by itself, and the deletion test finds it by that role.
 */
const Address = () => <output>{useLocation().pathname}</output>
const page = (
  <MemoryRouter initialEntries={['/w/projects/Alpha']}>
    <ProjectTree kind="project" projects={projects} />
    <Address />
  </MemoryRouter>
)
const press = (name: string, key: string) => fireEvent.keyDown(screen.getByRole('link', { name }), { key })
let answer: ReturnType<typeof deferred<object>>
beforeEach(() => {
  answer = deferred()
  cloud.answer = answer.promise
})

it('leaves the next name alone that somebody is typing when the last one is saved', async () => {
  render(page)
  press('Alpha', 'F2')
  const field = () => screen.getAllByRole<HTMLInputElement>('textbox').at(-1)!
  fireEvent.change(field(), { target: { value: 'Alpha 2' } })
  fireEvent.keyDown(field(), { key: 'Enter' })
  press('Beta', 'F2')
  fireEvent.change(field(), { target: { value: 'Beta 2' } })
  // The rename of Alpha ends only here, while Beta's field holds unsaved text. Ending the renaming
  // without asking whose it is would close that field.
  await act(async () => answer.resolve({}))
  expect(field().value).toBe('Beta 2')
})

// The deletion is still pending when the link is clicked. Whoever stays on Alpha must end at the
// workspace, and whoever has gone to Beta must be left there.
it.each([
  ['Alpha', '/w'],
  ['Beta', '/w/projects/Beta'],
])('after Alpha is deleted while %s is open, the page is %s', async (open, address) => {
  render(page)
  press('Alpha', 'Delete')
  fireEvent.click(screen.getByRole('button', { name: text('common.delete') }))
  fireEvent.click(screen.getByRole('link', { name: open }))
  await act(async () => answer.resolve({}))
  expect(screen.getByRole('status').textContent).toBe(address)
})
