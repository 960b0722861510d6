import { Router, type Request, type Response } from 'express'
import type { WorkspacePermission } from '../../renderer/api/permissions.ts'
import { accountOf, isTrusted, type Account } from './accounts.ts'
import type { Cloud } from './cloud.ts'
import { membershipOf, organizationAt, permissionsOf, SUPPORT, workspaces } from './directory.ts'
import type { OrganizationRow, WorkspaceRow } from './directory.ts'

/** A refusal as the program reads it: a status, a code of its error table and whatever else the code carries. */
export class Refusal extends Error {
  readonly status: number
  readonly body: { code: string; message: string; [field: string]: unknown }
  constructor(status: number, code: string, message = code, more: Record<string, unknown> = {}) {
    super(message)
    this.status = status
    this.body = { code, message, ...more }
  }
}

export interface PublicCall {
  cloud: Cloud
  request: Request
  response: Response
  params: Record<string, string>
  query: Record<string, string | undefined>
  body: Record<string, unknown>
}
export interface Call extends PublicCall {
  user: Account
}
export interface WorkspaceCall extends Call {
  organization: OrganizationRow
  workspace: WorkspaceRow
  permissions: readonly WorkspacePermission[]
}

/** A handler's result is the reply's JSON; nothing is a 204. A handler that answers by itself returns `answered`. */
export const answered = Symbol('answered')

type Method = 'get' | 'post' | 'put' | 'patch' | 'delete'
type Handle<C> = (call: C) => unknown

const METHODS: Method[] = ['get', 'post', 'put', 'patch', 'delete']
const byMethod = <Register>(make: (method: Method) => Register) =>
  Object.fromEntries(METHODS.map((method) => [method, make(method)])) as Record<Method, Register>

/** Literal segments before parameters, and these before wildcards. */
const rank = (path: string) =>
  path
    .split('/')
    .map((segment) => (segment.includes('*') ? 2 : segment.includes(':') ? 1 : 0))
    .join('')

export function createApi(cloud: Cloud) {
  const routes: { method: Method; path: string; answer: (request: Request, response: Response) => Promise<void> }[] = []

  const publicCall = (request: Request, response: Response): PublicCall => ({
    cloud,
    request,
    response,
    params: request.params as Record<string, string>,
    query: Object.fromEntries(new URL(request.url, 'http://cloud').searchParams),
    body: (request.body ?? {}) as Record<string, unknown>,
  })

  const signedIn = (request: Request, response: Response): Call => {
    const user = accountOf(cloud, request)
    if (!user) throw new Refusal(401, 'AUTH_REQUIRED', 'Sign in first.')
    if (!isTrusted(cloud, request)) throw new Refusal(403, 'CSRF_INVALID', 'The CSRF token is missing or wrong.')
    return { ...publicCall(request, response), user }
  }

  const administrator = (request: Request, response: Response): Call => {
    const call = signedIn(request, response)
    if (!call.user.isSuperAdmin) throw new Refusal(403, 'ADMIN_REQUIRED', 'Only administrators of the platform.')
    return call
  }

  const inWorkspace = (request: Request, response: Response, permission: WorkspacePermission): WorkspaceCall => {
    const call = signedIn(request, response)
    const organization = organizationAt(cloud, call.params['orgSlug'])
    const workspace = workspaces(cloud).find(
      ({ slug, organizationId }) => slug === call.params['wsSlug'] && organizationId === organization?.id,
    )
    const membership = workspace && membershipOf(cloud, workspace.id, call.user.id)
    // Who does not belong here learns nothing, not even that the workspace exists.
    if (!organization || !workspace || !membership)
      throw new Refusal(404, 'WORKSPACE_NOT_FOUND', 'There is no such workspace.')
    const permissions = permissionsOf(cloud, membership)
    if (!permissions.includes(permission)) {
      const code = membership.id === SUPPORT ? 'supportAccess.readOnly' : 'AUTHORIZATION_MISSING_PERMISSION'
      throw new Refusal(403, code, `This needs ${permission}.`)
    }
    return { ...call, organization, workspace, permissions }
  }

  const on = <C extends PublicCall>(
    method: Method,
    path: string,
    enter: (request: Request, response: Response) => C,
    handle: Handle<C>,
  ) => {
    const answer = async (request: Request, response: Response) => {
      try {
        const result = await handle(enter(request, response))
        if (result === answered) return
        if (result === undefined) response.status(204).end()
        else response.json(result)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        response.status(error.status).json(error.body)
      }
    }
    routes.push({ method, path, answer })
  }

  /** Every route below a workspace, with the right that it asks for. */
  const guarded: { method: Method; path: string; permission: WorkspacePermission }[] = []

  return {
    guarded,
    /** All routes. One that names its path in full is found before one that would take it for a parameter. */
    router() {
      const router = Router()
      for (const { method, path, answer } of routes.toSorted((a, b) => rank(a.path).localeCompare(rank(b.path))))
        router[method](path, answer)
      return router
    },
    /** For anybody, signed in or not. */
    public: byMethod((method) => (path: string, handle: Handle<PublicCall>) => on(method, path, publicCall, handle)),
    /** For whoever is signed in. */
    account: byMethod((method) => (path: string, handle: Handle<Call>) => on(method, path, signedIn, handle)),
    /** For administrators of the platform. */
    admin: byMethod(
      (method) => (path: string, handle: Handle<Call>) => on(method, `/admin${path}`, administrator, handle),
    ),
    /** An address below a workspace that people open in a browser: without a session it leads through the sign-in. */
    visit(path: string, permission: WorkspacePermission, handle: Handle<WorkspaceCall>) {
      guarded.push({ method: 'get', path, permission })
      on('get', `/orgs/:orgSlug/workspaces/:wsSlug${path}`, publicCall, ({ request, response }) => {
        if (accountOf(cloud, request)) return handle(inWorkspace(request, response, permission))
        const back = new URLSearchParams({ source: 'visit', redirect: request.originalUrl })
        response.redirect(302, `/auth/github/start?${back}`)
        return answered
      })
    },
    /** Below a workspace, for members who hold the permission. */
    workspace: byMethod((method) => (path: string, permission: WorkspacePermission, handle: Handle<WorkspaceCall>) => {
      guarded.push({ method, path, permission })
      on(
        method,
        `/orgs/:orgSlug/workspaces/:wsSlug${path}`,
        (request, response) => inWorkspace(request, response, permission),
        handle,
      )
    }),
  }
}

export type Api = ReturnType<typeof createApi>

/** What every file of `routes/` exports by default. */
export type Routes = (api: Api, cloud: Cloud) => void

/** For a right that a call needs beside its route's own, by what it asks for. */
export function assertMay({ permissions }: WorkspaceCall, permission: WorkspacePermission) {
  if (!permissions.includes(permission))
    throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', `This needs ${permission}.`)
}

/** The required text fields of a body, trimmed. */
export function requiredText(body: Record<string, unknown>, field: string, code = 'INVALID_REQUEST_BODY'): string {
  const value = body[field]
  if (typeof value !== 'string' || !value.trim()) throw new Refusal(400, code, `${field} is required.`)
  return value.trim()
}
