import { createHash, randomBytes } from 'node:crypto'
import type { Request, Response } from 'express'
import type { Cloud } from './cloud.ts'

export interface Account {
  id: string
  email: string
  name: string
  jobTitle?: string
  language: 'fr' | 'en'
  pilotageRole: string
  emailVerified: boolean
  twoFactorEnabled: boolean
  hasPassword: boolean
  isSuperAdmin: boolean
  /** A member that is no person: it never signs in. */
  isAgent?: boolean
  onboardingCompletedAt: string | null
  preferences: Record<string, unknown>
  createdAt: string
  description?: string
  passwordHash: string
  /** Set up, and in force once `twoFactorEnabled` is true. */
  twoFactor?: { secret: string; backupCodes: string[] }
  /** Its data must be kept, so it can't be deleted. */
  underLegalHold?: boolean
}

interface SessionRow {
  /** The bearer token, which is also the value of the session cookie. */
  id: string
  userId: string
  csrfToken: string
}

export const accounts = (cloud: Cloud) => cloud.table<Account>('accounts')
export const sessions = (cloud: Cloud) => cloud.table<SessionRow>('sessions')

export const hashPassword = (password: string) => createHash('sha256').update(`quillon:${password}`).digest('hex')

/** The account as the program may see it. */
export function publicAccount({ passwordHash: _hash, twoFactor: _secret, underLegalHold: _hold, ...account }: Account) {
  return account
}

/** Opens a session for the client that asks: its token is in the answer, and in a cookie for browsers. */
export function openSession(cloud: Cloud, account: Account, response: Response) {
  const { id, csrfToken } = sessions(cloud).add({
    id: randomBytes(24).toString('base64url'),
    userId: account.id,
    csrfToken: randomBytes(16).toString('base64url'),
  })
  response.append('Set-Cookie', `quillon_session=${id}; Path=/; HttpOnly; SameSite=Lax`)
  response.append('Set-Cookie', `quillon_csrf=${csrfToken}; Path=/; SameSite=Lax`)
  return { access_token: id, csrfToken, user: publicAccount(account) }
}

export function closeSession(cloud: Cloud, request: Request, response: Response) {
  const session = sessionOf(cloud, request)
  if (session) sessions(cloud).remove(session.id)
  for (const name of ['quillon_session', 'quillon_csrf'])
    response.append('Set-Cookie', `${name}=; Path=/; SameSite=Lax; Max-Age=0`)
}

const cookieOf = (request: Request) => /(?:^|;\s*)quillon_session=([^;]*)/.exec(request.headers.cookie ?? '')?.[1]

const bearerOf = (request: Request) => /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]

export const sessionOf = (cloud: Cloud, request: Request) =>
  sessions(cloud).get(bearerOf(request) ?? cookieOf(request) ?? '')

export function accountOf(cloud: Cloud, request: Request): Account | undefined {
  const session = sessionOf(cloud, request)
  return session && accounts(cloud).get(session.userId)
}

/** A cookie travels by itself, so a change that rests on one must also name the session's CSRF token. */
export function isTrusted(cloud: Cloud, request: Request) {
  if (bearerOf(request) || request.method === 'GET' || request.method === 'HEAD') return true
  return sessionOf(cloud, request)?.csrfToken === request.headers['x-csrf-token']
}
