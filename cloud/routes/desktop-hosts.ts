/*
 * Lets a desktop computer declare its runners and then fetch, claim and finish the work queued for
 * it. AI jobs and host commands sit in separate tables but take the same path: queued, claimed,
 * then completed or failed. Before a piece of work is listed or changed, expireWork runs and the
 * calling computer is matched against the row, so work has to be claimed by its own computer
 * before that computer can end it.
 */
import type { HostSyncPayload } from '../../shared/runner-hosts.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import {
  aiJobs,
  assertOwnHost,
  expireWork,
  hostCommands,
  hostOf,
  runnerHosts,
  type AiJobRow,
  type HostCommandRow,
} from '../agents/desktop-hosts.ts'
import type { Table } from '../server/table.ts'
import { acceptNewRunners, runnersOf } from '../agents/tool-access.ts'
import { now } from '../server/input.ts'

type WorkRow = HostCommandRow | AiJobRow

/** A piece of work of the computer that calls; another computer's is as good as absent. */
function workOf<Row extends WorkRow>(call: WorkspaceCall, table: Table<Row>, id: string | undefined): Row {
  // Runs before the lookup, so that claim and end judge the status as expireWork leaves it.
  expireWork(call.cloud)
  const work = table.get(id ?? '')
  // A missing row has no workspaceId, so it fails the first comparison and gets the same 404 as
  // work of another workspace or computer.
  if (work?.workspaceId !== call.workspace.id || work.desktopHostId !== hostIdOf(call))
    throw new Refusal(404, 'DESKTOP_WORK_NOT_FOUND', 'There is no such work for this computer.')
  return work
}

/** The page speaks for its computer without the header: the address names the computer too. */
const hostIdOf = (call: WorkspaceCall) => {
  const { hostId } = call.params
  // The job routes have no hostId in their path and fall back to hostOf; the command routes carry
  // one, which assertOwnHost has to accept first.
  return hostId ? assertOwnHost(call, hostId) : hostOf(call)
}

function claim<Row extends WorkRow>(work: Row): Row {
  // Unlike end, a repeated claim is refused, even from the same computer: the second call finds
  // the status claimed and gets a 409.
  if (work.status !== 'queued') throw new Refusal(409, 'DESKTOP_WORK_NOT_QUEUED', `This work is ${work.status}.`)
  return Object.assign(work, { status: 'claimed', claimedAt: now() })
}

/** A repeat of the same end is accepted: the answer to the first may have been lost. */
function end(
  work: WorkRow,
  status: 'completed' | 'failed',
  fields: Partial<Pick<WorkRow, 'error'>> & { result?: unknown },
) {
  // Returns before fields is written, so the result or error of the first report stands. A fail
  // after a complete does not match here and is refused below, since completed is not claimed
  // either.
  if (work.status === status) return { status }
  if (work.status !== 'claimed') throw new Refusal(409, 'DESKTOP_WORK_NOT_CLAIMED', `This work is ${work.status}.`)
  Object.assign(work, { ...fields, status })
  return { status }
}

const queuedFor = <Row extends WorkRow>(call: WorkspaceCall, table: Table<Row>) => {
  expireWork(call.cloud)
  // Work leaves this list as soon as it is claimed. With nothing queued the answer is an empty
  // list.
  return table.filter(
    ({ workspaceId, desktopHostId, status }) =>
      workspaceId === call.workspace.id && desktopHostId === hostIdOf(call) && status === 'queued',
  )
}

const routes: Routes = (api) => {
  api.workspace.post('/desktop/local-runners/sync', 'ai.use', ({ cloud, user, workspace, body }) => {
    const payload = body as unknown as HostSyncPayload
    if (payload.schemaVersion !== 3 || !payload.desktopHostId)
      throw new Refusal(400, 'DESKTOP_HOST_PAYLOAD_INVALID', 'This declaration cannot be read.')
    const known = runnerHosts(cloud).find(
      ({ workspaceId, desktopHostId }) => workspaceId === workspace.id && desktopHostId === payload.desktopHostId,
    )
    // The revision has to grow: with 7 stored, a declaration of 6 or 7 gets the stored row back
    // unchanged, and only 8 or more is written.
    const lastSeenAt = now()
    // Two declarations can overtake each other on the way.
    if (known && payload.inventoryRevision <= known.inventoryRevision) return known
    // Taken before the row changes, because acceptNewRunners needs the earlier runners beside the
    // new row. A first declaration has none.
    const before = known ? runnersOf(known) : []
    // The owner and the time come after the payload, so nothing the computer sends under these
    // names can replace them.
    const fields = { ...payload, ownerId: user.id, lastSeenAt }
    const host = known
      ? runnerHosts(cloud).change(known.id, fields)
      : runnerHosts(cloud).add({ ...fields, workspaceId: workspace.id })
    acceptNewRunners(cloud, host, before)
    return host
  })

  api.workspace.get('/desktop/local-ai/jobs', 'ai.use', (call) => queuedFor(call, aiJobs(call.cloud)))
  api.workspace.post('/desktop/local-ai/jobs/:jobId/claim', 'ai.use', (call) =>
    claim(workOf(call, aiJobs(call.cloud), call.params['jobId'])),
  )
  api.workspace.post('/desktop/local-ai/jobs/:jobId/complete', 'ai.use', (call) =>
    end(workOf(call, aiJobs(call.cloud), call.params['jobId']), 'completed', { result: call.body['result'] }),
  )
  api.workspace.post('/desktop/local-ai/jobs/:jobId/fail', 'ai.use', (call) =>
    end(workOf(call, aiJobs(call.cloud), call.params['jobId']), 'failed', { error: requiredText(call.body, 'reason') }),
  )

  api.workspace.get('/desktop/local-runners/:hostId/commands', 'ai.use', (call) =>
    queuedFor(call, hostCommands(call.cloud)),
  )
  api.workspace.post('/desktop/local-runners/:hostId/commands/:commandId/claim', 'ai.use', (call) =>
    claim(workOf(call, hostCommands(call.cloud), call.params['commandId'])),
  )
  api.workspace.post('/desktop/local-runners/:hostId/commands/:commandId/complete', 'ai.use', (call) =>
    end(workOf(call, hostCommands(call.cloud), call.params['commandId']), 'completed', { result: call.body['result'] }),
  )
  api.workspace.post('/desktop/local-runners/:hostId/commands/:commandId/fail', 'ai.use', (call) =>
    end(workOf(call, hostCommands(call.cloud), call.params['commandId']), 'failed', {
      error: requiredText(call.body, 'error'),
    }),
  )
}
export default routes
