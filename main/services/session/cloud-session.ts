/*
 * Signs in to the cloud, stores the session it gets back, and makes the calls that need its token.
 * Sign-in takes its address from the settings; later calls take address and token together from
 * the stored session. Listing workspaces and relaying requests both end in `send`, which loads the
 * session anew each time, so a sign-out counts from the next call on. Signing in and out both
 * answer with `get`, which reads the stores again after the change.
 */
import type { DesktopApiRequest, DesktopApiResponse } from '../../../shared/bridge/api.ts'
import type { DesktopSession, LoginInput } from '../../../shared/bridge/session.ts'
import { resolveDesktopLanguage } from '../../../shared/languages.ts'
import type { CloudUser, DesktopWorkspace } from '../../../shared/records.ts'
import type { EncryptedJsonStore } from '../stores/encrypted-json-store.ts'
import type { JsonFileStore } from '../stores/json-file-store.ts'

/**
 * The address is kept beside the token it was issued for, so a new address in the settings does
 * not redirect the calls of a session that already exists.
 */
export interface StoredCloudSession {
  apiUrl: string
  accessToken: string
  csrfToken?: string
  user: CloudUser
}

/** The signed-in session: the page asks for cloud calls, and the token never leaves this process. */
export class CloudSession {
  private readonly sessions: EncryptedJsonStore<StoredCloudSession>
  private readonly settings: JsonFileStore<{ apiUrl: string }>
  private readonly systemLanguage: string

  constructor(
    sessions: EncryptedJsonStore<StoredCloudSession>,
    settings: JsonFileStore<{ apiUrl: string }>,
    systemLanguage: string,
  ) {
    this.sessions = sessions
    this.settings = settings
    this.systemLanguage = systemLanguage
  }

  async get(): Promise<DesktopSession> {
    const [stored, { apiUrl }] = await Promise.all([this.sessions.load(), this.settings.load()])
    // The phase follows from the stored session alone. No call is made here, so a token that the
    // cloud has stopped accepting still shows as connected.
    return {
      appName: 'Quillon',
      apiUrl,
      language: resolveDesktopLanguage({
        userLanguage: stored?.user.language ?? null,
        navigatorLanguage: this.systemLanguage,
      }),
      user: stored?.user ?? null,
      selectedWorkspace: null,
      connection: { phase: stored ? 'connected' : 'signed_out', apiUrl, realtime: 'stopped' },
    }
  }

  async login({ email, password }: LoginInput): Promise<DesktopSession> {
    const { apiUrl } = await this.settings.load()
    const reply = await fetch(`${apiUrl}/auth/login`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ email, password }),
    })
    if (!reply.ok) throw new Error(((await reply.json()) as { message: string }).message)
    const {
      access_token: accessToken,
      csrfToken,
      user,
    } = (await reply.json()) as {
      access_token: string
      csrfToken: string
      user: CloudUser
    }
    // Saved before `get` reads it back, so the answer already names the new user. A refused
    // sign-in has thrown above and leaves the earlier session stored.
    await this.sessions.save({ apiUrl, accessToken, csrfToken, user })
    return this.get()
  }

  async logout(): Promise<DesktopSession> {
    await this.sessions.clear()
    return this.get()
  }

  async listWorkspaces(): Promise<DesktopWorkspace[]> {
    const organizations = await this.read<{ slug: string; name: string }[]>('/organizations')
    // Asks for all organizations at once and keeps their order; two with 2 and 3 workspaces give
    // one flat list of 5. A single failed request rejects the whole list.
    const lists = await Promise.all(
      organizations.map(async ({ slug, name }) =>
        (await this.read<DesktopWorkspace[]>(`/orgs/${encodeURIComponent(slug)}/workspaces`)).map((workspace) => ({
          ...workspace,
          orgSlug: slug,
          orgName: name,
        })),
      ),
    )
    return lists.flat()
  }

  /**
   * Unlike `read`, hands a 404 or 500 back as a result, for the caller to judge. It throws when
   * there is no session or the request itself fails.
   */
  async relay({ path, method = 'GET', body }: DesktopApiRequest): Promise<DesktopApiResponse> {
    const reply = await this.send(path, {
      method,
      ...(body?.kind === 'text' ? { body: body.text, headers: { 'Content-Type': 'application/json' } } : {}),
    })
    const bytes = Buffer.from(await reply.arrayBuffer())
    return {
      status: reply.status,
      statusText: reply.statusText,
      headers: Object.fromEntries(reply.headers),
      ...(bytes.length ? { bodyBase64: bytes.toString('base64') } : {}),
    }
  }

  private async read<Value>(path: string) {
    const reply = await this.send(path, {})
    if (!reply.ok) throw new Error(reply.statusText)
    return (await reply.json()) as Value
  }

  private async send(path: string, init: RequestInit) {
    const stored = await this.sessions.load()
    if (!stored) throw new Error('Quillon session required.')
    // Authorization comes last so that it wins over an entry of the same name. Spreading undefined
    // adds nothing, so `read` can pass an empty init.
    const headers = { ...(init.headers as Record<string, string>), Authorization: `Bearer ${stored.accessToken}` }
    return fetch(`${stored.apiUrl}${path}`, { ...init, headers })
  }
}
