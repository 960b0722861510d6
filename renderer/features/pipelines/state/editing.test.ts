import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { DEFAULT_PIPELINE_DEFINITION } from '../../../api/pipeline-steps.ts'
import { PipelineGoneError, PipelineValidationError, RefusedError } from '../../../api/errors.ts'
import * as api from '../../../api/pipelines.ts'
import type { Pipeline, PipelineDraft } from '../../../api/pipelines.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { BLANK, contentOf, type PipelineEditorState } from './content.ts'
import { loadLocalPipelineDraft } from './drafts.ts'
import { createEditing } from './editing.ts'
import { openPipeline } from './opening.ts'

vi.mock('../../../api/pipelines.ts')

/** A cloud with one workflow and its draft. `line` holds every answer back, or loses it. */
let stored: Pipeline
let made: Pipeline[]
let draft: PipelineDraft | null
let line: (() => Promise<unknown>) | null
let clock: number
const owner = { orgSlug: 'acme', wsSlug: 'studio', pipelineId: 'p' as string | null }
const tick = () => new Date(Date.UTC(2020, 0, 1) + clock++ * 1000).toISOString()

const published = (id: string, fields: PipelineDraft): Pipeline => ({
  id,
  name: fields.name,
  description: fields.description,
  steps: fields.steps,
  startConfig: fields.startConfig,
  enabled: true,
  availabilityMode: fields.availabilityMode,
  availableProjects: [],
  updatedAt: tick(),
  availableScopes: fields.scopeIds.map((scopeId) => ({ id: scopeId, name: scopeId, projectId: 'shop' })),
})
const copy = <Value>(value: Value): Value => structuredClone(value)

beforeEach(() => {
  vi.useFakeTimers()
  clock = 0
  draft = null
  line = null
  made = []
  const fields = { description: '', steps: [], startConfig: DEFAULT_PIPELINE_DEFINITION, projectIds: [] }
  stored = published('p', { ...fields, name: 'Old', availabilityMode: 'scopes', scopeIds: ['board'] })
  vi.mocked(api.getPipeline).mockImplementation(async () => copy(stored))
  vi.mocked(api.listPipelines).mockImplementation(async () => copy(made))
  vi.mocked(api.getPipelineDraft).mockImplementation(async () => copy(draft))
  vi.mocked(api.deletePipelineDraft).mockImplementation(async () => void (draft = null))
  vi.mocked(api.savePipelineDraft).mockImplementation(async (_, __, sent) => {
    await line?.()
    draft = { ...copy(sent), updatedAt: tick() }
    return copy(draft)
  })
  vi.mocked(api.publishPipelineDraft).mockImplementation(async (_, __, id) => {
    const now = published(id ?? `new${made.length}`, draft!)
    draft = null
    if (id) stored = now
    else made.push(now)
    await line?.()
    return copy(now)
  })
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

const begin = (content: PipelineEditorState = contentOf(stored)) =>
  createEditing({ owner, pipeline: copy(stored), base: contentOf(stored), content, saved: content })
const named = (name: string) => (old: PipelineEditorState) => ({ ...old, name })
const pause = () => vi.advanceTimersByTimeAsync(1000)

test('what is typed in one go is one step back, and what follows a step back is another', () => {
  const editing = begin()
  for (const name of ['N', 'Ne', 'New']) editing.edit(named(name), 'name')
  editing.edit((old) => ({ ...old, steps: [...old.steps] }))
  editing.edit(named('Newer'))
  editing.undo()
  expect(editing.get()).toMatchObject({ content: { name: 'New' }, canUndo: true, canRedo: true })
  editing.undo()
  expect(editing.get()).toMatchObject({ content: { name: 'Old' }, canUndo: false, hasUnsavedChanges: false })
  editing.redo()
  editing.edit(named('Next'), 'name')
  editing.undo()
  expect(editing.get()).toMatchObject({ content: { name: 'New' }, canRedo: true })
})

test.each(['p', null])('what was given up by a step back is no draft any more (%s)', async (pipelineId) => {
  const its = { ...owner, pipelineId }
  const pipeline = pipelineId === null ? null : copy(stored)
  const base = pipeline ? contentOf(pipeline) : BLANK
  const editing = createEditing({ owner: its, pipeline, base, content: base, saved: base })
  editing.edit(named('Given up'), 'name')
  await vi.advanceTimersByTimeAsync(300)
  expect(loadLocalPipelineDraft(its)).toMatchObject({ content: { name: 'Given up' } })
  editing.undo()
  await pause()
  expect(await openPipeline(its, BLANK, true)).toMatchObject({ draft: null })
})

test('a step back from what the cloud has got without an answer is saved over it', async () => {
  vi.mocked(api.savePipelineDraft).mockImplementationOnce(async (_, __, sent) => {
    draft = { ...copy(sent), updatedAt: tick() }
    throw new Error('lost')
  })
  const editing = begin()
  editing.edit(named('By mistake'))
  await pause()
  expect(draft).toMatchObject({ name: 'By mistake' })
  editing.undo()
  await pause()
  expect(editing.get()).toMatchObject({ draftError: null })
  expect(await openPipeline(owner, BLANK, true)).toMatchObject({ draft: null })
})

describe('a publication', () => {
  test('is what stood there when it was asked for; later words stay, and can be undone', async () => {
    const editing = begin()
    editing.edit(named(' Published '), 'name')
    const answer = deferred()
    line = () => answer.promise
    // An autosave is on its way too: it must not be what gets published.
    editing.saveDraft()
    const publication = editing.publish()
    editing.edit(named('Later'), 'name')
    await pause()
    answer.resolve()
    await publication
    expect(stored).toMatchObject({ name: 'Published', availableScopes: [{ id: 'board' }], availabilityMode: 'scopes' })
    expect(editing.get()).toMatchObject({ content: { name: 'Later' }, hasUnsavedChanges: true, isPublishing: false })
    await pause()
    expect(draft).toMatchObject({ pipelineId: 'p', name: 'Later' })
    editing.undo()
    expect(editing.get()).toMatchObject({ content: { name: ' Published ' }, canUndo: false })
  })

  test('asks before it replaces what somebody else has published, and leaves alone where it may be used', async () => {
    const editing = begin()
    editing.edit(named('Mine'))
    stored = { ...stored, availabilityMode: 'workspace', availableScopes: [], updatedAt: tick() }
    expect(await editing.publish()).toMatchObject({ status: 'published' })
    expect(stored).toMatchObject({ name: 'Mine', availabilityMode: 'workspace' })
    expect(editing.get()).toMatchObject({ hasUnsavedChanges: false })

    editing.edit(named('Mine again'))
    stored = { ...stored, name: 'Theirs', updatedAt: tick() }
    expect(await editing.publish()).toEqual({ status: 'overtaken' })
    expect(stored.name).toBe('Theirs')
    stored = { ...stored, name: 'Theirs, once more', updatedAt: tick() }
    expect(await editing.publish(true)).toEqual({ status: 'overtaken' })
    expect(await editing.publish(true)).toMatchObject({ status: 'published' })
    expect(stored.name).toBe('Mine again')
  })

  test('that the cloud refuses says why until the steps change', async () => {
    const editing = begin()
    const issue = { stepIndex: 0, field: 'agentId', message: 'This agent is archived.' }
    vi.mocked(api.publishPipelineDraft).mockRejectedValueOnce(new PipelineValidationError('No', [issue]))
    await expect(editing.publish()).rejects.toThrow('No')
    editing.edit(named('Another name'))
    expect(editing.get().issues).toEqual([issue])
    editing.edit((old) => ({ ...old, steps: [{ type: 'action' }] }))
    expect(editing.get().issues).toEqual([])
  })

  test('whose answer got lost makes no second workflow, also after another edit', async () => {
    const blank = { ...BLANK, name: 'First' }
    const fresh = { ...owner, pipelineId: null }
    const editing = createEditing({ owner: fresh, pipeline: null, base: blank, content: blank, saved: blank })
    line = async () => {
      if (made.length) throw new Error('lost')
    }
    await expect(editing.publish()).rejects.toThrow('lost')
    line = null
    editing.edit(named('Second'))
    expect(await editing.publish()).toMatchObject({ isNew: true, pipeline: { id: 'new0', name: 'Second' } })
    expect(made).toHaveLength(1)
  })

  test('of a workflow that somebody has deleted makes it anew, and goes on saving', async () => {
    const editing = begin()
    editing.edit(named('Mine'))
    vi.mocked(api.savePipelineDraft).mockRejectedValueOnce(new PipelineGoneError('gone'))
    vi.mocked(api.getPipeline).mockRejectedValueOnce(new PipelineGoneError('gone'))
    await pause()
    expect(await editing.publish()).toMatchObject({ isNew: true, pipeline: { id: 'new0', name: 'Mine' } })
    editing.edit(named('Mine again'))
    await pause()
    expect(draft?.name).toBe('Mine again')
  })
})

test('a place that is gone keeps no workflow from being saved once another one is chosen', async () => {
  const editing = begin()
  vi.mocked(api.savePipelineDraft).mockRejectedValueOnce(new RefusedError('There is no such board.', 404))
  editing.edit(named('Mine'))
  await pause()
  expect(editing.get().draftError).toMatchObject({ message: 'There is no such board.' })
  editing.edit((old) => ({ ...old, availabilityMode: 'workspace', scopeIds: [] }))
  await pause()
  expect([draft, editing.get().draftError]).toMatchObject([{ name: 'Mine', availabilityMode: 'workspace' }, null])
})

describe('while the cloud is away', () => {
  beforeEach(() => {
    line = () => Promise.reject(new Error('away'))
  })

  test('the last word is kept here, and counts as newer whatever the clocks say', async () => {
    stored.updatedAt = '2999-01-01T00:00:00.000Z'
    const editing = begin()
    const stop = editing.guard()
    editing.edit(named('Typed'), 'name')
    await pause()
    expect(editing.get().draftError).toBeTruthy()
    editing.edit(named('Typed last'), 'name')
    window.dispatchEvent(new Event('pagehide'))
    const found = await openPipeline(owner, BLANK, true)
    expect(found).toMatchObject({ draft: { content: { name: 'Typed last' } }, isDraftNewer: true })
    stop()
  })

  test('nothing is kept for the next person', () => {
    const editing = begin()
    const leave = editing.guard()
    editing.edit(named('Secret'))
    runSignOutReset()
    leave()
    expect(localStorage).toHaveLength(0)
  })
})

describe('a draft is found again', () => {
  const sent = { description: '', steps: [], startConfig: DEFAULT_PIPELINE_DEFINITION, projectIds: [] }

  test('unless it says nothing new; an older one is kept until the person has decided', async () => {
    draft = { ...sent, name: 'Old', availabilityMode: 'scopes', scopeIds: ['board'], updatedAt: tick() }
    expect((await openPipeline(owner, BLANK, true)).draft).toBeNull()
    expect(draft).toBeNull()

    // An older version of the program didn't say where the workflow may be used.
    draft = { ...sent, name: 'Draft', updatedAt: tick() } as unknown as PipelineDraft
    stored.updatedAt = tick()
    const { draft: found, isDraftNewer } = await openPipeline(owner, BLANK, true)
    expect(found?.content).toMatchObject({ name: 'Draft', availabilityMode: 'scopes', scopeIds: ['board'] })
    expect(isDraftNewer).toBe(false)
    expect(draft).not.toBeNull()
  })

  test('and asks before it replaces what was published since it was begun', async () => {
    const editing = begin()
    editing.edit(named('Mine'))
    await pause()
    stored = { ...stored, name: 'Theirs', updatedAt: tick() }
    editing.edit(named('Mine, gone on with'))
    await pause()
    const found = await openPipeline(owner, BLANK, true)
    expect(found).toMatchObject({ draft: { content: { name: 'Mine, gone on with' } }, draftBase: { name: 'Old' } })
    const { draft: left, draftBase } = found
    const again = createEditing({ ...found, base: draftBase, content: left!.content, saved: left!.content })
    expect(await again.publish()).toEqual({ status: 'overtaken' })

    // On another computer nobody knows what it was begun from.
    localStorage.clear()
    stored.updatedAt = tick()
    const elsewhere = await openPipeline(owner, BLANK, true)
    expect(elsewhere).toMatchObject({ isDraftNewer: false, draftBase: null })
    const resumed = createEditing({ ...elsewhere, base: null, content: left!.content, saved: left!.content })
    expect(await resumed.publish()).toEqual({ status: 'overtaken' })
  })

  test('by the board that it was begun for, and by no other', async () => {
    const fresh = (scopeId: string) => ({ ...owner, pipelineId: null, scopeId })
    draft = { ...sent, name: 'Of the board', availabilityMode: 'scopes', scopeIds: ['board'], updatedAt: tick() }
    expect((await openPipeline(fresh('other'), BLANK, true)).draft).toBeNull()
    draft = null
    expect((await openPipeline(fresh('board'), BLANK, true)).draft?.content.name).toBe('Of the board')
    expect(loadLocalPipelineDraft(fresh('other'))).toBeNull()
  })
})
