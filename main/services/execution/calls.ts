import type { LocalAiJobResult, MissionCompletionPayload, MissionEvent } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'
import type { CloudConnectionService, DesktopAuthContext } from '../cloud/connection-service.ts'
import type { CloudHttpClient } from '../cloud/http-client.ts'
import { CloudHttpError } from '../cloud/http.ts'
import { recordOf, textOf } from '../json.ts'

export type ExecutionCloud = Pick<
  CloudConnectionService,
  'atItsAddress' | 'getAuthContext' | 'syncLocalRunnerHost' | 'fetchSocketToken'
>

export const isMissionRunId = (text: string) => /^[\w-]{1,200}$/.test(text)

/** This computer's calls to one workspace, each with the session that its account has at that moment. */
export class WorkspaceCalls {
  readonly userId: string
  /** With the address that the last call has found. */
  workspace: DesktopWorkspace
  private readonly client: CloudHttpClient
  private readonly cloud: ExecutionCloud

  constructor(client: CloudHttpClient, cloud: ExecutionCloud, workspace: DesktopWorkspace, userId: string) {
    this.client = client
    this.cloud = cloud
    this.workspace = workspace
    this.userId = userId
  }

  private async ask<Reply>(call: (auth: DesktopAuthContext) => Promise<Reply>): Promise<Reply> {
    const auth = await this.cloud.getAuthContext().catch((cause: unknown) => {
      // As if the cloud had refused the session: somebody may sign in again before the work is lost.
      throw new CloudHttpError(messageOf(cause, 'Quillon session required.'), 401, { cause })
    })
    if (auth.userId !== this.userId) throw new CloudHttpError('Another account is signed in.', 401)
    return this.cloud.atItsAddress(this.workspace, (workspace) => {
      this.workspace = workspace
      return call(auth)
    })
  }

  hostId = () => this.ask(async ({ desktopHostId }) => desktopHostId)

  /** The missions for this computer. Their ids name folders here, so a strange one is left alone. */
  missions = () =>
    this.ask(async ({ apiUrl, accessToken, desktopHostId }) => {
      const missions = await this.client.fetchLocalMissions(apiUrl, accessToken, this.workspace, desktopHostId)
      return missions.filter((mission) => isMissionRunId(textOf(recordOf(mission)['id'])))
    })

  status = (id: string) =>
    this.ask((to) => this.client.fetchMissionStatus(to.apiUrl, to.accessToken, this.workspace, id))

  claim = (id: string, tools: ToolCompilation) =>
    this.ask((to) =>
      this.client.claimLocalMission(to.apiUrl, to.accessToken, this.workspace, id, to.desktopHostId, tools),
    )

  resume = (id: string, tools: ToolCompilation) =>
    this.ask((to) =>
      this.client.resumeLocalMission(to.apiUrl, to.accessToken, this.workspace, id, to.desktopHostId, tools),
    )

  lease = (id: string, ttlSeconds: number) =>
    this.ask((to) => this.client.mintMissionMcpLease(to.apiUrl, to.accessToken, id, to.desktopHostId, ttlSeconds))

  postEvent = (id: string, event: MissionEvent) =>
    this.ask((to) =>
      this.client.postLocalMissionEvent(to.apiUrl, to.accessToken, this.workspace, id, event, to.desktopHostId),
    )

  complete = (id: string, result: MissionCompletionPayload, signal?: AbortSignal) =>
    this.ask((to) =>
      this.client.completeLocalMission(to.apiUrl, to.accessToken, this.workspace, id, result, to.desktopHostId, signal),
    )

  /** `runnerStopped` is the word that nothing of the runner is left. */
  fail = (id: string, reason: string, runnerStopped = false, signal?: AbortSignal) =>
    this.ask((to) =>
      this.client.failLocalMission(
        to.apiUrl,
        to.accessToken,
        this.workspace,
        id,
        reason,
        to.desktopHostId,
        runnerStopped,
        signal,
      ),
    )

  aiJobs = () =>
    this.ask((to) => this.client.fetchLocalAiJobs(to.apiUrl, to.accessToken, this.workspace, to.desktopHostId))

  claimAiJob = (id: string) =>
    this.ask((to) => this.client.claimLocalAiJob(to.apiUrl, to.accessToken, this.workspace, id, to.desktopHostId))

  completeAiJob = (id: string, result: LocalAiJobResult, hostId?: string) =>
    this.ask((to) =>
      this.client.completeLocalAiJob(to.apiUrl, to.accessToken, this.workspace, id, result, hostId ?? to.desktopHostId),
    )

  failAiJob = (id: string, reason: string) =>
    this.ask((to) =>
      this.client.failLocalAiJob(to.apiUrl, to.accessToken, this.workspace, id, reason, to.desktopHostId),
    )

  hostCommands = () =>
    this.ask((to) => this.client.fetchHostCommands(to.apiUrl, to.accessToken, this.workspace, to.desktopHostId))

  claimHostCommand = (id: string) =>
    this.ask((to) => this.client.claimHostCommand(to.apiUrl, to.accessToken, this.workspace, to.desktopHostId, id))

  completeHostCommand = (id: string, result: unknown) =>
    this.ask((to) =>
      this.client.completeHostCommand(to.apiUrl, to.accessToken, this.workspace, to.desktopHostId, id, result),
    )

  failHostCommand = (id: string, error: string) =>
    this.ask((to) =>
      this.client.failHostCommand(to.apiUrl, to.accessToken, this.workspace, to.desktopHostId, id, error),
    )

  /** A file of the workspace, as it comes. */
  download = (path: string, signal: AbortSignal) =>
    this.ask((to) => this.client.proxyFetch(to.apiUrl, path, { signal }, to.accessToken))
}

/** Makes the calls of one account to one workspace. */
export type CallsTo = (workspace: DesktopWorkspace, userId: string) => WorkspaceCalls

const statusOf = (error: unknown) => (error instanceof CloudHttpError ? error.status : undefined)

/** The same call can succeed later: no answer, too many calls, or a cloud that is unwell. */
export function isTransientCloudFailure(error: unknown): boolean {
  const status = statusOf(error)
  return status !== undefined && (status === 0 || status >= 500 || [408, 425, 429].includes(status))
}

/** The session is not accepted at the moment; another sign-in may follow. */
export const isSessionRefusal = (error: unknown) => statusOf(error) === 401

export const isUnknownToCloud = (error: unknown) => statusOf(error) === 404

/** The cloud does not want this result, now or later: the run ended meanwhile or is gone. */
export function isFinalDeliveryRefusal(error: unknown): boolean {
  const status = statusOf(error)
  return status !== undefined && status >= 400 && status < 500 && ![401, 408, 425, 429].includes(status)
}

/** Another computer, or a second program with this one's id, was faster. */
export function isClaimConflict(error: unknown): boolean {
  const status = statusOf(error)
  return status === 409 || (status === 400 && /not queued|already claimed/i.test((error as Error).message))
}

export const messageOf = (error: unknown, fallback: string) => (error instanceof Error && error.message) || fallback
