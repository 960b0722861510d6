import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { DEFAULT_PIPELINE_DEFINITION } from '../../../api/pipeline-steps.ts'
import { PipelineGoneError } from '../../../api/errors.ts'
import * as api from '../../../api/pipelines.ts'
import type { Pipeline } from '../../../api/pipelines.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { usePipelineEditing } from './usePipelineEditing.ts'

vi.mock('../../../api/pipelines.ts')

const stored: Pipeline = {
  id: 'p',
  name: 'Old',
  description: '',
  steps: [],
  startConfig: DEFAULT_PIPELINE_DEFINITION,
  enabled: true,
  availabilityMode: 'workspace',
  availableProjects: [],
  availableScopes: [],
  updatedAt: '2026-01-01T00:00:00.000Z',
}
/** What the cloud says at the next opening, and when. */
const answerWith = (pipeline: Pipeline) => {
  const answer = deferred<Pipeline>()
  vi.mocked(api.getPipeline).mockImplementationOnce(() => answer.promise)
  return () => act(async () => answer.resolve(pipeline))
}
const open = () =>
  renderHook(
    () => usePipelineEditing({ orgSlug: 'acme', wsSlug: 'studio', target: 'p', canEdit: true, resumes: true }),
    { wrapper: NotificationProvider },
  )
type View = ReturnType<typeof open>
const editingOf = ({ result }: View) => (result.current.phase.name === 'editing' ? result.current.phase.editing : null)
const nameIn = (view: View) => editingOf(view)?.get().content.name

beforeEach(async () => {
  runSignOutReset()
  vi.mocked(api.getPipelineDraft).mockResolvedValue(null)
  vi.mocked(api.deletePipelineDraft).mockResolvedValue()
  const answer = answerWith(stored)
  const first = open()
  expect(nameIn(first)).toBeUndefined()
  await answer()
  expect(nameIn(first)).toBe('Old')
  first.unmount()
})

test('a workflow that was left is there at once, and becomes what somebody else has made of it since', async () => {
  const answer = answerWith({ ...stored, name: 'Theirs', updatedAt: '2026-01-02T00:00:00.000Z' })
  const again = open()
  expect(nameIn(again)).toBe('Old')
  await answer()
  expect(nameIn(again)).toBe('Theirs')
})

test('whoever goes on with it at once keeps what they see', async () => {
  const answer = answerWith({ ...stored, name: 'Theirs', updatedAt: '2026-01-02T00:00:00.000Z' })
  const again = open()
  act(() => editingOf(again)!.edit((old) => ({ ...old, name: 'Mine' })))
  await answer()
  expect(nameIn(again)).toBe('Mine')
})

test('while the cloud is away, it stays as it was left', async () => {
  vi.mocked(api.getPipeline).mockRejectedValueOnce(new Error('away'))
  const again = open()
  await act(async () => {})
  expect(nameIn(again)).toBe('Old')
})

test('one that was deleted meanwhile is not gone on with', async () => {
  vi.mocked(api.getPipeline).mockRejectedValueOnce(new PipelineGoneError('Not found'))
  const again = open()
  await act(async () => {})
  expect(again.result.current.phase).toMatchObject({ name: 'failed' })
})

test('what was written last elsewhere is not replaced by what could not be sent from here', async () => {
  const save = vi.mocked(api.savePipelineDraft).mockReset().mockRejectedValue(new Error('away'))
  await answerWith(stored)()
  const here = open()
  await act(async () => {})
  act(() => editingOf(here)!.edit((old) => ({ ...old, name: 'Here' })))
  await act(async () => here.unmount())
  expect(save).toHaveBeenCalled()
  save.mockClear()

  const elsewhere = { ...editingOf(here)!.get().content, name: 'Elsewhere', updatedAt: '2999-01-01T00:00:00.000Z' }
  vi.mocked(api.getPipelineDraft).mockResolvedValue(elsewhere as api.PipelineDraft)
  await answerWith(stored)()
  const again = open()
  await act(async () => {})
  expect(nameIn(again)).toBe('Elsewhere')
  again.unmount()
  expect(save).not.toHaveBeenCalled()
})

test('a draft of another computer is shown beside what is published: it may have been begun before', async () => {
  localStorage.clear()
  runSignOutReset()
  const elsewhere = { ...stored, name: 'Elsewhere', updatedAt: '2999-01-01T00:00:00.000Z' }
  vi.mocked(api.getPipelineDraft).mockResolvedValue(elsewhere as unknown as api.PipelineDraft)
  const answer = answerWith({ ...stored, name: 'Theirs' })
  const view = open()
  await answer()
  expect(view.result.current.phase).toMatchObject({ name: 'asking', opened: { isDraftNewer: true } })
  act(() => view.result.current.answer(true))
  expect(nameIn(view)).toBe('Elsewhere')
})

test('nobody finds what was open before they signed in', () => {
  runSignOutReset()
  answerWith(stored)
  expect(nameIn(open())).toBeUndefined()
})
