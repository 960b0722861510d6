import type { HostCommand, LocalAiJob, LocalAiJobResult } from '../../shared/missions.ts'
import type { HostSyncPayload } from '../../shared/runner-hosts.ts'
import { Refusal, type Call, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { changeMission, missions, reportProgress, type MissionRow } from './missions.ts'
import { languageOf } from '../server/directory.ts'
import { now } from '../server/input.ts'
import { sayIn } from '../server/words.ts'

/** A computer as it last declared itself to one workspace. */
export interface RunnerHostRow extends HostSyncPayload {
  id: string
  workspaceId: string
  ownerId: string
  lastSeenAt: string
}

type HostCall = Pick<Call, 'cloud' | 'request' | 'user'>

/** Refuses to speak for a computer that somebody else declared. */
export function assertOwnHost({ cloud, user }: Omit<HostCall, 'request'>, desktopHostId: string): string {
  const declared = runnerHosts(cloud).filter((host) => host.desktopHostId === desktopHostId)
  if (declared.length > 0 && declared.every(({ ownerId }) => ownerId !== user.id))
    throw new Refusal(403, 'DESKTOP_HOST_NOT_YOURS', 'This computer belongs to somebody else.')
  return desktopHostId
}

/** The computer that calls, by the header that every route bound to it carries. */
export function hostOf(call: HostCall): string {
  const desktopHostId = call.request.get('x-quillon-desktop-host-id')
  if (!desktopHostId) throw new Refusal(400, 'DESKTOP_HOST_REQUIRED', 'The desktop host is not named.')
  return assertOwnHost(call, desktopHostId)
}

/** The computer that somebody chose from a list: there it goes by its record's id. */
export function chosenHost({ cloud, workspace }: WorkspaceCall, id: string | undefined): RunnerHostRow {
  const host = runnerHosts(cloud).get(id ?? '')
  if (host?.workspaceId !== workspace.id)
    throw new Refusal(404, 'AGENT_LOCAL_RUNNER_MACHINE_NOT_FOUND', 'There is no such computer.')
  return host
}

/** The chosen computer, when it is the caller's: nobody else has it do anything. */
export function chosenOwnHost(call: WorkspaceCall, id: string | undefined): RunnerHostRow {
  const host = chosenHost(call, id)
  if (host.ownerId !== call.user.id)
    throw new Refusal(403, 'AUTHORIZATION_MACHINE_OWNER_REQUIRED', 'Only its owner commands a computer.')
  return host
}

/** The states that a piece of work for a computer goes through. */
export type WorkStatus = 'queued' | 'claimed' | 'completed' | 'failed' | 'expired'

interface Work {
  workspaceId: string
  /** As the computer names itself. */
  desktopHostId: string
  status: WorkStatus
  createdAt: string
  claimedAt: string | null
  error: string | null
}

export interface HostCommandRow extends Work, Omit<HostCommand, 'status'> {
  result: unknown
}

export interface AiJobRow extends Work, LocalAiJob {
  result: LocalAiJobResult | null
}

export const runnerHosts = (cloud: Cloud) => cloud.table<RunnerHostRow>('runnerHosts')
export const hostCommands = (cloud: Cloud) => cloud.table<HostCommandRow>('hostCommands')
export const aiJobs = (cloud: Cloud) => cloud.table<AiJobRow>('localAiJobs')

const newWork = () => ({
  status: 'queued' as const,
  createdAt: now(),
  claimedAt: null,
  error: null,
  result: null,
})

type Addressed = Pick<Work, 'workspaceId' | 'desktopHostId'>

export const queueHostCommand = (cloud: Cloud, command: Addressed & Pick<HostCommand, 'type' | 'payload'>) =>
  hostCommands(cloud).add({ ...newWork(), ...command })

export const queueAiJob = (cloud: Cloud, job: Addressed & Omit<LocalAiJob, 'id'>) =>
  aiJobs(cloud).add({ ...newWork(), ...job })

const HOST_ONLINE_MS = 2 * 60_000
const WORK_LIFE_MS = 10 * 60_000
const MISSION_SILENCE_MS = 15 * 60_000

const isOlder = (time: string | null, ms: number) => time !== null && Date.parse(time) < Date.now() - ms

export const isOnline = (host: RunnerHostRow) => !isOlder(host.lastSeenAt, HOST_ONLINE_MS)

export const hostStatusOf = (host: RunnerHostRow) => {
  if (!isOnline(host)) return 'offline'
  return host.acceptsMissions ? 'online' : 'paused'
}

/** Its computer was not heard of for too long. */
export const isLost = ({ status, progress }: MissionRow) =>
  status === 'failed' && progress.at(-1)?.event === 'local_runner_lost'

/** Work that nobody finished in time is over: whoever asked for it hears so instead of waiting on. */
export function expireWork(cloud: Cloud) {
  for (const table of [hostCommands(cloud), aiJobs(cloud)])
    for (const row of table.filter(({ status }) => status === 'queued' || status === 'claimed'))
      if (isOlder(row.claimedAt ?? row.createdAt, WORK_LIFE_MS)) row.status = 'expired'
  for (const row of missions(cloud).filter(({ status, hostId }) => status === 'running' && hostId !== null)) {
    if (!isOlder(row.hostSeenAt, MISSION_SILENCE_MS)) continue
    const reason = sayIn(languageOf(cloud, row.workspaceId))(
      'The computer that ran this mission is no longer heard of.',
      'L’ordinateur qui menait cette mission ne donne plus de nouvelles.',
    )
    reportProgress(row, { event: 'local_runner_lost', data: { reason } })
    changeMission(cloud, row.id, { status: 'failed', summaryText: reason })
  }
}
