import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { RefusedError } from '../../../api/errors.ts'
import type { MailDraft, MailMessage, MailOutboxItem } from '../../../api/mail-records.ts'
import { createDraftSession } from './session.ts'

/** A cloud that keeps revisions, and whose answers can be lost or late. */
const cloud = vi.hoisted(() => ({
  draft: {} as MailDraft,
  sends: new Map<string, { to: string[]; text: string }>(),
  /** Of the draft: it can be taken back while it is `leaving`. */
  end: '' as '' | 'leaving' | 'sent' | 'deleted',
  letters: [] as Partial<MailMessage>[],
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
  const find = (id = cloud.draft.id) => {
    if (id !== cloud.draft.id || ['sent', 'deleted'].includes(cloud.end)) throw new RefusedError('gone', 404)
    return cloud.draft
  }
  const change = (id?: string) => {
    find(id)
    if (cloud.end) throw new RefusedError('on its way', 409)
  }
  return {
    getMailDraft: () => answer(() => structuredClone(find())),
    discardMailDraft: () =>
      answer(() => {
        change()
        cloud.end = 'deleted'
      }),
    saveMailDraft: (_org: string, _ws: string, id: string, next: MailDraft) =>
      answer(() => {
        change(id)
        if (next.revision !== cloud.draft.revision) throw new RefusedError('newer', 409)
        cloud.draft = { ...cloud.draft, ...next, revision: next.revision + 1 }
        return structuredClone(cloud.draft)
      }),
    resolveMailDraftConflict: (_org: string, _ws: string, _id: string, decision: string) =>
      answer(() => {
        const taken = decision === 'useRemote' && { bodyText: 'mailbox', bodyJson: '' }
        cloud.draft = { ...cloud.draft, ...taken, syncStatus: 'synced', revision: cloud.draft.revision + 1 }
        return structuredClone(cloud.draft)
      }),
    sendMailDraft: (_org: string, _ws: string, _id: string, key: string) =>
      answer(() => {
        if (!cloud.sends.has(key)) {
          change()
          cloud.sends.set(key, { to: cloud.draft.to, text: cloud.draft.bodyText })
          cloud.end = 'leaving'
        }
        return { id: key, draftId: 'd', status: 'undoable' } as MailOutboxItem
      }),
  }
})

vi.mock('../../../api/mail.ts', () => ({
  getMailThread: async () => ({ account: { email: 'us@x.test' }, messages: cloud.letters }),
}))
const deliver = () => {
  cloud.end = 'sent'
  cloud.letters.push({ sender: { email: 'us@x.test' }, sentAt: '2027-01-02' })
}

const left = vi.fn()
const saved = vi.fn()
const open = (draft = structuredClone(cloud.draft)) =>
  createDraftSession({ orgSlug: 'o', wsSlug: 'w', projectId: 'p' }, draft, { saved, gone: () => {}, left })
const write = (session: ReturnType<typeof open>, text: string) =>
  session.setBody(() => ({ json: JSON.stringify(text), text }))
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  left.mockClear()
  Object.assign(cloud, { sends: new Map(), end: '', letters: [], isLosing: false, isOffline: false, delay: 0 })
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
    updatedAt: '2027-01-01',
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

test('what the cloud has goes out, though the first look at it gets no answer', async () => {
  Object.assign(cloud.draft, { to: ['emil@x.test'], bodyText: 'Dear Emil' })
  cloud.delay = 100
  cloud.isLosing = true
  const sent = open().send(null, null)
  await wait(150)
  cloud.isLosing = false
  await wait(1000)
  expect([await sent, cloud.sends.size]).toEqual([true, 1])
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
  expect(cloud.end).toBe('deleted')
})

test('an address that is not finished stays with its draft, also over a closed window', async () => {
  const session = open()
  session.setTyped('cc', 'emil@')
  expect(await session.close()).toBe(true)
  expect(cloud.end).toBe('')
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
  expect(session.state.get().isGone).toBe('deletedOrSent')
  session.moveTo(fresh)
  // A second answer comes late: the words are away already.
  session.moveTo({ ...fresh, id: 'third' })
  expect(Object.keys(localStorage)).toEqual([expect.stringContaining(fresh.id)])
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
  expect([cloud.end, session.hasUnsaved()]).toEqual(['', true])
  await attaching
  expect(session.state.get()).toMatchObject({ attachments: [file], attaching: 0 })
  expect(saved).toHaveBeenLastCalledWith(expect.objectContaining({ attachments: [file] }))
})

describe('two people at one answer', () => {
  type Session = ReturnType<typeof open>
  const file = { id: 'f', name: 'Plan.pdf', size: 1 }
  const attach = () => void (cloud.draft = { ...cloud.draft, attachments: [file] })
  const send = (session: Session) => session.send(null, null)
  const close = (session: Session) => session.close()
  const type = async (session: Session) => {
    write(session, 'Mine')
    await wait(800)
  }
  const sendAll = async (session: Session) => {
    await send(session)
    deliver()
  }

  /** What a colleague does, then what one does oneself; what becomes of the draft, and what one reads. */
  test.each<[string, (session: Session) => unknown, (session: Session) => unknown, object, object]>([
    ['closed empty where a colleague has written', type, close, { end: '', text: 'Mine' }, {}],
    ['closed empty where a colleague has put a file', attach, close, { end: '' }, {}],
    ['closed empty by both', close, close, { end: 'deleted' }, {}],
    ['sent with a file that wasn’t on the screen', attach, send, { end: '', sends: 0 }, { attachments: [file] }],
    ['sent while a colleague’s send can be undone', send, send, { sends: 1 }, { isLocked: true, isSent: false }],
    ['sent after a colleague has sent it', sendAll, send, { sends: 1 }, { isSent: true, isSentWithout: false }],
    ['written in after a colleague has sent it', sendAll, type, { sends: 1 }, { isSent: true, isSentWithout: true }],
    ['sent after a colleague has deleted it', close, send, { sends: 0 }, { isGone: 'deleted', hasOwnWords: false }],
    ['written in after a colleague has deleted it', close, type, {}, { isGone: 'deleted', hasOwnWords: true }],
  ])('%s', async (_, first, second, holds, reads) => {
    Object.assign(cloud.draft, { threadId: 't', actionMode: 'reply', to: ['emil@x.test'] })
    const [theirs, mine] = [open(), open()]
    await first(theirs)
    await Promise.resolve(second(mine)).catch(() => {})
    expect({ end: cloud.end, text: cloud.draft.bodyText, sends: cloud.sends.size }).toMatchObject(holds)
    expect(mine.state.get()).toMatchObject(reads)
  })

  test('sent by both at once it goes out once', async () => {
    const both = [open(), open()]
    cloud.delay = 100
    const sent = Promise.allSettled(both.map(send))
    await wait(9000)
    await sent
    expect(cloud.sends.size).toBe(1)
    expect(both.filter((session) => session.state.get().isLocked)).toHaveLength(1)
  })

  test('whoever has seen both versions may leave, and hears that they are kept', async () => {
    const [theirs, mine] = [open(), open()]
    const leave = mine.open()
    await type(theirs)
    write(mine, 'Other')
    expect([await mine.close(), await mine.close()]).toEqual([false, true])
    leave()
    await wait(0)
    expect(left.mock.calls).toMatchObject([[{ bodyText: 'Other' }, { contest: {} }]])
    expect(cloud.draft.bodyText).toBe('Mine')
  })
})

test('what is typed while the mailbox’s version goes stays, and the question goes', async () => {
  cloud.draft.syncStatus = 'conflict'
  const session = open()
  cloud.delay = 100
  const kept = session.keepOverMailbox()
  write(session, 'Typed on')
  await wait(5000)
  await kept
  expect([session.bodyText(), cloud.draft.bodyText]).toEqual(['Typed on', 'Typed on'])
  expect(session.state.get().syncStatus).toBe('synced')
})
