/*
 * Builds the query-cache keys for mail. Each begins with 'mail', orgSlug, wsSlug and the kind of
 * data, so a key without its further parts is a prefix that matches every longer one of that kind.
 */
import type { MailPlace } from '../place.ts'

type Workspace = Pick<MailPlace, 'orgSlug' | 'wsSlug'>

/** Where the query cache keeps the mail of a workspace. */
const inMail = ({ orgSlug, wsSlug }: Workspace, ...rest: unknown[]) => ['mail', orgSlug, wsSlug, ...rest]

export const mailKeys = {
  accounts: (place: Workspace) => inMail(place, 'accounts'),
  preferences: (place: Workspace) => inMail(place, 'preferences'),
  folders: (place: Workspace, ...account: string[]) => inMail(place, 'folders', ...account),
  // The order of the choice counts: useThreads compares its parts by their position in the key.
  threads: (place: Workspace, ...choice: unknown[]) => inMail(place, 'threads', ...choice),
  counts: (place: Workspace, ...choice: unknown[]) => inMail(place, 'counts', ...choice),
  drafts: (place: Workspace, ...choice: unknown[]) => inMail(place, 'drafts', ...choice),
  thread: (place: Workspace, threadId: string, part: 'detail' | 'bodies' | 'attachments' | 'insight' | 'suggestions') =>
    inMail(place, 'thread', threadId, part),
}
