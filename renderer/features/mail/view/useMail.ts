import { createContext, use, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { MailDraft, MailReplyMode, MailOutboxItem, MailThread } from '../../../api/mail-records.ts'
import { syncMail } from '../../../api/mail.ts'
import { useText } from '../../../core/i18n.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { useStore } from '../../../core/store.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useDrafts, useThreadCounts, useThreads, type ThreadChoice } from '../data/threads.ts'
import {
  isFiledHere,
  isThreadLinkedToProject,
  visibleDrafts,
  visibleThreads,
  type ListFilter,
  type MailListScope,
} from '../logic/threads.ts'
import type { MailPlace } from '../place.ts'
import { useMailbox, WHOLE_MAILBOX_FOLDER_ID } from './mailbox.ts'
import { useMailWords } from './words.ts'

const SEARCH_MS = 250
const NONE: ReadonlySet<string> = new Set()

/** What somebody writes at the moment. */
export type Writing =
  /** With its draft while that is new: nobody waits for what is known. */
  | { kind: 'new'; draftId: string; draft?: MailDraft }
  /** It keeps its thread open, also when the list shows that no longer. */
  | { kind: 'reply'; thread: MailThread; mode: MailReplyMode }

/** The mail that was sent last. */
export interface Sent {
  item: MailOutboxItem
  /** Where it was written: an undone one opens there again. */
  from: Writing
}

/** By project: who looks elsewhere meanwhile is told on coming back what became of the mail. */
const sentIn = storesByPlace((): Sent | null => null)

/** Whether the cloud waits for an hour that somebody chose. */
export const isWaiting = ({ status, scheduledFor }: MailOutboxItem, now = Date.now()) =>
  status === 'queued' && Date.parse(scheduledFor ?? '') > now

/** It goes out now or is away: its draft is nobody's to write on, though the cloud may still list it. */
const isLeaving = (item: MailOutboxItem) => item.status !== 'failed' && item.status !== 'cancelled' && !isWaiting(item)

/** What a text being written does when it is left: saves, and says whether it may go. */
export type Leave = () => Promise<boolean>

/** The words that the cloud was asked for last, a moment behind the field. */
function useRequestedSearch(searchText: string) {
  const wanted = searchText.trim()
  const [requested, setRequested] = useState(wanted)
  useEffect(() => {
    const timer = setTimeout(() => setRequested(wanted), SEARCH_MS)
    return () => clearTimeout(timer)
  }, [wanted])
  return requested
}

/** Everything that the parts of the mail share: what is listed, what is open, and how to get elsewhere. */
export function useMailView(place: MailPlace) {
  const t = useText()
  const words = useMailWords()
  const mailbox = useMailbox(place)
  const { account, folder, isWhole } = mailbox
  const [scope, setScope] = useState<MailListScope>('linked')
  const [searchText, setSearchText] = useState('')
  const [unreadOnly, setUnreadOnly] = useState(false)
  const [attachmentsOnly, setAttachmentsOnly] = useState(false)
  const [chosen, setChosenIds] = useState(NONE)
  const [activeId, setActiveId] = useState('')
  const [isReaderOpen, setReaderOpen] = useState(false)
  const [writing, setWriting] = useState<Writing | null>(null)
  const sentStore = sentIn(`${place.orgSlug}/${place.wsSlug}/${place.projectId}`)
  const sent = useStore(sentStore)

  const search = useRequestedSearch(searchText)
  const choice: ThreadChoice | undefined =
    account && (folder || isWhole) ? { accountId: account.id, folderId: folder?.id, scope, search } : undefined
  const threads = useThreads(place, choice)
  const { counts, refresh: refreshCounts } = useThreadCounts(place, choice)
  const { drafts: allDrafts, error: draftError, list: draftList } = useDrafts(place, account?.id)
  const leavingId = sent && isLeaving(sent.item) ? sent.item.draftId : ''
  const drafts = allDrafts.filter(({ id }) => id !== leavingId)
  const now = useNow('day')

  const loaded = threads.data?.items ?? []
  const filter: ListFilter = {
    scope,
    projectId: place.projectId,
    searchText,
    appliedSearch: threads.data?.search ?? '',
    unreadOnly,
    attachmentsOnly,
  }
  const visible = visibleThreads(loaded, filter, now)
  // What left the list meanwhile is no longer meant: nobody sees that it is chosen.
  const chosenIds = chosen.size ? new Set(visible.flatMap(({ id }) => (chosen.has(id) ? [id] : []))) : NONE
  const isDraftFolder = folder?.wellKnownName === 'drafts'
  const newDrafts = drafts.filter(({ threadId }) => !threadId)
  const replyDrafts = new Map<string, MailDraft>()
  for (const draft of drafts.toReversed()) if (draft.threadId) replyDrafts.set(draft.threadId, draft)
  const heldThread = writing?.kind === 'reply' ? writing.thread : undefined
  const isActive = ({ id }: MailThread) => id === activeId
  const active = loaded.find(isActive) ?? (heldThread && isActive(heldThread) ? heldThread : undefined) ?? visible[0]

  const refresh = () => {
    mailbox.folderList.refresh()
    threads.list.refresh()
    draftList.refresh()
    refreshCounts()
  }

  const composer = useRef<Leave | null>(null)
  const leaving = useRef<Promise<boolean> | null>(null)
  /** Saves what is being written and closes it; false when that failed, and everything stays. */
  const leaveWriting = (): Promise<boolean> => {
    const save = composer.current
    if (!writing) return Promise.resolve(true)
    if (!save) {
      setWriting(null)
      return Promise.resolve(true)
    }
    leaving.current ??= save()
      .then((isSaved) => {
        if (isSaved) setWriting((last) => (last === writing ? null : last))
        return isSaved
      })
      .finally(() => {
        leaving.current = null
      })
    return leaving.current
  }
  /** Does something that would take the place of what is written. */
  const afterLeaving = async (go: () => void) => {
    if (writing && !(await leaveWriting())) return false
    go()
    return true
  }

  const [syncing, setSyncing] = useState('')
  /** The mailbox whose drafts were spoken of: turning over its folders doesn't say it again. */
  const warned = useRef('')
  const where = `${account?.id} ${folder?.id ?? isWhole}`
  const shown = useRef(where)
  useEffect(() => {
    shown.current = where
  }, [where])
  const sync = async ({ isAsked }: { isAsked: boolean }) => {
    if (!account || !choice) return
    if (isAsked) words.clear()
    setSyncing(where)
    try {
      const { warnings } = await syncMail(place.orgSlug, place.wsSlug, account.id, folder?.id)
      refresh()
      // What became of it is news to whoever still looks there.
      const isShown = shown.current === where
      const hasWarning = isShown && place.mayWrite && warnings.some(({ code }) => code === 'draft_sync_failed')
      if (hasWarning && (isAsked || warned.current !== account.id)) {
        warned.current = account.id
        words.warn(t('mail.syncDraftWarning'))
      } else if (isAsked && isShown) words.setNotice(t('mail.syncComplete'))
    } catch (failure) {
      if (shown.current === where) words.failLook(failure, 'mail.syncError')
    }
    setSyncing((last) => (last === where ? '' : last))
  }
  // People read what is known already while the cloud looks for more.
  const synced = useRef('')
  const isListed = threads.isSuccess && !threads.isPlaceholderData
  const syncOnce = useEffectEvent(() => {
    if (!isListed || synced.current === where) return
    synced.current = where
    void sync({ isAsked: false })
  })
  useEffect(() => syncOnce(), [isListed, where])

  const turnTo = (change: () => void) =>
    afterLeaving(() => {
      words.setError('')
      setActiveId('')
      setReaderOpen(false)
      setChosenIds(NONE)
      change()
    })

  return {
    place,
    words,
    mailbox,
    threads,
    loaded,
    visible,
    active,
    now,
    drafts,
    draftList,
    replyDrafts,
    visibleNewDrafts: isDraftFolder && place.mayWrite ? visibleDrafts(newDrafts, filter) : [],
    /** Why what is listed may be old, or without its drafts. */
    refreshError: (threads.data ? threads.error : null) ?? mailbox.refreshError ?? (place.mayWrite ? draftError : null),
    reload: () => Promise.all([mailbox.folderList.reload(), threads.list.reload(), draftList.reload()]),
    isListing: mailbox.areFoldersLoading || (choice !== undefined && threads.isPending),
    filter: {
      ...filter,
      isFiltered: Boolean(searchText.trim()) || unreadOnly || attachmentsOnly,
      setSearchText(text: string) {
        setSearchText(text)
        setChosenIds(NONE)
      },
      setUnreadOnly(isOn: boolean) {
        setUnreadOnly(isOn)
        setChosenIds(NONE)
      },
      setAttachmentsOnly(isOn: boolean) {
        setAttachmentsOnly(isOn)
        setChosenIds(NONE)
      },
      clear() {
        setSearchText('')
        setUnreadOnly(false)
        setAttachmentsOnly(false)
        setChosenIds(NONE)
      },
    },
    counts: {
      linked:
        (counts?.project ?? loaded.filter((thread) => isThreadLinkedToProject(thread, place.projectId)).length) +
        (isDraftFolder && place.mayWrite ? newDrafts.length : 0),
      unclassified: counts?.unclassified ?? loaded.filter(({ primaryProject }) => !primaryProject).length,
      all: (counts?.all ?? loaded.length) + (isDraftFolder && place.mayWrite ? newDrafts.length : 0),
      elsewhere: folder ? (counts?.projectInOtherFolders ?? 0) : 0,
    },
    chosenIds,
    setChosenIds,
    isReaderOpen,
    setReaderOpen,
    refresh,
    isSyncing: syncing === where,
    sync,

    writing,
    setWriting,
    sent,
    sentStore,
    /** What is being written tells how it is left, until it goes. */
    beginWriting(leave: Leave) {
      composer.current = leave
      return () => {
        if (composer.current === leave) composer.current = null
      }
    },
    leaveWriting,
    afterLeaving,

    chooseAccount: (accountId: string) => turnTo(() => mailbox.chooseAccount(accountId)),
    chooseFolder: (folderId: string) =>
      turnTo(() => {
        if (mailbox.folders.find(({ id }) => id === folderId)?.wellKnownName === 'drafts') setScope('all')
        mailbox.chooseFolder(folderId)
      }),
    showWholeMailbox: () => turnTo(() => mailbox.chooseFolder(WHOLE_MAILBOX_FOLDER_ID)),
    chooseScope: (next: MailListScope) => (next === scope ? undefined : turnTo(() => setScope(next))),
    /** Shows a thread that was filed here, where it now belongs. */
    showLinked(threadId: string) {
      setScope('linked')
      setActiveId(threadId)
    },
    setActiveId,

    /** Opens a thread, with the answer that was begun to it. */
    openThread: (thread: MailThread) =>
      afterLeaving(() => {
        const draft = replyDrafts.get(thread.id)
        setActiveId(thread.id)
        setReaderOpen(true)
        if (place.mayWrite && isFiledHere(thread, place.projectId) && draft?.actionMode)
          setWriting({ kind: 'reply', thread, mode: draft.actionMode })
      }),
    openReply: (mode: MailReplyMode, thread: MailThread) => {
      if (!place.mayWrite || !isFiledHere(thread, place.projectId)) return
      if (writing?.kind === 'reply' && writing.thread.id === thread.id && writing.mode === mode) return
      void afterLeaving(() => {
        words.clear()
        setActiveId(thread.id)
        setReaderOpen(true)
        setWriting({ kind: 'reply', thread, mode })
      })
    },
    /** Keeps the list of drafts in step with what is written. */
    draftSaved(draft: MailDraft) {
      // An undone mail can be of the mailbox that was open before.
      if (draft.accountId && draft.accountId !== account?.id) return
      draftList.change((all) => [draft, ...all.filter(({ id }) => id !== draft.id)], { isWhole: true })
    },
    draftGone: (draftId: string) => draftList.change((all) => all.filter(({ id }) => id !== draftId)),
  }
}

export type MailView = ReturnType<typeof useMailView>

export const MailViewContext = createContext<MailView | null>(null)

export function useMail(): MailView {
  const view = use(MailViewContext)
  if (!view) throw new Error('Only parts of the mail know what is open.')
  return view
}
