import type { MissionRun } from '../../../shared/bridge/missions.ts'
import type { DesktopLanguage } from '../../../shared/languages.ts'
import type {
  HostCommand,
  LocalAiJob,
  LocalAiJobResult,
  LocalMission,
  MissionCompletionPayload,
  MissionEvent,
} from '../../../shared/missions.ts'
import type { CloudUser, DesktopProject, DesktopWorkspace } from '../../../shared/records.ts'
import type { HostSyncPayload } from '../../../shared/runner-hosts.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'
import type { SyncedRunnerHost } from '../../../shared/bridge/localRunners.ts'
import { normalizeApiUrl } from '../settings/api-url.ts'
import { CloudHttp, route, type CloudRequest } from './http.ts'
import type { CloudSignInReply, MissionMcpLease, SocketToken } from './records.ts'
import { withoutSilenceLimit } from './without-silence-limit.ts'

export const LOCAL_MISSION_EVENT_TIMEOUT_MS = 10_000

const WANTED_BY_THE_PAGE = 'application/json, text/plain, */*'

const below = ({ orgSlug, slug }: DesktopWorkspace) => route`/orgs/${orgSlug}/workspaces/${slug}`

/** The session keeps the account that the cloud names: an answer without one must not take its place. */
function accountOf(reply: { user?: CloudUser | null } | null | undefined): CloudUser {
  if (typeof reply?.user?.id !== 'string') throw new Error('Quillon Cloud did not return an account.')
  return reply.user
}

const fromHost = (desktopHostId: string) => ({ 'X-Quillon-Desktop-Host-Id': desktopHostId })

/** One operation a cloud route that this computer calls. It keeps no session and never repeats a call. */
export class CloudHttpClient {
  private readonly http: CloudHttp
  constructor(fetchImpl?: typeof fetch) {
    this.http = new CloudHttp(fetchImpl)
  }

  login({ apiUrl, email, password }: { apiUrl: string; email: string; password: string }) {
    return this.http.json<CloudSignInReply>(apiUrl, '/auth/login', { method: 'POST', body: { email, password } })
  }

  completeTwoFactor(apiUrl: string, twoFactorToken: string, code: string) {
    const body = { twoFactorToken, code }
    return this.http.json<CloudSignInReply>(apiUrl, '/auth/2fa/authenticate', { method: 'POST', body })
  }

  exchangeDesktopAuthCode(apiUrl: string, code: string) {
    return this.http.json<CloudSignInReply>(apiUrl, '/auth/desktop/exchange', { method: 'POST', body: { code } })
  }

  async fetchMe(apiUrl: string, accessToken: string, signal?: AbortSignal) {
    const init: CloudRequest = signal ? { signal } : {}
    return accountOf(await this.http.json(apiUrl, '/auth/me', init, accessToken))
  }

  async updateProfileLanguage(apiUrl: string, accessToken: string, language: DesktopLanguage) {
    const init = { method: 'PATCH', body: { language } }
    return accountOf(await this.http.json(apiUrl, '/auth/me', init, accessToken))
  }

  fetchSocketToken(apiUrl: string, accessToken: string) {
    return this.http.json<SocketToken>(apiUrl, '/auth/socket-token', {}, accessToken)
  }

  async listWorkspaces(apiUrl: string, accessToken: string, signal?: AbortSignal): Promise<DesktopWorkspace[]> {
    const init: CloudRequest = signal ? { signal } : {}
    const organizations = await this.http.json<{ slug: string; name: string }[]>(
      apiUrl,
      '/organizations',
      init,
      accessToken,
    )
    const lists = await Promise.all(
      organizations.map(async ({ slug: orgSlug, name: orgName }) => {
        const path = route`/orgs/${orgSlug}/workspaces`
        const workspaces = await this.http.json<DesktopWorkspace[]>(apiUrl, path, init, accessToken)
        return workspaces.map(({ id, name, slug, organizationId, locale, isPersonal }) => ({
          id,
          name,
          slug,
          organizationId,
          orgSlug,
          orgName,
          locale,
          isPersonal,
        }))
      }),
    )
    return lists.flat()
  }

  async listProjects(apiUrl: string, accessToken: string, workspace: DesktopWorkspace): Promise<DesktopProject[]> {
    const projects = await this.http.json<DesktopProject[]>(apiUrl, `${below(workspace)}/projects`, {}, accessToken)
    return projects.map(({ id, name, description, githubRepoFullName }) => ({
      id,
      name,
      description,
      githubRepoFullName,
    }))
  }

  fetchMissionRuns(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    { activeOnly }: { activeOnly?: boolean } = {},
  ) {
    const path = `${below(workspace)}/agent-runtime/missions${activeOnly ? '?activeOnly=true' : ''}`
    return this.http.json<MissionRun[]>(apiUrl, path, {}, accessToken)
  }

  syncLocalRunners(apiUrl: string, accessToken: string, workspace: DesktopWorkspace, payload: HostSyncPayload) {
    const path = `${below(workspace)}/desktop/local-runners/sync`
    return this.http.json<SyncedRunnerHost>(apiUrl, path, { method: 'POST', body: payload }, accessToken)
  }

  fetchLocalMissions(apiUrl: string, accessToken: string, workspace: DesktopWorkspace, desktopHostId: string) {
    const path = `${below(workspace)}/agent-runtime/local/missions`
    return this.http.json<LocalMission[]>(apiUrl, path, { headers: fromHost(desktopHostId) }, accessToken)
  }

  fetchMissionStatus(apiUrl: string, accessToken: string, workspace: DesktopWorkspace, missionRunId: string) {
    const path = below(workspace) + route`/agent-runtime/missions/${missionRunId}/detail`
    return this.http.json<{ status: string }>(apiUrl, path, {}, accessToken)
  }

  claimLocalMission(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    missionRunId: string,
    desktopHostId: string,
    compilation: ToolCompilation,
  ) {
    const path = localMission(workspace, missionRunId, 'claim')
    return this.http.json<LocalMission>(apiUrl, path, post(desktopHostId, { compilation }), accessToken)
  }

  resumeLocalMission(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    missionRunId: string,
    desktopHostId: string,
    compilation: ToolCompilation,
  ) {
    const path = localMission(workspace, missionRunId, 'resume')
    const body = { reason: 'manual_desktop_resume', compilation }
    return this.http.json<LocalMission>(apiUrl, path, post(desktopHostId, body), accessToken)
  }

  /** The right of one mission's runner to call the cloud's tool gateway, for a limited time. */
  async mintMissionMcpLease(
    apiUrl: string,
    accessToken: string,
    missionRunId: string,
    desktopHostId: string,
    ttlSeconds = 900,
  ): Promise<MissionMcpLease> {
    const base = normalizeApiUrl(apiUrl)
    const path = route`/mcp/mission/leases/${missionRunId}`
    const body = { host: new URL(base).hostname, ttlSeconds }
    const lease = await this.http.json<MissionMcpLease>(apiUrl, path, post(desktopHostId, body), accessToken)
    if (lease.missionRunId !== missionRunId)
      throw new Error('Quillon Cloud returned an MCP gateway lease for a different mission.')
    return { ...lease, url: new URL('/mcp/mission', base).href }
  }

  postLocalMissionEvent(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    missionRunId: string,
    event: MissionEvent,
    desktopHostId: string,
  ) {
    const path = localMission(workspace, missionRunId, 'events')
    const signal = AbortSignal.timeout(LOCAL_MISSION_EVENT_TIMEOUT_MS)
    return this.http.done(apiUrl, path, { ...post(desktopHostId, event), signal }, accessToken)
  }

  completeLocalMission(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    missionRunId: string,
    result: MissionCompletionPayload,
    desktopHostId: string,
    signal?: AbortSignal,
  ) {
    const path = localMission(workspace, missionRunId, 'complete')
    const init = { ...post(desktopHostId, result), ...(signal ? { signal } : {}) }
    return this.http.json<{ status: string } | undefined>(apiUrl, path, init, accessToken)
  }

  failLocalMission(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    missionRunId: string,
    reason: string,
    desktopHostId: string,
    runnerStopped = false,
    signal?: AbortSignal,
  ) {
    const path = localMission(workspace, missionRunId, 'fail')
    const body = { reason, ...(runnerStopped ? { runnerStopped } : {}) }
    const init = { ...post(desktopHostId, body), ...(signal ? { signal } : {}) }
    return this.http.json<{ status: string } | undefined>(apiUrl, path, init, accessToken)
  }

  fetchLocalAiJobs(apiUrl: string, accessToken: string, workspace: DesktopWorkspace, desktopHostId: string) {
    const path = `${below(workspace)}/desktop/local-ai/jobs`
    return this.http.json<LocalAiJob[]>(apiUrl, path, { headers: fromHost(desktopHostId) }, accessToken)
  }

  claimLocalAiJob(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    jobId: string,
    desktopHostId: string,
  ) {
    const path = below(workspace) + route`/desktop/local-ai/jobs/${jobId}/claim`
    return this.http.json<LocalAiJob>(apiUrl, path, post(desktopHostId), accessToken)
  }

  completeLocalAiJob(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    jobId: string,
    result: LocalAiJobResult,
    desktopHostId: string,
  ) {
    const path = below(workspace) + route`/desktop/local-ai/jobs/${jobId}/complete`
    return this.http.done(apiUrl, path, post(desktopHostId, { result }), accessToken)
  }

  failLocalAiJob(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    jobId: string,
    reason: string,
    desktopHostId: string,
  ) {
    const path = below(workspace) + route`/desktop/local-ai/jobs/${jobId}/fail`
    return this.http.done(apiUrl, path, post(desktopHostId, { reason }), accessToken)
  }

  fetchHostCommands(apiUrl: string, accessToken: string, workspace: DesktopWorkspace, desktopHostId: string) {
    const path = below(workspace) + route`/desktop/local-runners/${desktopHostId}/commands`
    return this.http.json<HostCommand[]>(apiUrl, path, { headers: fromHost(desktopHostId) }, accessToken)
  }

  claimHostCommand(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    desktopHostId: string,
    commandId: string,
  ) {
    const path = hostCommand(workspace, desktopHostId, commandId, 'claim')
    return this.http.json<HostCommand>(apiUrl, path, post(desktopHostId), accessToken)
  }

  completeHostCommand(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    desktopHostId: string,
    commandId: string,
    result: unknown,
  ) {
    const path = hostCommand(workspace, desktopHostId, commandId, 'complete')
    return this.http.done(apiUrl, path, post(desktopHostId, { result }), accessToken)
  }

  failHostCommand(
    apiUrl: string,
    accessToken: string,
    workspace: DesktopWorkspace,
    desktopHostId: string,
    commandId: string,
    error: string,
  ) {
    const path = hostCommand(workspace, desktopHostId, commandId, 'fail')
    return this.http.done(apiUrl, path, post(desktopHostId, { error: error.slice(0, 500) }), accessToken)
  }

  /** Any call with the session's token; the answer comes back as it is, a refusal or a redirect too. */
  proxyFetch(apiUrl: string, path: string, init: RequestInit, accessToken?: string): Promise<Response> {
    const headers = new Headers({
      Accept: WANTED_BY_THE_PAGE,
      ...(accessToken ? { Authorization: `Bearer ${accessToken}` } : {}),
    })
    new Headers(init.headers).forEach((value, name) => headers.set(name, value))
    return this.http.send(normalizeApiUrl(apiUrl) + path, withoutSilenceLimit({ ...init, headers, redirect: 'manual' }))
  }
}

const localMission = (workspace: DesktopWorkspace, missionRunId: string, action: string) =>
  below(workspace) + route`/agent-runtime/local/missions/${missionRunId}/${action}`

const hostCommand = (workspace: DesktopWorkspace, hostId: string, commandId: string, action: string) =>
  below(workspace) + route`/desktop/local-runners/${hostId}/commands/${commandId}/${action}`

const post = (desktopHostId: string, body?: unknown): CloudRequest => ({
  method: 'POST',
  headers: fromHost(desktopHostId),
  ...(body === undefined ? {} : { body }),
})
