/*
 * Checks how the reconnect flag and the health record merge into one state, how issue counts are
 * added up, and how a permission list finds its level.
 */
import { expect, test } from 'vitest'
import type { MailAccountHealth } from '../../../api/mail-records.ts'
import { healthOf, mailAgentAccessLevel } from './health.ts'

const well: MailAccountHealth = { id: 'a', healthStatus: 'healthy', outbox: [], attachmentScans: [], sync: [] }
/**
 * Spread over the healthy record, these leave healthStatus as it is, so the attention state must
 * come from the counts alone.
 */
const issues = { outbox: [{ status: 'failed', count: 2 }], attachmentScans: [{ status: 'blocked', count: 1 }] }

test.each([
  ['ok', false, undefined],
  ['ok', false, well],
  ['attention', false, { ...well, healthStatus: 'limited' }],
  ['attention', false, { ...well, ...issues }],
  ['reconnect', true, well],
])('a mailbox is %s', (state, needsAttention, health) => {
  expect(healthOf({ needsAttention }, health).state).toBe(state)
})

test('failed mails and blocked files are counted', () => {
  expect(healthOf({ needsAttention: false }, { ...well, ...issues }).issues).toEqual({ outbox: 2, files: 1, sync: 0 })
})

// Order and repeats don't matter: read, link, send, send shrinks to three distinct permissions and
// matches send. Read and send without link match no level, hence custom.
test.each([
  ['none', []],
  ['read', ['link', 'read']],
  ['send', ['read', 'link', 'send', 'send']],
  ['custom', ['read', 'send']],
])('the level %s', (level, permissions) => {
  expect(mailAgentAccessLevel(permissions)).toBe(level)
})
