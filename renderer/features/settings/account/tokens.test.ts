/*
 * Pins down the date arithmetic, scope order and file layout behind the account settings.
 */
import { expect, it } from 'vitest'
import { backupCodesFile } from './TwoFactorBackupCodes.tsx'
import { apiTokenExpiresAt, isApiTokenExpired, toggleScope } from './tokens.ts'

it('counts whole days of the calendar', () => {
  // Day 31 plus 30 is day 61 of January, which rolls over February's 28 days to 2 March.
  const last = new Date('2026-01-31T22:00:00Z')
  expect(apiTokenExpiresAt('30', last)).toBe('2026-03-02T22:00:00.000Z')
  expect(apiTokenExpiresAt('never', last)).toBeNull()
  // The very instant of expiry already counts as expired.
  expect(isApiTokenExpired({ expiresAt: '2026-01-31T22:00:00Z' }, last.getTime())).toBe(true)
  expect(isApiTokenExpired({ expiresAt: null })).toBe(false)
})

it('keeps the order of the scopes', () => {
  expect(toggleScope(['chat:read'], 'projects:read')).toEqual(['projects:read', 'chat:read'])
  expect(toggleScope(['projects:read', 'chat:read'], 'projects:read')).toEqual(['chat:read'])
})

it('writes one backup code a line', () => {
  expect(backupCodesFile('For ada', ['AAAA-1', 'BBBB-2'])).toBe('For ada\n\nAAAA-1\nBBBB-2\n')
})
