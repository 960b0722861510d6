/*
 * Drives a whole tunnel through mocked cloud calls to check that a set-up is applied once and that
 * its language does not change at the wrong moment. With no questions and a single board to
 * create, each run is short: two steps reach the preview and a third applies it. Since the record
 * of sent set-ups belongs to the module, tunnels made for the same workspace share it, even across
 * tests.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import * as setup from '../../../api/setup-wizard.ts'
import * as places from '../../../api/workspaces.ts'
import { createTunnel, type Surroundings } from './tunnel.ts'

vi.mock('../../../api/setup-wizard.ts')
vi.mock('../../../api/workspaces.ts')
vi.mock('../../../api/projects.ts', () => ({
  // The description equals the brief typed below, which is how the tunnel finds the project of an
  // earlier attempt.
  listWorkspaceProjects: async () => [{ id: 'first', description: 'A new shop' }],
}))

/**
 * Lacks `workspace.update`, and allows creating a project, so the board can be applied.
 */
const AUDIT: setup.SetupWizardAudit = { permissions: ['project.create'], facts: { integrations: [] } }
const BOARD = { id: 'board', blockId: 'board', kind: 'create', title: 'A board', enabledByDefault: true } as const
const around = {
  isSetUp: false,
  refreshWorkspaces: async () => {},
  defer() {},
  tell: vi.fn(),
} as unknown as Surroundings

beforeEach(() => {
  // Removes calls, results and queued rejections of the former test, so the defaults have to be
  // set again each time.
  vi.resetAllMocks()
  vi.mocked(setup.getSetupWizardStatus).mockResolvedValue(AUDIT)
  vi.mocked(setup.generateSetupWizardQuestions).mockResolvedValue({ questions: [] })
  vi.mocked(setup.generateSetupWizardDraft).mockResolvedValue({ actions: [BOARD] } as unknown as setup.SetupWizardDraft)
  // The first attempt fails as a lost connection does, which leaves open whether the cloud carried
  // it out.
  vi.mocked(setup.applySetupWizard).mockRejectedValueOnce(new TypeError('Failed to fetch'))
})

it.each([
  { case: 'the answer got lost', setupCompleted: true, calls: 1 },
  { case: 'nothing was done', setupCompleted: false, calls: 2 },
])('sets a workspace up once, also when it is tried again because $case', async ({ setupCompleted, calls }) => {
  vi.mocked(places.getWorkspace).mockResolvedValue({ setupCompleted } as places.Workspace)
  // Does not remove the queued rejection: the first call still fails and the second gets this
  // result.
  vi.mocked(setup.applySetupWizard).mockResolvedValue({
    results: [],
    setup: { status: 'completed' },
    audit: AUDIT,
    boardDraft: null,
  })
  const tunnel = createTunnel({ orgSlug: 'acme', wsSlug: 'default' }, () => around)
  await tunnel.load()
  tunnel.handlers.onCustomAnswer({ id: 'project_brief' } as setup.SetupWizardQuestion, 'A new shop')
  // The brief, the domain, the preview, and its button.
  for (let step = 0; step < 3; step++) await tunnel.next()
  expect(tunnel.state.get().phase).toBe('error')
  // If the workspace says it is set up, the retry builds its result without sending, leaving one
  // call. Otherwise it sends again, which makes two.
  await tunnel.retry()
  const { phase, result } = tunnel.state.get()
  expect(phase).toBe('done')
  // Its planning comes next.
  if (setupCompleted) expect(result?.boardDraft).toEqual({ projectId: 'first' })
  expect(setup.applySetupWizard).toHaveBeenCalledTimes(calls)
})

it('changes its language only where nothing that was asked for in the old one is still to come', async () => {
  const speak = vi.fn(async () => {})
  const tunnel = createTunnel({ orgSlug: 'acme', wsSlug: 'default' }, () => ({ ...around, speak }))
  const loaded = tunnel.load()
  // Comes while the phase is still `loading`, so it has to be ignored.
  await tunnel.switchSetupLanguage('fr')
  await loaded
  await tunnel.next()
  const proposal = deferred<setup.SetupWizardDraft>()
  vi.mocked(setup.generateSetupWizardDraft).mockReturnValue(proposal.promise)
  const prepared = tunnel.next()
  // Ignored as well: the preview is on its way, and its proposal would arrive in the old language.
  await tunnel.switchSetupLanguage('fr')
  proposal.resolve({ actions: [BOARD] } as unknown as setup.SetupWizardDraft)
  await prepared
  expect(tunnel.state.get()).toMatchObject({ phase: 'ready', slideKey: 'preview', language: 'en' })
  expect(speak).not.toHaveBeenCalled()
})

it('can be put off while the cloud is silent, says later how it ended, and applies nothing twice', async () => {
  vi.mocked(places.getWorkspace).mockResolvedValue({ setupCompleted: false } as places.Workspace)
  const answer = deferred<setup.SetupWizardApplyResult>()
  // The reset also removes the rejection queued before each test, so the first call stays open
  // until `answer` is resolved.
  vi.mocked(setup.applySetupWizard).mockReset().mockReturnValue(answer.promise)
  const begin = async () => {
    const tunnel = createTunnel({ orgSlug: 'acme', wsSlug: 'default' }, () => around)
    await tunnel.load()
    for (let step = 0; step < 2; step++) await tunnel.next()
    // Wrapped in an object because an async function returning the bare promise would wait for it,
    // and the apply is meant to stay pending.
    return { tunnel, applied: tunnel.next() }
  }
  const first = await begin()
  first.tunnel.deferOnboarding()
  first.tunnel.stop()
  // The second tunnel finds the first one's request for the same workspace and waits for it
  // instead of sending its own.
  const second = await begin()
  answer.resolve({ results: [], setup: { status: 'completed' }, audit: AUDIT, boardDraft: null })
  await Promise.all([first.applied, second.applied])
  // Only the tunnel that was left reports through `tell`; the second one shows its result itself.
  expect(around.tell).toHaveBeenCalledExactlyOnceWith('success', expect.any(String))
  expect(second.tunnel.state.get().phase).toBe('done')
  expect(setup.applySetupWizard).toHaveBeenCalledOnce()
})
