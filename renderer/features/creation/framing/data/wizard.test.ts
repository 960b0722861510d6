/*
 * Plays scenes through createWizard against a faked cloud: answers are queued first, the requests
 * of an action use them up in order, and the state, the requests and the tray show what came of
 * it. Each scene begins with the same helper, which opens a wizard and sets the shared function
 * that closes it. A reload is therefore a close and a second open over the same session storage.
 * Timeouts are faked, so polling and reconnecting take no real time.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { answer, AT, fakeCloud, jsonOf, sent } from '../../../../../tests/support/api-calls.ts'
import type { ProjectDraft } from '../../../../api/project-drafts.ts'
import type { RefinementRound } from '../../../../api/refining.ts'
import { text } from '../../../../core/i18n.ts'
import { createWizard } from './wizard.ts'

const round = (roundNumber: number): RefinementRound => ({
  roundNumber,
  questions: [{ id: `q${roundNumber}`, question: 'Who?', type: 'text' }],
  answers: {},
  readiness: null,
})
const phase = { id: 'p1', name: 'Find out', description: '', estimatedDuration: '', deliverables: [] }
/**
 * With framing and rounds in it, this counts as a whole draft for wholeDraft, so an answer that
 * carries it causes no further GET.
 */
const draft = (fields: Partial<ProjectDraft> = {}): ProjectDraft => ({
  id: 'd1',
  framing: { name: 'Shop', description: '', contextDocuments: [] },
  refinementRounds: [round(1)],
  currentReadiness: null,
  recommendedRounds: 3,
  maxRounds: 5,
  roadmap: null,
  status: 'refining',
  aiProcessing: false,
  updatedAt: '2026-01-01T00:00:00Z',
  ...fields,
})
const stream = (...events: [string, object][]) => ({
  type: 'text/event-stream',
  body: events.map(([event, data]) => `event: ${event}\ndata: ${JSON.stringify(data)}\n\n`).join(''),
})
/**
 * Keeps the last piece of the path with its query, so that a reconnect shows the index it asks
 * from, as in GET progress?lastIndex=2.
 */
const requests = () => sent.map(({ method, path }) => `${method} ${path.split('/').at(-1)}`)

let leave: () => void
const toasts = vi.fn()
const nameProject = vi.fn(async () => {})
const tray = { registerTask: vi.fn(), updateTask: vi.fn() }

const EMPTY = { name: 'Shop', description: '', contextDocuments: [] }

/**
 * Null opens on a bare brief without a draft. A draft that is ready for its roadmap or being built
 * sends requests as soon as it is opened, so their answers must be queued before this is called.
 */
async function open(found: ProjectDraft | null) {
  const [orgSlug, wsSlug] = AT
  const wizard = createWizard({
    orgSlug,
    wsSlug,
    projectId: null,
    tray,
    tell: toasts,
    writesRoadmap: true,
    find: async () => (found ? { draft: found } : { brief: EMPTY }),
    moreOfDraft: async () => ({}),
    nameProject,
  })
  leave = wizard.open()
  await vi.waitFor(() => expect(wizard.state.get().start).toBe('ready'))
  return wizard
}

fakeCloud()
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.clearAllMocks()
  // Unsent edits are kept by draft id, and the drafts here share d1: without this a test could
  // find the edits of the one before.
  sessionStorage.clear()
})
afterEach(() => {
  leave()
  vi.useRealTimers()
})

describe('the brief', () => {
  const begun = draft({ status: 'framing', refinementRounds: [] })

  it('keeps words and documents that a draft does not have yet, over a reload', async () => {
    const wizard = await open(begun)
    wizard.changeDocuments(() => ['notes'])
    wizard.setBrief({ description: 'Sells bread' })
    // Nothing was sent by now. The second open finds both edits because the draft still has the
    // words and the document sizes that they were made from.
    leave()
    expect((await open(begun)).state.get().brief).toEqual({
      name: 'Shop',
      description: 'Sells bread',
      contextDocuments: ['notes'],
    })
  })

  it('becomes one draft, although the answer to the first attempt got lost', async () => {
    const wizard = await open(null)
    // The creation is refused, the list then holds a fitting draft, and the analysis runs on that
    // one. The second attempt looks at the list only because the first has failed.
    answer({ status: 418, body: {} }, { body: [begun] }, stream(['complete', { draft: draft() }]))
    await wizard.submitBrief()
    await wizard.submitBrief()
    expect(requests()).toEqual(['POST project-drafts', 'GET project-drafts', 'POST refine'])
    expect(wizard.state.get()).toMatchObject({ draftId: 'd1', step: 'refining' })
  })

  it('leaves what a colleague has written meanwhile, and takes a name back that the project had got', async () => {
    const wizard = await open(begun)
    const theirs = { ...EMPTY, description: 'Sells bread' }
    // The answers are for reading the newest draft, for saving, and for the analysis, which is
    // refused.
    const send = (name: string, newest: typeof theirs) => {
      wizard.setBrief({ name })
      const body = draft({ ...begun, framing: newest })
      answer({ body }, { body }, { status: 418, body: {} })
      return wizard.submitBrief()
    }
    // The person changed the name alone, so the description that goes out is the colleague's.
    await send('Bakery', theirs)
    // No plan came of it, but the cloud has the name by now.
    await send('Shop', { ...theirs, name: 'Bakery' })
    const saved = sent.filter(({ method }) => method === 'PATCH').map(jsonOf)
    expect(saved).toEqual([{ ...theirs, name: 'Bakery' }, theirs])
    // Shop is also the name that the draft was opened with; it is sent to the project again only
    // because Bakery went there before.
    expect(nameProject.mock.calls).toEqual([['Bakery'], ['Shop']])
  })
})

describe('a round of questions', () => {
  it('waits for the next round when the answer breaks off, and shows no old question meanwhile', async () => {
    const wizard = await open(draft())
    wizard.setAnswers({ q1: 'Everybody' })
    const after = draft({ refinementRounds: [round(1), round(2)] })
    // In order: a stream that ends without a result, the draft that is still being worked on, a
    // failed look at the status, a status that says the work is over, and the new draft.
    answer(
      stream(['progress', {}]),
      { body: draft({ aiProcessing: true }) },
      { status: 503 },
      { body: { aiProcessing: false, status: 'refining' } },
      { body: after },
    )
    await wizard.refine(false)
    expect(wizard.state.get()).toMatchObject({ isProcessing: true, error: '' })
    await vi.advanceTimersByTimeAsync(2000)
    expect(wizard.state.get().isProcessing).toBe(true)
    // The failed look doubled the pause from 2000 to 4000 ms. The answer to the first round was
    // kept for a count of one round; now there are two, so it isn't taken up and the answers are
    // empty.
    await vi.advanceTimersByTimeAsync(4000)
    expect(wizard.state.get()).toMatchObject({ isProcessing: false, rounds: after.refinementRounds, answers: {} })
  })

  it('keeps the answers of a round that was refused, over a reload too', async () => {
    const wizard = await open(draft())
    wizard.setAnswers({ q1: 'Everybody' })
    // The draft read after the refusal still has one round, so the failure stands and the kept
    // answers aren't forgotten.
    answer({ status: 418, body: {} }, { body: draft() })
    await wizard.refine(false)
    expect(wizard.state.get()).toMatchObject({ isProcessing: false, answers: { q1: 'Everybody' } })
    expect(toasts).toHaveBeenCalledOnce()
    leave()
    expect((await open(draft())).state.get().answers).toEqual({ q1: 'Everybody' })
  })

  it('takes one thing at a time, and goes straight on to the roadmap that was asked for', async () => {
    const wizard = await open(draft())
    answer(stream(['complete', { draft: draft({ status: 'ready_for_roadmap' }) }]), {
      body: draft({ status: 'roadmap', roadmap: { phases: [phase] } }),
    })
    const steps = new Set<string>()
    wizard.state.subscribe(() => void steps.add(wizard.state.get().step))
    // The first call is acting before it gives control back, so the two after it do nothing and
    // send nothing.
    void wizard.refine(true)
    void wizard.refine(true)
    void wizard.backToRefining()
    await vi.waitFor(() => expect(wizard.state.get()).toMatchObject({ step: 'roadmap', isActing: false }))
    expect(requests()).toEqual(['POST refine', 'POST generate-roadmap'])
    // The set gathers each step that was drawn on the way, not just the last.
    expect(steps).not.toContain('framing')
  })

  it('shows the roadmap that it was given, whatever the draft says of itself meanwhile', async () => {
    const ready = draft({ status: 'ready_for_roadmap' })
    // Queued before opening, as the wizard asks for this roadmap by itself. The first answer has
    // only the roadmap and the second a draft without one; the two are joined, and the step moves
    // on although the status hasn't.
    answer({ body: { roadmap: { phases: [phase] } } }, { body: ready })
    const wizard = await open(ready)
    const shown = { step: 'roadmap', phases: [phase], isActing: false }
    await vi.waitFor(() => expect(wizard.state.get()).toMatchObject(shown))
  })

  it('asks once by itself for a roadmap that fails', async () => {
    answer({ status: 418, body: {} }, { body: draft({ status: 'ready_for_roadmap' }) })
    const wizard = await open(draft({ status: 'ready_for_roadmap' }))
    const roadmapError = text('api.drafts.generateRoadmapFailed')
    await vi.waitFor(() => expect(wizard.state.get()).toMatchObject({ roadmapError, step: 'roadmap_transition' }))
    // Time alone brings no second attempt: one request for the roadmap, and one for the draft to
    // see whether it was written after all.
    await vi.advanceTimersByTimeAsync(10_000)
    expect(requests()).toEqual(['POST generate-roadmap', 'GET d1'])
  })
})

// Builds under way are held by draft id outside of the wizard. Each test here lets its build end,
// or the next would be given the old one for d1.
describe('building the project', () => {
  const planned = draft({ status: 'roadmap', roadmap: { phases: [phase] } })

  it('leaves out what has no title, and keeps edits until they are saved', async () => {
    const edited = {
      ...phase,
      name: 'Ask',
      deliverables: [
        { id: 'a', title: 'Five talks' },
        { id: 'b', title: ' ' },
      ],
    }
    ;(await open(planned)).setPhases([edited])
    leave()
    const wizard = await open(planned)
    expect(wizard.state.get().phases).toEqual([edited])
    // The cloud need not answer with the whole draft.
    answer({ body: {} }, { body: planned }, stream(['complete', { projectId: 'shop' }]))
    await wizard.build()
    // The deliverable with the blank title stays on the screen as an edit, but isn't sent.
    expect(jsonOf(sent[0]!)).toEqual({ phases: [{ ...edited, deliverables: [{ id: 'a', title: 'Five talks' }] }] })
    await vi.waitFor(() => expect(wizard.state.get().build?.state.get().projectId).toBe('shop'))
    // Nobody called watch on the build, so the list has to tell of its end.
    expect(tray.updateTask).toHaveBeenLastCalledWith(
      'draft-d1',
      expect.objectContaining({ status: 'complete', projectId: 'shop', notifyOnComplete: true }),
    )
  })

  it('follows a build that somebody else has begun, from where its events broke off', async () => {
    const building = draft({ status: 'generating', roadmap: { phases: [phase] } })
    // Two events arrive before the stream ends, and the draft says that it is still generating.
    // The next stream is therefore asked for from index 2, after the first pause of 1000 ms.
    answer(
      stream(['columns_created', { columns: [{ name: 'To do' }] }], ['task_created', { taskTitle: 'Five talks' }]),
      { body: building },
      stream(['complete', { projectId: 'shop' }]),
    )
    const { build } = (await open(building)).state.get()
    await vi.advanceTimersByTimeAsync(1000)
    await vi.waitFor(() => expect(build?.state.get().stage).toBe('complete'))
    expect(requests()).toEqual(['GET progress?lastIndex=0', 'GET d1', 'GET progress?lastIndex=2'])
    expect(tray.registerTask).not.toHaveBeenCalled()
  })

  it('says that it failed only when the draft says so, and goes on from the roadmap', async () => {
    const wizard = await open(planned)
    // The saved roadmap, the stream of the build, and the draft that retryBuild reads. An error
    // event ends the build without asking the draft, and its raw message gives way to a general
    // one.
    answer({ body: planned }, stream(['error', { message: 'Stack trace of the model' }]), { body: planned })
    await wizard.build()
    const failed = { stage: 'error', error: text('wizard.exec.unknownError') }
    await vi.waitFor(() => expect(wizard.state.get().build?.state.get()).toMatchObject(failed))
    await wizard.retryBuild()
    expect(wizard.state.get()).toMatchObject({ step: 'roadmap', build: null })
  })
})
