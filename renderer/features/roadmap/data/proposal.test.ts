/*
 * Tests `useProposal` through a rendered hook, with the two cloud calls mocked and the stores, the
 * edit draft and the sign-out real. One test follows a proposal across leaving the page and
 * signing out, the other checks which revision the draft receives.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { ProjectRoadmap } from '../../../api/roadmap.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { editDraftOf } from './edit-draft.ts'
import { useProposal } from './proposal.ts'

/**
 * Hoisted because `vi.mock` runs before the imports, and its factory needs these by then.
 */
const { generateProjectRoadmap, getProjectRoadmap } = vi.hoisted(() => ({
  generateProjectRoadmap: vi.fn<() => Promise<ProjectRoadmap>>(),
  getProjectRoadmap: vi.fn<() => Promise<ProjectRoadmap>>(),
}))
vi.mock('../../../api/roadmap.ts', () => ({ generateProjectRoadmap, getProjectRoadmap }))

/**
 * Carries a revision, so the hook does not have to look up the stored roadmap.
 */
const PROPOSED: ProjectRoadmap = { phases: [], revision: 4 }
const open = () => renderHook(() => useProposal({ orgSlug: 'o', wsSlug: 'w', projectId: 'p' }))

it('opens what the AI proposes for who has been elsewhere meanwhile, and for nobody after a sign-out', async () => {
  // Keeps each request's resolver, so the test decides when the AI answers.
  const answers: ((roadmap: ProjectRoadmap) => void)[] = []
  generateProjectRoadmap.mockImplementation(() => new Promise((done) => answers.push(done)))
  const left = open()
  act(() => void left.result.current.generate(3))
  // The request outlives the component; the second hook finds it running in the project's store.
  left.unmount()
  const { result } = open()
  expect(result.current.isGenerating).toBe(true)
  await act(async () => answers[0]!(PROPOSED))
  expect(result.current.isGenerating).toBe(false)
  expect(editDraftOf('p').get()).toEqual({ mode: 'edit', ...PROPOSED })

  act(() => void result.current.generate(4))
  // Signs out between request and answer, so the late proposal must be dropped from store and
  // storage alike.
  runSignOutReset()
  await act(async () => answers[1]!(PROPOSED))
  expect(editDraftOf('p').get()).toBeNull()
  expect(sessionStorage).toHaveLength(0)
})

it.each([
  ['that is stored already is saved over itself', 'New', 5],
  ['that is not stored yet is saved over what its reader knew', 'Of a colleague', 3],
])('a proposal %s', async (_, stored, revision) => {
  const phase = (name: string) => ({ id: 'a', name, description: '', estimatedDuration: '', deliverables: [] })
  // Without a revision the hook compares phases: the same name yields the stored 5, another one
  // the 3 that was passed in.
  generateProjectRoadmap.mockResolvedValue({ phases: [phase('New')] })
  getProjectRoadmap.mockResolvedValue({ phases: [phase(stored)], revision: 5 })
  const { result } = open()
  await act(async () => void (await result.current.generate(3)))
  expect(editDraftOf('p').get()?.revision).toBe(revision)
})
