import { randomBytes } from 'node:crypto'
import { accounts, type Account } from './accounts.ts'
import { Refusal } from './api.ts'
import type { Cloud } from './cloud.ts'

interface OneTimeRow {
  /** What the link or the client carries. */
  id: string
  purpose: 'second-factor' | 'password-reset' | 'email-verification' | 'desktop-code'
  userId: string
  expiresAt: number
}

export const oneTimeTokens = (cloud: Cloud) => cloud.table<OneTimeRow>('oneTimeTokens')

export function issueToken(cloud: Cloud, purpose: OneTimeRow['purpose'], userId: string, minutes: number) {
  const expiresAt = Date.now() + minutes * 60_000
  return oneTimeTokens(cloud).add({ id: randomBytes(24).toString('base64url'), purpose, userId, expiresAt }).id
}

/** The account that a token was made for. The caller removes the token once it has done its work. */
export function redeemToken(
  cloud: Cloud,
  purpose: OneTimeRow['purpose'],
  token: unknown,
  codes: { invalid: string; expired: string },
): Account {
  const row = oneTimeTokens(cloud).get(String(token))
  const account = row?.purpose === purpose ? accounts(cloud).get(row.userId) : undefined
  if (!row || !account) throw new Refusal(400, codes.invalid, 'This token is not valid.')
  if (row.expiresAt < Date.now()) throw new Refusal(400, codes.expired, 'This token has expired.')
  return account
}
