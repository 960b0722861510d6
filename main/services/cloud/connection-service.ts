/*
 * Keeps track of who is signed in to the cloud and makes cloud calls in that person's name. Token
 * and user live in the encrypted session store; language, workspace and last user live in the
 * settings; the state of the connection, a pending second factor and running refreshes are held in
 * memory. The ways to sign in meet in persistAuthenticatedSession, which ends the last account's
 * work, then writes the settings, then the session. A refresh, a language change and a workspace
 * choice check after their wait that the session is still the same before they write.
 */
import { isDeepStrictEqual } from 'node:util'
import { QUILLON_APP_NAME } from '../../../shared/addresses.ts'
import {
  WRONG_CREDENTIALS,
  type BrowserLoginInput,
  type DesktopConnection,
  type DesktopSession,
  type LoginInput,
} from '../../../shared/bridge/session.ts'
import { resolveDesktopLanguage, type DesktopLanguage } from '../../../shared/languages.ts'
import type { CloudUser, DesktopProject, DesktopWorkspace } from '../../../shared/records.ts'
import type { SharedLocalRunnerModel } from '../../../shared/runners.ts'
import { recordOf, textOf } from '../json.ts'
import type { DesktopSettings, DesktopSettingsStore } from '../settings/settings-store.ts'
import type { EncryptedJsonStore } from '../stores/encrypted-json-store.ts'
import { warnUnsaved } from '../stores/files.ts'
import { AccountWork } from './account-work.ts'
import { isPublicDesktopApiPath, resolveRequestedApiUrl } from './addresses.ts'
import type { BrowserLoginService } from './browser-login.ts'
import { buildHostSyncPayload, type HostSyncInput } from './host-sync.ts'
import type { CloudHttpClient } from './http-client.ts'
import { CloudHttpError } from './http.ts'
import type { CloudSignInReply, StoredCloudSession } from './records.ts'

/** A silent cloud must not keep the first screen waiting. */
const PATIENCE_MS = 7000
const UNREACHABLE = 'Unable to reach Quillon Cloud.'

/**
 * A snapshot of both stores. It does not follow a later sign-in or another choice of workspace.
 */
export interface DesktopAuthContext {
  apiUrl: string
  accessToken: string
  userId: string
  selectedWorkspace: DesktopWorkspace | null
  desktopHostId: string
}

/**
 * The token tells which session the question was asked for, so that its answer is not handed to a
 * session opened later.
 */
interface Refresh {
  accessToken: string
  result: Promise<DesktopSession>
}

/**
 * An error without a message, or a thrown value that is no Error, reads as an unreachable cloud.
 */
const messageOf = (error: unknown) => (error instanceof Error && error.message) || UNREACHABLE
/**
 * These two statuses end the session. A 503 or a broken connection leaves it in place and makes it
 * offline.
 */
const isRefusal = (error: unknown) => error instanceof CloudHttpError && [401, 403].includes(error.status)

/** The page has words of its own for the cloud's codes, in the reader's language. */
function refuseByCode(error: unknown): never {
  // False for failures that are no answer of the cloud, such as a lost connection; those are
  // thrown on unchanged. A body with the code TWO_FACTOR_AUTH_CODE_INVALID becomes an error with
  // that text as its message.
  const code = error instanceof CloudHttpError && textOf(recordOf(error.body)['code'])
  throw code ? new Error(code, { cause: error }) : error
}

/** An unknown address and a wrong password read the same. */
function refuseLogin(error: unknown): never {
  // Comes before the look at the code, so a 401 reads as wrong credentials whatever code the cloud
  // sends along.
  if (error instanceof CloudHttpError && error.status === 401) throw new Error(WRONG_CREDENTIALS, { cause: error })
  return refuseByCode(error)
}

/** The signed-in session. The page learns who is signed in; the token never leaves this process. */
export class CloudConnectionService {
  private readonly sessions: EncryptedJsonStore<StoredCloudSession>
  private readonly settings: DesktopSettingsStore
  private readonly client: CloudHttpClient
  private readonly browserLogin: BrowserLoginService
  private readonly systemLanguage: string
  readonly account = new AccountWork()
  /**
   * Held in memory alone, so a restart means signing in from the start. A refused code leaves it
   * in place; a finished sign-in or a sign-out clears it.
   */
  private pendingTwoFactor: { apiUrl: string; token: string; email: string } | null = null
  /**
   * The refresh under way, shared by those who ask for the same token, and forgotten when it
   * settles.
   */
  private refreshing: Refresh | undefined
  /**
   * Counts the calls of selectWorkspace, so that a call can tell whether a later one has come.
   */
  private choices = 0
  /**
   * Stays after its answer has arrived, unlike the field above, until a question with refresh
   * takes it.
   */
  private ahead: Refresh | undefined
  /** Its address comes from the stores with the first look at them. */
  private connection: DesktopConnection = { phase: 'signed_out', apiUrl: '', realtime: 'stopped' }

  constructor(
    sessions: EncryptedJsonStore<StoredCloudSession>,
    settings: DesktopSettingsStore,
    client: CloudHttpClient,
    browserLogin: BrowserLoginService,
    systemLanguage: string,
  ) {
    this.sessions = sessions
    this.settings = settings
    this.client = client
    this.browserLogin = browserLogin
    this.systemLanguage = systemLanguage
  }

  /**
   * Without refresh, or without a session, the stores answer alone. Otherwise an early look or a
   * refresh under way for the same token is used before a new one begins.
   */
  async getSession({ refresh = false }: { refresh?: boolean } = {}): Promise<DesktopSession> {
    const { stored, settings, apiUrl } = await this.load()
    if (stored) {
      if (!refresh) return this.toSession(stored, settings)
      const { ahead } = this
      // Taken away before the tokens are compared, so it serves one question at most, and one for
      // an earlier session is dropped.
      this.ahead = undefined
      // The early answer may be old by now, so the session is read again once it has settled.
      if (ahead?.accessToken === stored.accessToken) return ahead.result.then(() => this.getSession())
      // Nothing is awaited between this check and the assignment, so two callers cannot both start
      // a refresh.
      if (this.refreshing?.accessToken !== stored.accessToken) this.refreshing = this.beginRefresh(stored)
      return this.refreshing.result
    }
    // Worked out anew without a session, which also replaces a connecting or error left by an
    // attempt to sign in.
    this.connection = { phase: this.pendingTwoFactor ? 'requires_2fa' : 'signed_out', apiUrl, realtime: 'stopped' }
    return this.toSession(null, settings)
  }

  /** Asks the cloud before the page is there to ask: its first question finds the answer here, or on its way. */
  async lookAhead() {
    const { stored } = await this.load()
    // In both fields on purpose: one serves those who ask while the request runs, the other the
    // first who asks after it has ended.
    if (stored) this.refreshing = this.ahead = this.beginRefresh(stored)
  }

  /** The parts of the page ask side by side when it starts: one look at the cloud answers them all. */
  private beginRefresh(stored: StoredCloudSession): Refresh {
    const refreshing = { accessToken: stored.accessToken, result: this.refresh(stored) }
    const forget = () => {
      // A refresh for a newer session may have taken the place by now, and it must not be
      // forgotten with this one.
      if (this.refreshing === refreshing) this.refreshing = undefined
    }
    // Given for both outcomes, so that this side branch leaves no unhandled rejection. Callers see
    // a failure through result.
    refreshing.result.then(forget, forget)
    return refreshing
  }

  /** Reads the account anew. Whatever the answer, a session that was opened meanwhile stays as it is. */
  private async refresh({ apiUrl, accessToken, user: known }: StoredCloudSession): Promise<DesktopSession> {
    let user: CloudUser | undefined
    let failure: unknown
    try {
      user = await this.client.fetchMe(apiUrl, accessToken, AbortSignal.timeout(PATIENCE_MS))
    } catch (error) {
      failure = error
    }
    // Decides on the session as it is when the update runs, not as it was when the question went
    // out. Undefined leaves it alone, null ends it, and an object replaces it.
    const change = (current: StoredCloudSession | null) => {
      if (current?.accessToken !== accessToken) return undefined
      if (isRefusal(failure)) return null
      // What the user changed meanwhile is newer than this answer.
      const isNews = isDeepStrictEqual(current.user, known) && !isDeepStrictEqual(user, known)
      return user && isNews ? { ...current, user } : undefined
    }
    // A full disk must not turn a good answer into a failure, so the refresh goes on with what the
    // store holds.
    const stored = await this.sessions.update(change).catch((error: unknown) => {
      warnUnsaved(error)
      return this.sessions.load()
    })
    // Without this check the answer for an old token would set the state of a new session. A
    // refused session is gone by now, and getSession turns that into signed_out.
    if (stored?.accessToken === accessToken)
      this.connection = user ? this.connected(apiUrl) : this.offline(apiUrl, failure)
    return this.getSession()
  }

  /**
   * Built from scratch except for realtime, so a lastError from an offline time disappears.
   */
  private connected(apiUrl: string): DesktopConnection {
    const { realtime } = this.connection
    return { phase: 'connected', apiUrl, realtime, lastConnectedAt: new Date().toISOString() }
  }

  /**
   * Keeps lastConnectedAt from before. A realtime link that stood as connected cannot be so any
   * longer, while other values, such as stopped, stay.
   */
  private offline(apiUrl: string, failure: unknown): DesktopConnection {
    const { realtime } = this.connection
    return {
      ...this.connection,
      phase: 'offline',
      apiUrl,
      realtime: realtime === 'connected' ? 'disconnected' : realtime,
      lastError: messageOf(failure),
    }
  }

  async login({ apiUrl: requested, email, password }: LoginInput): Promise<DesktopSession> {
    const apiUrl = resolveRequestedApiUrl(requested, (await this.settings.load()).apiUrl)
    this.connection = { phase: 'connecting', apiUrl, realtime: 'stopped' }
    const reply = await this.client.login({ apiUrl, email, password }).catch(refuseLogin)
    if (reply.requiresTwoFactor && reply.twoFactorToken) {
      // Stored before the second step, because without a session getSession takes the address from
      // the settings, and the page may ask between the steps.
      const settings = await this.settings.setApiUrl(apiUrl)
      this.pendingTwoFactor = { apiUrl, token: reply.twoFactorToken, email: reply.user.email }
      this.connection = { phase: 'requires_2fa', apiUrl, realtime: 'stopped' }
      return this.toSession(null, settings)
    }
    return this.persistAuthenticatedSession(apiUrl, reply)
  }

  async completeTwoFactor({ code }: { code: string }): Promise<DesktopSession> {
    if (!this.pendingTwoFactor) throw new Error('No two-factor authentication is pending.')
    // Taken before the wait, since another login or a sign-out may change the field until the
    // reply is here.
    const { apiUrl, token } = this.pendingTwoFactor
    return this.persistAuthenticatedSession(
      apiUrl,
      await this.client.completeTwoFactor(apiUrl, token, code).catch(refuseByCode),
    )
  }

  async loginWithBrowser({ apiUrl: requested, entry }: BrowserLoginInput = {}): Promise<DesktopSession> {
    const apiUrl = resolveRequestedApiUrl(requested, (await this.settings.load()).apiUrl)
    this.connection = { phase: 'connecting', apiUrl, realtime: 'stopped' }
    try {
      const code = await this.browserLogin.requestDesktopAuthCode(apiUrl, entry)
      return await this.persistAuthenticatedSession(apiUrl, await this.client.exchangeDesktopAuthCode(apiUrl, code))
    } catch (error) {
      // Kept as well as thrown, so that a later getSession with a stored session can still tell
      // why it failed.
      this.connection = { phase: 'error', apiUrl, realtime: 'stopped', lastError: messageOf(error) }
      throw error
    }
  }

  private async persistAuthenticatedSession(apiUrl: string, reply: CloudSignInReply): Promise<DesktopSession> {
    const { access_token: accessToken, csrfToken, user } = reply
    if (!accessToken) throw new Error('Quillon Cloud did not return an access token.')
    // Has to come first: it compares with lastUserId, which the update below overwrites.
    await this.makeWayFor(user)
    // Before the session: a call that comes in between must not go to the last one's workspace in the new one's name.
    await this.settings.update((current) => ({
      ...current,
      apiUrl,
      lastUserId: user.id,
      // The workspace of whoever was signed in before is no business of another account.
      selectedWorkspace: current.lastUserId === user.id ? current.selectedWorkspace : null,
    }))
    // From here on other calls get the new account's token. The csrfToken is left out, not stored
    // as undefined, if the cloud sent none.
    await this.sessions.save({ apiUrl, accessToken, ...(csrfToken ? { csrfToken } : {}), user })
    this.pendingTwoFactor = null
    const lastConnectedAt = new Date().toISOString()
    // A new session starts without a realtime link, until updateRealtimeState reports one.
    this.connection = { phase: 'connected', apiUrl, realtime: 'stopped', lastConnectedAt }
    return this.getSession()
  }

  /** A session may have ended without a sign-out: what its account allowed here is not allowed to the next one. */
  private async makeWayFor({ id }: CloudUser) {
    const { lastUserId } = await this.settings.load()
    // Null means that no account has been noted here yet. The same account coming back keeps its
    // work.
    if (lastUserId === null || lastUserId === id) return
    this.account.abortCalls()
    // Awaited, so that the new session is stored after the old work has ended. If ending fails, a
    // warning is logged and the sign-in goes on.
    await this.account
      .end()
      .catch((error: unknown) =>
        console.warn(`[desktop] The work of the last account could not be ended: ${messageOf(error)}`),
      )
  }

  async setLanguage(language: DesktopLanguage): Promise<DesktopSession> {
    // Stored locally first, so the choice also holds without a session or when the cloud call
    // fails.
    await this.settings.setLanguage(language)
    const { stored } = await this.load()
    if (stored) {
      const { apiUrl, accessToken } = stored
      const user = await this.client.updateProfileLanguage(apiUrl, accessToken, language)
      // The reply is a whole account, so a name changed elsewhere comes along with the language.
      // It is dropped if another session has been opened during the call.
      await this.sessions.update((current) => (current?.accessToken === accessToken ? { ...current, user } : undefined))
    }
    return this.getSession()
  }

  async logout(): Promise<DesktopSession> {
    // Cleared before the calls are aborted, so a call that starts in between finds no session. The
    // settings keep workspace and last user for when the same account returns.
    await this.sessions.clear()
    this.account.abortCalls()
    this.pendingTwoFactor = null
    return this.getSession()
  }

  async listWorkspaces(): Promise<DesktopWorkspace[]> {
    const { apiUrl, accessToken } = await this.requireStoredAuth()
    return this.client.listWorkspaces(apiUrl, accessToken)
  }

  async selectWorkspace(workspaceId: string): Promise<DesktopSession> {
    if (!/^[A-Za-z0-9_-]+$/.test(workspaceId)) throw new Error('Invalid workspace id.')
    // Numbered before the first wait, so the order of the calls counts and not that of the
    // answers.
    const choice = ++this.choices
    const { user } = await this.requireStoredAuth()
    const workspace = (await this.listWorkspaces()).find(({ id }) => id === workspaceId)
    if (!workspace) throw new Error('Workspace not found.')
    // While the cloud took its time, somebody else may have signed in.
    if ((await this.requireStoredAuth()).user.id !== user.id) throw new Error('Workspace not found.')
    // The cloud may answer an earlier choice last.
    if (choice === this.choices) await this.settings.setSelectedWorkspace(workspace)
    return this.getSession()
  }

  async listProjects(workspaceId?: string): Promise<DesktopProject[]> {
    const { apiUrl, accessToken, selectedWorkspace } = await this.getAuthContext()
    // No id means the selected workspace, which is known from the settings and spares asking for
    // the list.
    const isSelected = !workspaceId || workspaceId === selectedWorkspace?.id
    const workspace = isSelected
      ? selectedWorkspace
      : (await this.client.listWorkspaces(apiUrl, accessToken)).find(({ id }) => id === workspaceId)
    // Nothing selected, or an id that this account does not have, gives an empty list and no
    // error.
    if (!workspace) return []
    return this.atItsAddress(workspace, (at) => this.client.listProjects(apiUrl, accessToken, at))
  }

  /** What other services need for cloud calls of their own. */
  async getAuthContext(): Promise<DesktopAuthContext> {
    const { apiUrl, accessToken, user } = await this.requireStoredAuth()
    const { selectedWorkspace, desktopHostId } = await this.settings.load()
    return { apiUrl, accessToken, userId: user.id, selectedWorkspace, desktopHostId }
  }

  /**
   * Calls a workspace at the address that it has by now: organizations get new ones, and the old ones then lead nowhere.
   * The call may be made twice.
   */
  async atItsAddress<Reply>(workspace: DesktopWorkspace, call: (at: DesktopWorkspace) => Promise<Reply>) {
    try {
      return await call(workspace)
    } catch (error) {
      // A 404 alone may mean that the workspace has moved. Other failures go to the caller without
      // a second try.
      if (!(error instanceof CloudHttpError) || error.status !== 404) throw error
      const found = (await this.listWorkspaces()).find(({ id }) => id === workspace.id)
      // If the list shows the same address as before, or no such workspace, the 404 was about
      // something else and the first error is passed on.
      if (!found || (found.orgSlug === workspace.orgSlug && found.slug === workspace.slug)) throw error
      // Writes the new address down if this workspace is still the selected one; another choice
      // made meanwhile stays.
      await this.settings.update((current) =>
        current.selectedWorkspace?.id === found.id ? { ...current, selectedWorkspace: found } : current,
      )
      // Outside the try, so a failure here goes to the caller and there is no third call.
      return call(found)
    }
  }

  async fetchSocketToken() {
    const { apiUrl, accessToken } = await this.requireStoredAuth()
    return this.client.fetchSocketToken(apiUrl, accessToken)
  }

  async getSharedLocalRunnerModels(workspaceId: string): Promise<SharedLocalRunnerModel[]> {
    return (await this.settings.load()).localRunnerModelShares[workspaceId] ?? []
  }

  async setSharedLocalRunnerModels(workspaceId: string, models: SharedLocalRunnerModel[]) {
    // Answers with what the settings hold after the change, not with the list that was passed in.
    return (
      (await this.settings.setLocalRunnerModelShares(workspaceId, models)).localRunnerModelShares[workspaceId] ?? []
    )
  }

  /** Declares this computer to the selected workspace. A declaration that fails uses up its number all the same. */
  async syncLocalRunnerHost(input: HostSyncInput) {
    const { apiUrl, accessToken, selectedWorkspace, desktopHostId } = await this.getAuthContext()
    if (!selectedWorkspace) throw new Error('Select a workspace before sharing local models.')
    const workspaceId = selectedWorkspace.id
    const sharedModels = await this.getSharedLocalRunnerModels(workspaceId)
    const clock = await this.settings.issueLocalRunnerInventory(workspaceId)
    // The fields after the input win over any of the same name in it, so the caller cannot declare
    // another workspace or host.
    const payload = buildHostSyncPayload({ ...input, workspaceId, desktopHostId, sharedModels, clock })
    // The payload is built once, so a second try at a new address carries the same clock.
    return this.atItsAddress(selectedWorkspace, (workspace) =>
      this.client.syncLocalRunners(apiUrl, accessToken, workspace, payload),
    )
  }

  /** Where cloud calls go: to the session's cloud, else to the configured one. */
  async getBaseUrl(): Promise<string> {
    return (await this.load()).apiUrl
  }

  async proxyFetch(path: string, init: RequestInit): Promise<Response> {
    const stored = await this.sessions.load()
    // Checked before anything is sent. For a public path the call goes on without a token.
    if (!stored && !isPublicDesktopApiPath(path)) throw new Error('Quillon session required.')
    const { apiUrl } = stored ?? (await this.settings.load())
    return this.client.proxyFetch(apiUrl, path, init, stored?.accessToken)
  }

  /** Mission sync tells here how its link to the cloud stands. */
  updateRealtimeState(realtime: DesktopConnection['realtime'], lastError?: string) {
    const { phase, apiUrl, lastConnectedAt } = this.connection
    // Moves on with each report of connected; other reports keep the earlier time.
    const connectedAt = realtime === 'connected' ? new Date().toISOString() : lastConnectedAt
    // Names its fields instead of spreading the old ones, so an earlier lastError goes unless this
    // report brings one. The phase stays as it is.
    this.connection = {
      phase,
      apiUrl,
      realtime,
      ...(connectedAt ? { lastConnectedAt: connectedAt } : {}),
      ...(lastError ? { lastError } : {}),
    }
  }

  private async requireStoredAuth(): Promise<StoredCloudSession> {
    const { stored } = await this.load()
    if (!stored) throw new Error('Quillon session required.')
    return stored
  }

  private async load() {
    const [stored, settings] = await Promise.all([this.sessions.load(), this.settings.load()])
    // The session's own address wins, since its token belongs to that cloud even if the settings
    // name another.
    const apiUrl = stored?.apiUrl ?? settings.apiUrl
    // Fills in the address on the first look alone, so the address of a sign-in under way is not
    // overwritten.
    if (!this.connection.apiUrl) this.connection = { ...this.connection, apiUrl }
    return { stored, settings, apiUrl }
  }

  private toSession(stored: StoredCloudSession | null, settings: DesktopSettings): DesktopSession {
    // The address is the connection's, so during a sign-in elsewhere it names that cloud. Without
    // a session the workspace is null, even if the settings still keep one, and of a pending
    // second factor the email is told but not its token.
    return {
      appName: QUILLON_APP_NAME,
      apiUrl: this.connection.apiUrl,
      language: resolveDesktopLanguage({
        userLanguage: stored?.user.language ?? null,
        settingsLanguage: settings.language,
        navigatorLanguage: this.systemLanguage,
      }),
      user: stored?.user ?? null,
      selectedWorkspace: stored && settings.selectedWorkspace,
      connection: this.connection,
      ...(this.pendingTwoFactor ? { pendingTwoFactor: { email: this.pendingTwoFactor.email } } : {}),
    }
  }
}
