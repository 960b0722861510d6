/*
 * Keeps accounts and sessions in two tables and finds out who makes a request. `openSession`
 * stores a row with fresh random tokens and returns them with the account, less its password hash.
 * Later requests bring the token back in a header or cookie, `sessionOf` finds its row, and
 * `accountOf` follows the user id to the account.
 */
import { createHash, randomBytes } from 'node:crypto'
import type { Request } from 'express'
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
  onboardingCompletedAt: string | null
  preferences: Record<string, unknown>
  passwordHash: string
}

interface SessionRow {
  /** The bearer token, which is also the value of the session cookie. */
  id: string
  userId: string
  csrfToken: string
}

export const accounts = (cloud: Cloud) => cloud.table<Account>('accounts')
export const sessions = (cloud: Cloud) => cloud.table<SessionRow>('sessions')

const SESSION_COOKIE = 'quillon_session'

export const hashPassword = (password: string) => createHash('sha256').update(`quillon:${password}`).digest('hex')

/** The account as the program may see it. */
export function publicAccount({ passwordHash: _hash, ...account }: Account) {
  return account
}

export function openSession(cloud: Cloud, account: Account) {
  const session = sessions(cloud).add({
    id: randomBytes(24).toString('base64url'),
    userId: account.id,
    csrfToken: randomBytes(16).toString('base64url'),
  })
  return { access_token: session.id, csrfToken: session.csrfToken, user: publicAccount(account) }
}

export const sessionCookie = (token: string) => `${SESSION_COOKIE}=${token}; Path=/; HttpOnly; SameSite=Lax`

/**
 * Spells out the name held in `SESSION_COOKIE`, so the two must change together. The opening group
 * makes the name start a cookie: `my_quillon_session=x` does not match.
 */
const cookieOf = (request: Request) => /(?:^|;\s*)quillon_session=([^;]*)/.exec(request.headers.cookie ?? '')?.[1]

const bearerOf = (request: Request) => /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]

/**
 * A bearer token wins over the cookie. If it matches no session, the cookie is not tried.
 */
export const sessionOf = (cloud: Cloud, request: Request) =>
  sessions(cloud).get(bearerOf(request) ?? cookieOf(request) ?? '')

export function accountOf(cloud: Cloud, request: Request): Account | undefined {
  const session = sessionOf(cloud, request)
  // Looks the account up anew on each call, since the session holds only its id.
  return session && accounts(cloud).get(session.userId)
}

/** A cookie travels by itself, so a change that rests on one must also name the session's CSRF token. */
export function isTrusted(cloud: Cloud, request: Request) {
  if (bearerOf(request) || request.method === 'GET' || request.method === 'HEAD') return true
  return sessionOf(cloud, request)?.csrfToken === request.headers['x-csrf-token']
}
