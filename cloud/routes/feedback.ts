/*
 * Runs the talk between a user and the team about feedback: sending it with an optional picture,
 * answering, changing status or priority, and reading. One loop registers the inbox routes for
 * both sides, where isTeam picks the rows in reach, the unread flag and the view that is returned.
 * Writes that carry a request key look for it before they add a message, so a repeated request
 * gets the current item and no second message. Version numbers keep a caller from acting on a
 * state they have not seen.
 */
import type { FeedbackContext } from '../../renderer/api/feedback-talk.ts'
import {
  changed,
  feedback,
  FEEDBACK_PRIORITIES,
  FEEDBACK_STATUSES,
  feedbackMails,
  feedbackMessages,
  mailAbout,
  messagesFor,
  say,
  toItem,
  toListItem,
  type FeedbackRow,
} from '../people/feedback.ts'
import { Refusal, requiredText, type Call, type Routes } from '../server/api.ts'
import { files, readForm, sendFile } from '../server/files.ts'
import { fieldsOf, newestBy, now, rowsIn, textOf } from '../server/input.ts'

const MOST_TEXT = 10_000
const MOST_PICTURE_BYTES = 4 * 1024 * 1024
const MOST_IN_A_MINUTE = 10

/**
 * Each test gets the first 12 bytes as a string with one character per byte. RIFF is a container
 * that other formats share, so WebP also needs its mark at bytes 8 to 11.
 */
const TYPES: [type: string, isIt: (head: string) => boolean][] = [
  ['image/png', (head) => head.startsWith('\x89PNG\r\n\x1A\n')],
  ['image/jpeg', (head) => head.startsWith('\xFF\xD8\xFF')],
  ['image/webp', (head) => head.startsWith('RIFF') && head.slice(8, 12) === 'WEBP'],
]

const routes: Routes = (api, cloud) => {
  /** Judged by what it is, whatever its name and type say. */
  const storePicture = async (picture: unknown) => {
    // A missing field or plain text counts as no picture, so feedback without one is accepted.
    if (!(picture instanceof File)) return []
    if (picture.size > MOST_PICTURE_BYTES) throw new Refusal(413, 'FEEDBACK_IMAGE_INVALID', 'The picture is too large.')
    const bytes = Buffer.from(await picture.arrayBuffer())
    // latin1 turns each byte into the character of the same number. UTF-8 would replace a byte
    // such as 0x89, and the PNG test would fail.
    const type = TYPES.find(([, isIt]) => isIt(bytes.toString('latin1', 0, 12)))?.[0]
    if (!type) throw new Refusal(400, 'FEEDBACK_IMAGE_INVALID', 'This is no PNG, JPEG or WebP picture.')
    return [files(cloud).add({ name: picture.name, type, bytes }).id]
  }
  const writtenIn = (body: Record<string, unknown>) => {
    const text = requiredText(body, 'body')
    if (text.length > MOST_TEXT) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'body is too long.')
    return text
  }
  const contextIn = (written: unknown): FeedbackContext | null => {
    // Broken JSON, or a JSON null that cannot be destructured, gives null and does not stop the
    // feedback.
    try {
      const { path, platform, version, locale } = JSON.parse(textOf(written)) as Record<string, unknown>
      const short = (value: unknown) => textOf(value).slice(0, 300)
      return { path: short(path), platform: short(platform), version: short(version), locale: short(locale) }
    } catch {
      return null
    }
  }

  const own = ({ user }: Call) => feedback(cloud).of('userId', user.id)
  const gone = () => new Refusal(404, 'FEEDBACK_NOT_FOUND', 'There is no such feedback.')
  const oneOf = (call: Call, isTeam: boolean): FeedbackRow => {
    const row = feedback(cloud).get(call.params['id'] ?? '')
    // Another user's feedback gets the same 404 as an unknown id, so the answer does not reveal
    // that it exists.
    if (!row || (!isTeam && row.userId !== call.user.id)) throw gone()
    return row
  }
  // A key counts per author within one feedback, so two people may use the same one.
  const wasSaid = (row: FeedbackRow, { user }: Call, requestKey: string) =>
    feedbackMessages(cloud)
      .of('feedbackId', row.id)
      .some((message) => message.authorId === user.id && message.requestKey === requestKey)

  api.account.post('/feedback', async (call) => {
    const form = await readForm(call.request)
    const body = writtenIn({ body: form.get('body') })
    const requestKey = requiredText({ requestKey: form.get('requestKey') }, 'requestKey')
    const pictures = await storePicture(form.get('screenshot'))
    // Comes before the rate limit, so a retry of stored feedback gets its item and not a 429. The
    // picture is awaited earlier: from here to the add nothing is awaited, so two requests with
    // one key cannot both get past this check.
    const known = own(call).find((row) => row.requestKey === requestKey)
    if (known) return toItem(cloud, known, false)
    const lately = new Date(Date.now() - 60_000).toISOString()
    // With 9 in the last 60 seconds the tenth still passes; with 10 the next is refused.
    if (own(call).filter(({ createdAt }) => createdAt > lately).length >= MOST_IN_A_MINUTE)
      throw new Refusal(429, 'FEEDBACK_RATE_LIMITED', 'That was a lot within a minute.')
    const createdAt = now()
    // The row and its first message share one time. New feedback starts unread for the team and
    // not for its author.
    const row = feedback(cloud).add({
      userId: call.user.id,
      requestKey,
      pictures,
      createdAt,
      updatedAt: createdAt,
      authorUpdatedAt: createdAt,
      status: 'received',
      priority: 'normal',
      version: 0,
      authorVersion: 0,
      emailUpdates: form.get('emailUpdates') === 'true',
      context: contextIn(form.get('context')),
      isUnread: true,
      isAnswerUnread: false,
    })
    say(cloud, row, { authorId: call.user.id, staff: false, body, createdAt, requestKey })
    mailAbout(cloud, row, false)
    return toItem(cloud, row, false)
  })
  api.account.get('/feedback/attachments/:id', ({ params, user, response }) => {
    const id = params['id']!
    // Access follows the feedback that holds the picture: its author and super admins may load it,
    // and a file in no feedback ends in the 404.
    const row = feedback(cloud).find(({ pictures }) => pictures.includes(id))
    if (!row || (row.userId !== user.id && !user.isSuperAdmin)) throw gone()
    return sendFile(cloud, response, id)
  })
  api.account.patch('/feedback/:id/emails', (call) => {
    const row = oneOf(call, false)
    const { emailUpdates = row.emailUpdates } = fieldsOf<FeedbackRow>(call.body, { emailUpdates: 'flag' })
    if (emailUpdates !== row.emailUpdates) changed(row, false, row.updatedAt)
    row.emailUpdates = emailUpdates
    return toItem(cloud, row, false)
  })

  api.admin.get('/feedback/preferences', ({ user }) => ({
    adminEmails: feedbackMails(cloud).get(user.id)?.adminEmails ?? false,
  }))
  api.admin.patch('/feedback/preferences', ({ body, user }) => {
    const { adminEmails = false } = fieldsOf<{ adminEmails: boolean }>(body, { adminEmails: 'flag' })
    feedbackMails(cloud).put({ id: user.id, adminEmails })
    return { adminEmails }
  })
  api.admin.patch('/feedback/:id', (call) => {
    const row = oneOf(call, true)
    const requestKey = requiredText(call.body, 'requestKey')
    // Checked before the version, because a repeated request still carries the old version and
    // would get a 409 if it has moved since.
    if (wasSaid(row, call, requestKey)) return toItem(cloud, row, true)
    // The comparison is strict, so a missing version or one sent as text is refused too.
    if (call.body['expectedVersion'] !== row.version)
      throw new Refusal(409, 'FEEDBACK_CONFLICT', 'Somebody changed it meanwhile.')
    const { status, priority } = fieldsOf<FeedbackRow>(call.body, {
      status: FEEDBACK_STATUSES,
      priority: FEEDBACK_PRIORITIES,
    })
    // Priority and status messages share this key. That works because the key is looked up once,
    // above, and not before each message.
    const change = { authorId: call.user.id, staff: true, kind: 'status', requestKey } as const
    if (priority && priority !== row.priority) {
      row.priority = priority
      // A change of priority is marked internal and sends no mail, while a change of status does.
      say(cloud, row, { ...change, body: priority, internal: true })
    }
    if (status && status !== row.status) {
      row.status = status
      say(cloud, row, { ...change, status })
      mailAbout(cloud, row, true)
    }
    return toItem(cloud, row, true)
  })

  /** What both sides do in their inboxes. */
  for (const isTeam of [false, true]) {
    const at = isTeam ? api.admin : api.account
    // Each side has its own flag on the row, so reading by one side leaves the other's flag alone.
    const unread = isTeam ? 'isUnread' : 'isAnswerUnread'
    const inbox = (call: Call) => (isTeam ? feedback(cloud).all() : own(call))

    at.get('/feedback', (call) => {
      const { page, filter = '', q = '' } = call.query
      const wanted = q.trim().toLowerCase()
      // Messages have a body. The user, who is searched only for the team, is matched by name and
      // email instead.
      const isFound = (row: FeedbackRow) =>
        [...messagesFor(cloud, row, isTeam), ...(isTeam ? [toListItem(cloud, row, true).user] : [])].some((part) =>
          ('body' in part ? part.body : `${part.name} ${part.email}`).toLowerCase().includes(wanted),
        )
      const found = inbox(call)
        .filter((row) => !filter || (filter === 'unread' ? row[unread] : row.status === filter))
        .filter((row) => !wanted || isFound(row))
        .map((row) => toListItem(cloud, row, isTeam))
        .toSorted(newestBy('updatedAt'))
      const { rows, totalPages } = rowsIn(found, page)
      return { items: rows, pages: totalPages }
    })
    at.get('/feedback/counts', (call) => ({ unread: inbox(call).filter((row) => row[unread]).length }))
    at.patch('/feedback/read-all', (call) => {
      // What came after the person looked stays unread.
      const seenAt = textOf(call.body['seenAt']) || now()
      // The author is measured by authorUpdatedAt, so a change that moves only updatedAt does not
      // keep the row unread for them.
      for (const row of inbox(call)) if ((isTeam ? row.updatedAt : row.authorUpdatedAt) <= seenAt) row[unread] = false
    })
    at.get('/feedback/:id', (call) => toItem(cloud, oneOf(call, isTeam), isTeam, call.query['before']))
    at.patch('/feedback/:id/read', (call) => {
      const row = oneOf(call, isTeam)
      // A version that is no longer current leaves the flag as it is, without an error: whoever
      // saw 3 does not mark 4 as read.
      if (call.body['seenVersion'] === (isTeam ? row.version : row.authorVersion)) row[unread] = false
    })
    at.post('/feedback/:id/messages', (call) => {
      const row = oneOf(call, isTeam)
      const body = writtenIn(call.body)
      const requestKey = requiredText(call.body, 'requestKey')
      if (wasSaid(row, call, requestKey)) return toItem(cloud, row, isTeam)
      const said = { authorId: call.user.id, staff: isTeam, requestKey }
      const internal = isTeam && call.body['internal'] === true
      say(cloud, row, { ...said, body, internal })
      // An internal note does not resolve the feedback, even with resolve set. The status message
      // reuses the request key, since the lookup is already done.
      if (isTeam && !internal && call.body['resolve'] === true && row.status !== 'resolved') {
        row.status = 'resolved'
        say(cloud, row, { ...said, kind: 'status', status: 'resolved' })
      }
      // An answer that also resolves adds two messages but sends for mail once.
      if (!internal) mailAbout(cloud, row, isTeam)
      return toItem(cloud, row, isTeam)
    })
  }
}
export default routes
