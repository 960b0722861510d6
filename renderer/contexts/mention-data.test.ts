/*
 * Runs the reference data hook against mocked cloud calls and checks both what it gives and what
 * it asks for. Each mocked call goes through one helper that logs a name in `asked` and throws
 * when that name is in `broken`. The tests load with `@` or `#`, then compare the log with the
 * data, so order, early stops and reuse of kept answers become visible. The log, the failures and
 * the kept pieces outlive a single test and have to be reset before each.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Document } from '../api/documents.ts'
import { runSignOutReset } from '../core/sign-out.ts'
import { useReferenceMentionData } from './mention-data.ts'

/**
 * Vitest moves `vi.mock` calls above the imports, so the values their factories use are hoisted
 * along with them.
 */
const asked: string[] = vi.hoisted(() => [])
const broken: Set<string> = vi.hoisted(() => new Set())
const answer = vi.hoisted(() => async (request: string, value: object) => {
  asked.push(request)
  if (broken.has(request)) throw new Error('no')
  return value
})
vi.mock('../api/workspaces.ts', () => ({
  listWorkspaceMembers: () => answer('members', [{ userId: 'ada', name: 'Ada', email: 'a@acme.test', isAgent: false }]),
}))
/**
 * Twenty projects need several rounds at six a time: with p7 as the own project the other 19 go as
 * 6, 6, 6 and 1.
 */
const PROJECTS = vi.hoisted(() => Array.from({ length: 20 }, (_, at) => ({ id: `p${at}`, name: `Project ${at}` })))
vi.mock('../api/projects.ts', () => ({ listWorkspaceProjects: () => answer('projects', PROJECTS) }))
vi.mock('../api/cards.ts', () => ({
  listCards: (_org: string, _ws: string, id: string) =>
    answer(`cards of ${id}`, [{ id: `card of ${id}`, title: 'Card', number: 1, description: 'long' }]),
}))
vi.mock('../api/scopes.ts', () => ({
  listProjectScopes: (_org: string, _ws: string, projectId: string) =>
    answer(`scopes of ${projectId}`, [{ id: `scope of ${projectId}`, name: 'Board', projectId }]),
}))
const DOCUMENTS = vi.hoisted(() => [
  {
    id: 'd1',
    title: 'Budget',
    contextType: 'scope',
    projectId: 'p1',
    scopeId: 'scope of p1',
    folderId: 'f2',
    folderPath: [
      { id: 'f1', name: 'Plans' },
      { id: 'f2', name: 'Old' },
    ],
  },
  { id: 'd2', title: '', contextType: 'workspace' },
])
vi.mock('../api/documents.ts', () => ({
  listDocumentSummaries: () => answer('documents', { data: DOCUMENTS }),
  // The two slugs are cut off, so the log reads `documents of project,p7,true`: the mode, the
  // context id and the last flag.
  getDocumentExplorer: (...place: unknown[]) =>
    answer(`documents of ${place.slice(2).join()}`, { documents: DOCUMENTS, folders: [] }),
}))

const place = { orgSlug: 'acme', wsSlug: 'main' }
/**
 * The result is a live holder: `source.current` has to be read again after each load to see the
 * latest render.
 */
const open = (options: Parameters<typeof useReferenceMentionData>[0]) =>
  renderHook(() => useReferenceMentionData(options)).result

beforeEach(() => {
  // This empties the shared pieces. Without it, members read by one test would still be fresh in
  // the next and never show up in `asked`.
  runSignOutReset()
  asked.length = 0
  broken.clear()
})

it('reads nothing before it is needed, and people alone for @', async () => {
  const source = open({ ...place, mode: 'global' })
  expect(asked).toEqual([])
  await act(() => source.current.load('@'))
  expect(asked).toEqual(['members'])
  expect(source.current.data).toEqual({ members: [{ id: 'ada', name: 'Ada', email: 'a@acme.test', isAgent: false }] })
})

it('reads the own project first, and stops there when that is enough', async () => {
  const source = open({ ...place, mode: 'project', contextId: 'p7' })
  // The first report has an empty task list, which is not enough. The cards of p7 are, so waiting
  // ends before the first round of other projects begins.
  const found = await act(() => source.current.load('#', ({ tasks }) => Boolean(tasks?.length)))
  expect(found.tasks).toEqual([
    { id: 'card of p7', title: 'Card', number: 1, projectName: 'Project 7', projectId: 'p7' },
  ])
  expect(asked).toEqual(['documents of project,p7,true', 'projects', 'cards of p7', 'scopes of p7'])

  const all = await act(() => source.current.load('#'))
  expect(all.tasks).toHaveLength(20)
  // Asked again, or by another text, it is there.
  const { length } = asked
  // A second hook has a reader and a state of its own, but the pieces are shared by the module, so
  // the log does not grow.
  const other = open({ ...place, mode: 'project', contextId: 'p7' })
  await act(() => other.current.load('#'))
  expect(asked).toHaveLength(length)
})

it('offers what could be read', async () => {
  // Failed members and cards turn into empty lists, which leaves 20 - 1 = 19 tasks. Only the
  // failed documents set `error`.
  broken.add('cards of p1').add('documents').add('members')
  vi.spyOn(console, 'warn').mockReturnValue()
  const source = open({ ...place, mode: 'global' })
  // Both loads start in the same tick, and `loading` falls back to false only when the last of the
  // two runs has ended.
  await act(() => Promise.all([source.current.load('@'), source.current.load('#')]))
  expect(source.current.data.members).toEqual([])
  expect(source.current.data.tasks).toHaveLength(19)
  expect(source.current).toMatchObject({ error: true, loading: false })
})

it('says where documents stand, and knows their folders from them', async () => {
  const source = open({ ...place, documents: DOCUMENTS as unknown as Document[] })
  await act(() => source.current.load('#'))
  expect(asked).not.toContain('documents')
  // d2 has an empty title and is left out.
  expect(source.current.data.documents).toEqual([
    expect.objectContaining({ id: 'd1', locationLabel: 'Board · Board · Plans / Old' }),
  ])
  // No folder list was handed in, so both folders come from the `folderPath` of d1, each with the
  // one before it as its parent.
  expect(source.current.data.folders).toMatchObject([
    { id: 'f1', parentId: null, locationLabel: 'Board · Board · Plans' },
    { id: 'f2', parentId: 'f1', locationLabel: 'Board · Board · Plans / Old' },
  ])
})

it('reads nothing without a workspace, or when it is switched off', async () => {
  // The first options have no slugs, so the reader resolves without a request. The second have
  // slugs, but `load` returns before it reaches the reader.
  for (const options of [{}, { ...place, enabled: false }]) await open(options).current.load('#')
  expect(asked).toEqual([])
})
