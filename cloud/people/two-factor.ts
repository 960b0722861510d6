/*
 * Makes backup codes and checks a second factor: first as a time-based code, then against the
 * account's backup codes.
 */
import { randomInt } from 'node:crypto'
import type { Account } from '../server/accounts.ts'
import { isTotp } from './totp.ts'

/**
 * I, O, 0 and 1 are left out, as they are easily mistaken for each other.
 */
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
const letters = (count: number) => Array.from({ length: count }, () => LETTERS[randomInt(LETTERS.length)]).join('')

export const newBackupCodes = () => Array.from({ length: 10 }, () => `${letters(5)}-${letters(5)}`)

/** Whether a code proves the second factor. A backup code works once. */
export function passesSecondFactor({ twoFactor }: Account, code: unknown) {
  if (!twoFactor || typeof code !== 'string') return false
  if (isTotp(twoFactor.secret, code.trim())) return true
  const at = twoFactor.backupCodes.indexOf(code.trim().toUpperCase())
  if (at >= 0) twoFactor.backupCodes.splice(at, 1)
  return at >= 0
}
