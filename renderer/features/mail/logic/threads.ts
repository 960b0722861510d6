import type { MailAccount, MailDraft, MailThread } from '../../../api/mail-records.ts'
import type { TextKey } from '../../../core/texts.ts'

export type MailListScope = 'linked' | 'unclassified' | 'all'
export type MailThreadGroup = 'today' | 'recent' | 'older'

/** How many threads the cloud hands over at once. */
export const PAGE = 50
const RECENT_MS = 7 * 24 * 3600_000

/** Without accents and capitals, so that "Chloe" finds "Chloé". */
export const foldMailSearchText = (text: string) => text.normalize('NFD').replaceAll(/\p{M}/gu, '').toLocaleLowerCase()

export const isThreadLinkedToProject = (thread: MailThread, projectId: string) =>
  thread.primaryProject?.id === projectId || thread.referenceProjects.some(({ id }) => id === projectId)

export const isFiledHere = (thread: MailThread, projectId: string) => thread.primaryProject?.id === projectId

export const mailThreadHasAttachments = ({ hasAttachments, messages }: MailThread) =>
  hasAttachments ?? messages.some((message) => message.hasAttachments)

export function mailThreadGroupKey({ lastMessageAt }: MailThread, now: number): MailThreadGroup {
  const time = Date.parse(lastMessageAt ?? '')
  if (Number.isNaN(time)) return 'older'
  if (new Date(time).toDateString() === new Date(now).toDateString()) return 'today'
  return now - time <= RECENT_MS ? 'recent' : 'older'
}

const PROVIDERS: Partial<Record<string, TextKey>> = { gmail: 'mail.providerGmail', imap_smtp: 'mail.providerImap' }
export const mailProviderLabelKey = (provider: MailAccount['provider']): TextKey =>
  PROVIDERS[provider] ?? 'mail.providerMicrosoft'

export const nameOfAccount = ({ displayName, email }: MailAccount) => displayName || email

const searchable = ({ subject, participants, messages }: MailThread) => [
  subject,
  ...participants.flatMap(({ name, email }) => [name, email]),
  ...messages.flatMap((message) => [message.subject, message.preview, message.sender.name, message.sender.email]),
]

const holds = (texts: (string | undefined)[], wanted: string) =>
  foldMailSearchText(texts.filter(Boolean).join(' ')).includes(wanted)

export interface ListFilter {
  scope: MailListScope
  projectId: string
  searchText: string
  /** What the cloud has searched for already. */
  appliedSearch: string
  unreadOnly: boolean
  attachmentsOnly: boolean
}

export function passes(thread: MailThread, filter: ListFilter) {
  const { scope, projectId, unreadOnly, attachmentsOnly } = filter
  if (scope === 'linked' && !isThreadLinkedToProject(thread, projectId)) return false
  if (scope === 'unclassified' && thread.primaryProject) return false
  if (unreadOnly && !thread.unreadCount) return false
  if (attachmentsOnly && !mailThreadHasAttachments(thread)) return false
  const wanted = foldMailSearchText(filter.searchText.trim())
  return !wanted || wanted === foldMailSearchText(filter.appliedSearch) || holds(searchable(thread), wanted)
}

const GROUPS: MailThreadGroup[] = ['today', 'recent', 'older']

/**
 * What the list shows, in the order in which it shows it: keys and stretches of chosen rows follow what people see. Within
 * a date, what is filed under the project comes first, as far as the first page; later pages join below and move nothing.
 */
export function visibleThreads(threads: readonly MailThread[], filter: ListFilter, now: number): MailThread[] {
  const isOwn = (thread: MailThread) => isFiledHere(thread, filter.projectId)
  const first = threads.slice(0, PAGE)
  const sorted = [...first.filter(isOwn), ...first.filter((thread) => !isOwn(thread)), ...threads.slice(PAGE)]
  const shown = sorted.filter((thread) => passes(thread, filter))
  return GROUPS.flatMap((group) => shown.filter((thread) => mailThreadGroupKey(thread, now) === group))
}

/** New mails show in the folder of drafts alone; an answer shows with its thread. */
export function visibleDrafts(drafts: readonly MailDraft[], filter: ListFilter): MailDraft[] {
  if (filter.scope === 'unclassified' || filter.unreadOnly) return []
  const wanted = foldMailSearchText(filter.searchText.trim())
  return drafts.filter(
    ({ threadId, subject, bodyText, to, cc, bcc, attachments }) =>
      !threadId &&
      (!filter.attachmentsOnly || attachments.length > 0) &&
      (!wanted || holds([subject, bodyText, ...to, ...cc, ...bcc], wanted)),
  )
}

export interface LoadedThreads {
  items: MailThread[]
  nextCursor: string | null
  total: number
  /** What they were searched for. */
  search: string
}

/** The newest page goes over what is loaded. What comes after its last thread stays, with the way to more. */
export function withFirstPage(loaded: LoadedThreads | undefined, page: LoadedThreads): LoadedThreads {
  if (!loaded || !page.nextCursor) return page
  const ids = new Set(page.items.map(({ id }) => id))
  const last = loaded.items.findLastIndex(({ id }) => ids.has(id))
  const rest = last < 0 ? [] : loaded.items.slice(last + 1)
  return rest.length ? { ...page, items: [...page.items, ...rest], nextCursor: loaded.nextCursor } : page
}

export function withNextPage(loaded: LoadedThreads, page: LoadedThreads): LoadedThreads {
  const ids = new Set(loaded.items.map(({ id }) => id))
  const fresh = page.items.filter(({ id }) => !ids.has(id))
  return { ...loaded, items: [...loaded.items, ...fresh], nextCursor: page.nextCursor, total: page.total }
}
