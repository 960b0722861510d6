/*
 * Checks that normalizeMailPreferences fills gaps from the defaults and keeps what was answered.
 */
import { expect, test } from 'vitest'
import type { MailPreferences } from '../../../api/mail-records.ts'
import { normalizeMailPreferences } from './mailboxes.ts'

test('what an answer leaves out or garbles is as for everybody, and nobody’s pictures load unasked', () => {
  // The string stands where a list belongs, hence the double cast; it must come out as an empty
  // list.
  const answer = { density: 'comfortable', trustedImageSenders: 'all' } as unknown as Partial<MailPreferences>
  expect(normalizeMailPreferences(answer)).toMatchObject({
    density: 'comfortable',
    undoSendSeconds: 10,
    remoteImages: 'ask',
    trustedImageSenders: [],
  })
})
