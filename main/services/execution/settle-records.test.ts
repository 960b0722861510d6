/*
 * Checks that a record is judged by what it says when its turn comes, not by what it said when a
 * list of waiting records was made. Each test writes records into a real file in a temporary
 * folder, then lets stubbed cloud calls change one record while another is being settled.
 * Deliveries, recovery, selection and user actions are driven in turn over the same file and the
 * same live runs. The ids that reach the stubs are gathered in one array, so a test can show which
 * missions the cloud was asked about and which were left alone.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { MissionCompletionPayload } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import { CloudHttpError } from '../cloud/http.ts'
import type { WorkspaceCalls } from './calls.ts'
import { claimedIn, Deliveries } from './deliveries.ts'
import { ExecutionFile } from './file.ts'
import { LiveRuns } from './live-run.ts'
import { Recovery } from './recovery.ts'
import { MissionSelection } from './selection.ts'
import { UserActions } from './user-actions.ts'
import type { WorkingFolders } from './working-folders.ts'

/** Two runs wait for the cloud; while it answers for the first, the second comes to its end by itself. */
let folder: string
let file: ExecutionFile
/**
 * One instance serves all tests while the file is made anew for each, so a mission that stays in
 * hand here would still be in hand for the next test that uses its id. The stubbed signal never
 * fires, so no run is stopped through it.
 */
const runs = new LiveRuns(() => ({ signal: new AbortController().signal, abort() {}, dispose() {} }))
const workspace = { id: 'studio', slug: 'studio', orgSlug: 'acme' } as DesktopWorkspace
const { signal } = new AbortController()
const asked: string[] = []
/**
 * Claimed for the same workspace and user that the stubbed calls carry, so the result belongs to
 * the session that tries to deliver it.
 */
const result = {
  completionPayload: { summary: 'Done.' } as MissionCompletionPayload,
  ...claimedIn({ workspace, userId: 'ada' }),
}

beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-settle-'))
  file = new ExecutionFile(path.join(folder, 'local-execution.json'))
  // The stubs of each test push into this very array, so it is emptied in place rather than
  // replaced.
  asked.length = 0
})
afterEach(() => rmSync(folder, { recursive: true, force: true }))

/**
 * Builds deliveries and recovery over one file and one set of live runs, as both have to see the
 * same records and the same missions in hand. The given functions are the only cloud calls that
 * exist: the cast hides the rest, and calling one of those would throw.
 */
function settling(calls: object) {
  const callsTo = () => ({ workspace, userId: 'ada', ...calls }) as WorkspaceCalls
  const services = { file, runs, callsTo, reportError() {} }
  const deliveries = new Deliveries(services)
  const folders = { async removeAttachments() {} } as unknown as WorkingFolders
  return {
    calls: callsTo(),
    deliveries,
    recovery: new Recovery({ ...services, deliveries, folders, boot: Promise.resolve(undefined) }),
  }
}

it('sends no result that has arrived meanwhile', async () => {
  // The order of writing matters: the expectation below holds only if 'first', written last, is
  // visited first. Were 'second' visited first, it would be sent before anything could change it.
  await file.recordExecution('second', { status: 'delivery_pending', ...result })
  await file.recordExecution('first', { status: 'delivery_pending', ...result })
  const { calls, deliveries } = settling({
    async complete(id: string) {
      asked.push(id)
      // Ends 'second' while 'first' is still being delivered. A list of waiting records made
      // before this call still names 'second', so only a new look at its record keeps it from
      // being sent.
      if (id === 'first') await file.recordExecution('second', { status: 'completed' })
      return { status: 'completed' }
    },
  })
  await deliveries.retryPendingMissionCompletions(calls, signal)
  expect(asked).toEqual(['first'])
})

it('never goes on with a mission whose result came while another one was looked at', async () => {
  await file.changeSettings({ enabled: true })
  await file.recordExecution('second', { status: 'interrupted', resumeAvailable: true })
  const { calls, deliveries, recovery } = settling({
    async fail(id: string) {
      asked.push(id)
      // By now the list of missions is already in use and shows 'second' as running, and its
      // record was resumable when the round began. From here on it holds a result that a resume
      // would put at risk.
      await file.recordExecution('second', { status: 'delivery_pending', ...result })
    },
  })
  // No repository is found for any mission, which is what leads to the failure report for 'first'
  // and with it to the change of 'second'.
  const services = {
    file,
    runs,
    deliveries,
    recovery,
    owner: { recovered: new Set() },
    folders: { async findRepositoryForMission() {}, async whyNone() {} },
  }
  const selection = new MissionSelection(services as unknown as ConstructorParameters<typeof MissionSelection>[0])
  const project = { name: 'Elsewhere' }
  const missions = [
    { id: 'first', status: 'queued', project },
    { id: 'second', status: 'running', project },
  ]
  await selection.runEligibleMissions(calls, missions, signal)
  expect(asked).toEqual(['first'])
  // An empty set shows that 'second' was not taken up for recovery either, which the list of
  // failed ids alone would not tell.
  expect(services.owner.recovered).toEqual(new Set())
})

it('never writes over a result because the cloud does not answer for its mission', async () => {
  await file.recordExecution('second', { status: 'running', runnerProcess: null })
  await file.recordExecution('first', { status: 'running', runnerProcess: null })
  const { calls, recovery } = settling({
    async status(id: string) {
      asked.push(id)
      if (id === 'first') await file.recordExecution('second', { status: 'delivery_pending', ...result })
      // A 503 says nothing about the mission itself, so 'first' stays running and only keeps the
      // message as its last error. 'second' must not even get that treatment, as its result
      // arrived during the call.
      throw new CloudHttpError('away', 503)
    },
  })
  await recovery.reconcileUnlistedInterruptedMissions(calls, [], signal)
  expect(await file.findStoredExecution('second')).toMatchObject({ status: 'delivery_pending', ...result })
  expect(await file.findStoredExecution('first')).toMatchObject({ status: 'running', lastError: 'away' })
})

it('takes over the end of a mission that waited to be resumed, and of one that the cloud has forgotten', async () => {
  await file.recordExecution('forgotten', { status: 'running', runnerProcess: null })
  await file.recordExecution('cancelled', { status: 'interrupted', resumeAvailable: true, runnerProcess: null })
  const { calls, recovery } = settling({
    async status(id: string) {
      // A 404 is an answer, unlike the 503 above: the cloud no longer knows the mission, so its
      // record ends as failed.
      if (id === 'forgotten') throw new CloudHttpError('Mission not found', 404)
      return { status: 'cancelled' }
    },
    async fail(id: string, _reason: string, runnerStopped: boolean) {
      // Only a report that the runner has stopped is counted, since that is what confirms a
      // cancellation. The forgotten mission must not appear among them.
      if (runnerStopped) asked.push(id)
      return { status: 'cancelled' }
    },
  })
  await recovery.reconcileUnlistedInterruptedMissions(calls, [], signal)
  expect(await file.findStoredExecution('forgotten')).toMatchObject({ status: 'failed' })
  expect(await file.findStoredExecution('cancelled')).toMatchObject({
    status: 'cancelled',
    cancellationAckPending: false,
  })
  expect(asked).toEqual(['cancelled'])
})

it('tells the cloud at the next sign-in of a run that was given up without a session', async () => {
  await file.recordExecution('old', { status: 'interrupted', runnerProcess: null, completionWorkspaceId: workspace.id })
  const { calls, deliveries } = settling({ fail: async (id: string) => void asked.push(id) })
  // Without a session the failure can only be written down. The workspace id in the record is what
  // ties it to the calls that later deliver it.
  const cloud = { getAuthContext: () => Promise.reject(new Error('Quillon session required.')) }
  const services = { cloud, file, runs, deliveries, state: {}, boot: undefined }
  await new UserActions(services as unknown as ConstructorParameters<typeof UserActions>[0]).markFailed('old')
  // The same retry that confirms cancellations also hands in failures that are still owed, and
  // clears the pending flag once the call succeeds.
  await deliveries.retryPendingCancellationAcknowledgements(calls, signal)
  expect(asked).toEqual(['old'])
  expect(await file.findStoredExecution('old')).toMatchObject({ status: 'failed', failureDeliveryPending: false })
})

it('leaves a run as it is that has ended since its user saw it interrupted', async () => {
  await file.recordExecution('done', { status: 'completed', summary: 'Done.' })
  const { calls, deliveries } = settling({
    fail: async (id: string) => void asked.push(id),
    missions: async () => [],
  })
  const cloud = { getAuthContext: async () => ({ selectedWorkspace: workspace, userId: 'ada' }) }
  const state = { takeMissions() {} }
  const services = { cloud, file, runs, deliveries, state, callsTo: () => calls, async syncHost() {} }
  const actions = new UserActions(services as unknown as ConstructorParameters<typeof UserActions>[0])
  // Both actions come from a view that still showed the run as interrupted. Neither may touch the
  // completed record or report a failure to the cloud.
  await actions.markFailed('done')
  await actions.resume('done', async () => {})
  expect(await file.findStoredExecution('done')).toMatchObject({ status: 'completed', summary: 'Done.' })
  expect(asked).toEqual([])
})
