/*
 * Tests the store of AI tasks, from registering and ending tasks to picking them up again after a
 * restart, and the labels that stored tasks carry. Tasks are put in local storage with `keep`, the
 * fake cloud gets its replies through `answer`, and `enter` then starts the store for one user.
 * Toasts land in an array, so a test can count them as well as read them.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../tests/support/api-calls.ts'
import { changeLanguage, text } from '../../core/i18n.ts'
import type { NewToast } from '../../core/toasts.ts'
import { aiTaskSubjectFromLabel, isPipelineDelegationText, localizeAiTaskLabel } from './labels.ts'
import { STORED_TEXTS, STRUCTURE_TITLE } from './stored-texts.ts'
import { createAiTasks } from './store.ts'
import { loadAiTasks, storageKeyOf, type AiTask } from './task.ts'

const task = (fields: Partial<AiTask> = {}): AiTask => ({
  id: 'mission-m',
  type: 'mission',
  status: 'running',
  progress: 0,
  orgSlug: 'acme',
  wsSlug: 'main',
  entityId: 'm',
  eventIndex: 0,
  ...fields,
})

let toasts: NewToast[]
let store: ReturnType<typeof createAiTasks>
let leave: () => void
/**
 * Writes what an earlier session would have left behind, so it has to come before `enter`.
 */
const keep = (...tasks: Partial<AiTask>[]) =>
  localStorage.setItem(storageKeyOf('ada'), JSON.stringify(tasks.map((fields) => task(fields))))
/**
 * Keeps the function that leaves the store, which `afterEach` calls so that nothing runs on into
 * the next test.
 */
const enter = () => void (leave = store.enter('ada'))
const only = () => store.tasks.get()[0]!

fakeCloud()
// Resets `leave` to an empty function, because several tests never enter and `afterEach` calls it
// all the same.
beforeEach(() => {
  localStorage.clear()
  toasts = []
  store = createAiTasks((toast) => void toasts.push(toast))
  leave = () => {}
})
afterEach(() => leave())

describe('the list', () => {
  it('takes a second registration as news of the first, and nothing new as nothing', () => {
    enter()
    const heard = vi.fn()
    store.registerTask(task({ label: 'a' }))
    store.markTaskRead('mission-m')
    // Subscribes only after the task has been marked as read, so that `heard` can report nothing
    // but the repeated registration.
    store.tasks.subscribe(heard)
    store.registerTask(task({ label: 'a' }))
    expect(heard).not.toHaveBeenCalled()
    store.registerTask(task({ label: 'b', logs: [] }))
    expect(only()).toMatchObject({ label: 'b', readAt: expect.any(String) as string })
    // `toEqual` ignores undefined fields, so this says that the logs are not in the stored copy.
    expect(loadAiTasks('ada')).toEqual([{ ...only(), logs: undefined }])
  })

  it('is unread again when it ends, and says so once', () => {
    store.registerTask(task({ label: 'Done', readAt: 'earlier' }))
    store.updateTask('mission-m', { progress: 50 })
    // Progress alone leaves the read mark as it is. Only the end, below, sets it to null.
    expect(only().readAt).toBe('earlier')
    store.updateTask('mission-m', { status: 'complete', terminalState: 'completed' })
    // The second 'complete' must not add a toast, hence the single one expected below.
    store.updateTask('mission-m', { status: 'complete' })
    expect(only().readAt).toBeNull()
    expect(toasts).toMatchObject([{ type: 'success', message: 'Done' }])
    store.updateTask('mission-m', { status: 'running' })
    // The key has to be gone, as `toHaveProperty` would also find one that holds undefined.
    expect(only()).not.toHaveProperty('terminalState')
  })

  it.each<[Partial<AiTask>, NewToast | undefined]>([
    [{ resolutionStatus: 'blocked' }, { type: 'error', message: text('aiTasks.ended.blocked') }],
    [{ resolutionStatus: 'partial' }, { type: 'info', message: text('aiTasks.ended.partial') }],
    [{ resolutionStatus: 'done' }, { type: 'success', message: text('aiTasks.completedDefault') }],
    [
      { detailPath: '/o/a/w/b/pipelines/r' },
      { type: 'info', message: text('aiTasks.completedMissionPipelineDelegatedHint') },
    ],
    [{ notifyOnComplete: false }, undefined],
  ])('ending with %j', (end, toast) => {
    store.registerTask(task())
    store.updateTask('mission-m', { status: 'complete', ...end })
    // `toMatchObject` compares the length of arrays, so an empty list here proves that there was
    // no toast.
    expect(toasts).toMatchObject(toast ? [toast] : [])
  })

  it('keeps ten, but every running one, and counts old marks as read', () => {
    // Makes t0 to t2 running and t3 to t11 complete. All 12 are still there after registering, and
    // the update of t0 cuts the list to ten. The three running tasks stay and leave room for seven
    // others, so t3 and t4, the oldest that have ended, drop out.
    for (let at = 0; at < 12; at++) store.registerTask(task({ id: `t${at}`, status: at < 3 ? 'running' : 'complete' }))
    expect(store.tasks.get()).toHaveLength(12)
    store.updateTask('t0', { progress: 1 })
    expect(store.tasks.get().map(({ id }) => id)).toEqual([
      't0',
      't1',
      't2',
      't5',
      't6',
      't7',
      't8',
      't9',
      't10',
      't11',
    ])
    // An entry without `readAt` takes its `updatedAt` as the mark, an explicit null stays unread,
    // and the bare number is dropped.
    localStorage.setItem(storageKeyOf('ada'), '[{"id":"a","updatedAt":"then"},{"id":"b","readAt":null},3]')
    expect(loadAiTasks('ada').map(({ readAt }) => readAt)).toEqual(['then', null])
  })
})

describe('what ran when the program was closed', () => {
  const events = (...names: string[]) => names.map((event) => ({ event, data: { toolId: 'tests' } }))
  const run = (status: string, fields: object = {}) => ({
    body: { status, updatedAt: new Date().toISOString(), progress: [], ...fields },
  })

  it('goes on from where it was', async () => {
    keep({ eventIndex: 2, subjectTitle: 'Receipts' })
    const progress = events('planning', 'step_started', 'step_started', 'complete')
    // The replies are used in order: the first finds the mission running, the second finds it
    // over.
    answer(run('running', { progress }), run('completed', { progress, resolutionStatus: 'blocked' }))
    const seen: number[] = []
    // Subscribes before entering, or the progress in between would be missed. By the time the wait
    // below ends, the task is already complete.
    store.tasks.subscribe(() => seen.push(store.tasks.get()[0]?.progress ?? 0))
    enter()
    await vi.waitFor(() => expect(only().status).toBe('complete'))
    expect(seen).toContain(34)
    // All four events have been taken in, counting on from the stored index of 2.
    expect(only()).toMatchObject({ resolutionStatus: 'blocked', readAt: null, eventIndex: 4 })
    expect(toasts).toMatchObject([{ type: 'error', message: text('aiTasks.ended.blocked') }])
  })

  // The columns are the test's name, the stored fields, the replies of the cloud and the outcome.
  // A 404 ends the task as failed, while a 503 leaves it running in the reconnecting phase, since
  // it says nothing about the task.
  it.each<[string, Partial<AiTask>, { status?: number; body?: unknown }[], Partial<AiTask>]>([
    [
      'asks the cloud when the events are gone',
      { type: 'wizard' },
      [{ status: 500 }, { body: { status: 'roadmap_generating' } }],
      { status: 'running', phase: text('aiTasks.phaseReconnecting') },
    ],
    [
      'fails when the cloud no longer knows it',
      { type: 'unlock' },
      [{ status: 404, body: {} }],
      { status: 'error', terminalState: 'failed' },
    ],
    [
      'waits when the cloud can say nothing',
      { type: 'pipeline' },
      [{ status: 503 }],
      { status: 'running', phase: text('aiTasks.phaseReconnecting') },
    ],
    ['gives up structuring, which cannot go on', { type: 'structure' }, [], { status: 'error' }],
  ])('%s', async (_, fields, replies, outcome) => {
    keep(fields)
    if (replies.length) answer(...replies)
    enter()
    await vi.waitFor(() => expect(only()).toMatchObject(outcome))
    // Structuring has to fail without asking the cloud at all.
    if (!replies.length) expect(sent).toEqual([])
  })

  it('is left alone when another person signs in', async () => {
    keep({})
    answer(run('running'))
    enter()
    // Waits for the first request, so that the task is really being followed when the user leaves.
    await vi.waitFor(() => expect(sent).toHaveLength(1))
    leave()
    expect(store.tasks.get()).toEqual([])
    // Leaving empties the list in memory but not the storage, so the task is there for the next
    // time.
    expect(loadAiTasks('ada')).toHaveLength(1)
  })
})

describe('a stored label', () => {
  const tables = import.meta.glob<Record<string, string>>('../../locales/*/*.ts', { eager: true, import: 'default' })
  // Looks through the tables of one language for the first that has the key, and gives undefined
  // when none does.
  const inTable = (language: string, key: string) =>
    Object.entries(tables).find(([file, table]) => file.includes(`/${language}/`) && key in table)?.[1][key]

  it('is known by the words of the tables', () => {
    // The stored texts are pairs of English and French. Changing a wording in the tables alone
    // fails here, because labels are recognised by these words.
    for (const [key, texts] of Object.entries({ ...STORED_TEXTS, 'cardModal.structureTitle': STRUCTURE_TITLE }))
      expect([inTable('en', key), inTable('fr', key)]).toEqual(texts)
  })

  it('shows in the language of now', async () => {
    await changeLanguage('fr')
    const shown = ['Mission completed (3 steps)', 'Mission: Reçus', 'Step 2: tests', 'Reconnecting...', 'Other'].map(
      localizeAiTaskLabel,
    )
    // Goes back to English before anything is checked, so a failed expectation can't leave later
    // tests in French.
    await changeLanguage('en')
    expect(shown).toEqual([
      'Mission terminée (3 étapes)',
      'Mission\u00a0: Reçus',
      'Étape 2\u00a0: tests',
      'Reconnexion…',
      'Other',
    ])
    // Now the other way round: a French label turns English, while the subject 'Reçus' stays as it
    // was written.
    expect(localizeAiTaskLabel("Structurer avec l'IA : Reçus")).toBe('Structure with AI: Reçus')
    expect(aiTaskSubjectFromLabel('Déblocage : Beta')).toBe('Beta')
    expect(isPipelineDelegationText('Suivez l’avancement dans l’exécution du pipeline')).toBe(true)
  })
})
