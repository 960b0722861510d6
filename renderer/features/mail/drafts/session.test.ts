import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RefusedError } from '../../../api/errors.ts'
import type { MailDraft, MailOutboxItem } from '../../../api/mail-records.ts'
import { createDraftSession } from './session.ts'

/** A cloud that keeps revisions, and whose answers can be lost or late. */
const cloud = vi.hoisted(() => ({
  draft: {} as MailDraft,
  sends: new Map<string, { to: string[]; text: string }>(),
  isDeleted: false,
  isLosing: false,
  isOffline: false,
  delay: 0,
}))

vi.mock('../../../api/mail-drafts.ts', () => {
  const answer = async <Answer>(work: () => Answer) => {
    if (cloud.isOffline) throw new Error('offline')
    const done = work()
    if (cloud.delay) await new Promise((resolve) => setTimeout(resolve, cloud.delay))
    if (cloud.isLosing) throw new Error('lost')
    return done
  }
  return {
    getMailDraft: () => answer(() => structuredClone(cloud.draft)),
    discardMailDraft: () => answer(() => void (cloud.isDeleted = true)),
    saveMailDraft: (_org: string, _ws: string, id: string, next: MailDraft) =>
      answer(() => {
        if (id !== cloud.draft.id) throw new RefusedError('gone', 404)
        if (next.revision !== cloud.draft.revision) throw new RefusedError('newer', 409)
        cloud.draft = { ...cloud.draft, ...next, revision: next.revision + 1 }
        return structuredClone(cloud.draft)
      }),
    resolveMailDraftConflict: () =>
      answer(() => {
        cloud.draft = { ...cloud.draft, bodyText: 'mailbox', bodyJson: '', revision: cloud.draft.revision + 1 }
        return structuredClone(cloud.draft)
      }),
    sendMailDraft: (_org: string, _ws: string, _id: string, key: string) =>
      answer(() => {
        if (!cloud.sends.has(key)) cloud.sends.set(key, { to: cloud.draft.to, text: cloud.draft.bodyText })
        return { id: key, draftId: 'd', status: 'undoable' } as MailOutboxItem
      }),
  }
})

const open = (draft = structuredClone(cloud.draft)) =>
  createDraftSession({ orgSlug: 'o', wsSlug: 'w', projectId: 'p' }, draft, { saved: () => {}, gone: () => {} })
const write = (session: ReturnType<typeof open>, text: string) =>
  session.setBody(() => ({ json: JSON.stringify(text), text }))
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  Object.assign(cloud, { sends: new Map(), isDeleted: false, isLosing: false, isOffline: false, delay: 0 })
  cloud.draft = {
    id: 'd',
    revision: 1,
    accountId: 'a',
    to: [],
    cc: [],
    bcc: [],
    subject: '',
    bodyJson: '',
    bodyText: '',
    includeSignature: true,
    attachments: [],
    updatedAt: '',
  }
})
afterEach(() => vi.useRealTimers())

test('an address that was taken out while a save ran gets nothing', async () => {
  cloud.delay = 2000
  const session = open()
  session.setFields({ to: ['emil@x.test', 'eve@x.test'], subject: 'Hi' })
  write(session, 'Hello')
  await wait(900)
  session.setFields({ to: ['emil@x.test'] })
  const sent = session.send(null, null)
  await wait(20_000)
  await sent
  expect([...cloud.sends.values()]).toEqual([{ to: ['emil@x.test'], text: 'Hello' }])
})

test('a save whose answer was lost goes on without a question', async () => {
  const session = open()
  cloud.isLosing = true
  write(session, 'One')
  await wait(800)
  expect(session.state.get().saveState).toBe('error')
  cloud.isLosing = false
  write(session, 'One and two')
  expect(await session.close()).toBe(true)
  expect(cloud.draft.bodyText).toBe('One and two')
})

test('without a network the text stays, is tried again, and outlives a reload', async () => {
  const session = open()
  cloud.isOffline = true
  write(session, 'Typed in a tunnel')
  expect(await session.close()).toBe(false)
  const reloaded = open()
  expect(reloaded.bodyText()).toBe('Typed in a tunnel')
  session.end()
  cloud.isOffline = false
  write(reloaded, 'Typed in a tunnel.')
  await wait(800)
  expect(cloud.draft.bodyText).toBe('Typed in a tunnel.')
})

test.each([
  [true, 'mine'],
  [false, 'theirs'],
])('somebody else’s text is asked about: keeping mine is %s', async (keepsMine, text) => {
  const session = open()
  const file = { id: 'f', name: 'Plan.pdf', size: 1 }
  cloud.draft = { ...cloud.draft, revision: 5, bodyText: 'theirs', attachments: [file] }
  write(session, 'mine')
  expect(await session.close()).toBe(false)
  expect(session.state.get().contest).toMatchObject({ mine: { bodyText: 'mine' }, theirs: { bodyText: 'theirs' } })
  await session.settleWithOthers(keepsMine)
  expect([cloud.draft.bodyText, session.bodyText()]).toEqual([text, text])
  expect(session.state.get().attachments).toEqual([file])
})

test('the mailbox’s version shows beside this one, which also outlives a lost answer', async () => {
  const session = open()
  write(session, 'mine')
  await wait(800)
  cloud.isLosing = true
  await expect(session.fetchFromMailbox()).rejects.toThrow('lost')
  cloud.isLosing = false
  const reopened = open()
  expect(reopened.state.get().contest).toMatchObject({ mine: { bodyText: 'mine' }, theirs: { bodyText: 'mailbox' } })
  await reopened.settleWithOthers(true)
  expect(cloud.draft.bodyText).toBe('mine')
})

test.each<[string, (session: ReturnType<typeof open>) => void]>([
  ['a draft that came with its words alone', () => {}],
  ['a template', (session) => session.replaceBody({ bodyJson: '', bodyText: 'Dear Sirs' })],
])('%s goes out as the document that shows', async (_, change) => {
  cloud.draft = { ...cloud.draft, to: ['emil@x.test'], bodyText: 'Dear Emil' }
  const session = open()
  change(session)
  await session.send(null, null)
  expect(JSON.parse(cloud.draft.bodyJson)).toMatchObject({
    type: 'doc',
    content: [{ type: 'paragraph', content: [{ type: 'text', text: cloud.draft.bodyText }] }],
  })
})

test('one that nobody wrote in leaves no draft', async () => {
  expect(await open().close()).toBe(true)
  expect(cloud.isDeleted).toBe(true)
})

test('an address that is not finished stays with its draft, also over a closed window', async () => {
  const session = open()
  session.setTyped('cc', 'emil@')
  expect(await session.close()).toBe(true)
  expect(cloud.isDeleted).toBe(false)
  expect(open().state.get().typed.cc).toBe('emil@')
  session.end()
  expect(open().state.get().typed.cc).toBe('')
})

test('a draft that somebody deleted hands its text over to a new one', async () => {
  const session = open()
  const fresh = { ...cloud.draft, id: 'new', revision: 7 }
  cloud.draft = fresh
  write(session, 'Mine')
  expect(await session.close()).toBe(false)
  expect(session.state.get().isGone).toBe(true)
  session.moveTo(fresh)
  open()
  await wait(800)
  expect(cloud.draft.bodyText).toBe('Mine')
})

test('one that is over is not saved any more, also not where that failed before', async () => {
  const session = open()
  cloud.isOffline = true
  write(session, 'Typed in a tunnel')
  const closing = session.close()
  session.end()
  await closing
  cloud.isOffline = false
  await wait(20_000)
  expect(cloud.draft.bodyText).toBe('')
})

test('one that is left while a file is on its way waits for it', async () => {
  const session = open()
  const file = { id: 'f', name: 'Plan.pdf', size: 1 }
  const attaching = session.attach(async () => {
    await wait(1000)
    session.setAttachments((all) => [...all, file])
  })
  expect(await session.close()).toBe(true)
  expect([cloud.isDeleted, session.hasUnsaved()]).toEqual([false, true])
  await attaching
  expect(session.state.get()).toMatchObject({ attachments: [file], attaching: 0 })
})
