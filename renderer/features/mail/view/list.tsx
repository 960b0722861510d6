/*
 * Holds what the list of threads shows and what is open beside it, in two contexts. ListProvider
 * takes the loaded threads and drafts from the providers around it, narrows them down by what is
 * typed and pressed, and passes the visible ones on to useOpen, which falls back on the first of
 * them. Typed words filter here at once and reach the cloud a moment later through setSearch.
 * Moves to another mailbox, folder, scope or answer go through afterLeaving, because they would
 * take the place of a text being written.
 */
import { useEffect, useState, type ReactNode } from 'react'
import type { MailReplyMode, MailThread } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import {
  isFiledHere,
  isThreadLinkedToProject,
  visibleDrafts,
  visibleThreads,
  type ListFilter,
  type MailListScope,
} from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { isOver, sends, type Send } from '../sends/sends.ts'
import { shared } from './context.ts'
import { useDraftList } from './drafts.tsx'
import { useMailbox, WHOLE_MAILBOX_FOLDER_ID } from './mailbox.tsx'
import { useThreadData } from './threads.tsx'
import { useWords } from './words.tsx'
import { useWriting } from './writing.tsx'

const SEARCH_MS = 250
const NONE: ReadonlySet<string> = new Set()

/** What narrows the list down, typed and pressed. */
function useFilter(forgetChosen: () => void) {
  const { setSearch } = useThreadData()
  const [searchText, setSearchText] = useState('')
  const [unreadOnly, setUnreadOnly] = useState(false)
  const [attachmentsOnly, setAttachmentsOnly] = useState(false)
  const wanted = searchText.trim()
  // Each change of the trimmed words starts the wait anew: with "bo" at 0 ms and "bow" at 100 ms,
  // only "bow" is handed on, at 350 ms. A blank at the end changes nothing.
  useEffect(() => {
    const timer = setTimeout(() => setSearch(wanted), SEARCH_MS)
    return () => clearTimeout(timer)
  }, [wanted, setSearch])
  return {
    searchText,
    unreadOnly,
    attachmentsOnly,
    isFiltered: Boolean(wanted) || unreadOnly || attachmentsOnly,
    setSearchText(text: string) {
      setSearchText(text)
      forgetChosen()
    },
    setUnreadOnly(isOn: boolean) {
      setUnreadOnly(isOn)
      forgetChosen()
    },
    setAttachmentsOnly(isOn: boolean) {
      setAttachmentsOnly(isOn)
      forgetChosen()
    },
    clear() {
      setSearchText('')
      setUnreadOnly(false)
      setAttachmentsOnly(false)
      forgetChosen()
    },
  }
}

/**
 * The counts of the cloud go first; the loaded threads are counted only until those are known. New
 * drafts are added on top in the drafts folder: 3 linked threads and 2 new drafts make 5. The
 * unclassified leave them out.
 */
function useCounts() {
  const { projectId, mayWrite } = useMailPlace()
  const { folder } = useMailbox()
  const { counts, loaded } = useThreadData()
  const { newDrafts } = useDraftList()
  const drafts = folder?.wellKnownName === 'drafts' && mayWrite ? newDrafts.length : 0
  const linked = counts?.project ?? loaded.filter((thread) => isThreadLinkedToProject(thread, projectId)).length
  return {
    linked: linked + drafts,
    unclassified: counts?.unclassified ?? loaded.filter(({ primaryProject }) => !primaryProject).length,
    all: (counts?.all ?? loaded.length) + drafts,
    elsewhere: folder ? (counts?.projectInOtherFolders ?? 0) : 0,
  }
}

function useShownList() {
  const { projectId, mayWrite } = useMailPlace()
  const { folder } = useMailbox()
  const { threads, loaded, scope } = useThreadData()
  const { newDrafts } = useDraftList()
  const [chosen, setChosenIds] = useState(NONE)
  // The outer function only makes the inner one, once: React calls what useState is given, and
  // would otherwise run the reset itself and keep its empty result. The function stays the same
  // over all draws.
  const [forgetChosen] = useState(() => () => setChosenIds(NONE))
  const typed = useFilter(forgetChosen)
  const now = useNow('day')
  const { searchText, unreadOnly, attachmentsOnly } = typed
  const appliedSearch = threads.data?.search ?? ''
  const filter: ListFilter = { scope, projectId, searchText, appliedSearch, unreadOnly, attachmentsOnly }
  const visible = visibleThreads(loaded, filter, now)
  return {
    filter: typed,
    /** The cloud has looked through everything for what is typed. */
    isSearched: searchText.trim() === appliedSearch,
    counts: useCounts(),
    visible,
    visibleNewDrafts: folder?.wellKnownName === 'drafts' && mayWrite ? visibleDrafts(newDrafts, filter) : [],
    // What left the list meanwhile is no longer meant: nobody sees that it is chosen.
    chosenIds: chosen.size ? new Set(visible.flatMap(({ id }) => (chosen.has(id) ? [id] : []))) : NONE,
    setChosenIds,
    forgetChosen,
    now,
  }
}

/** What is open beside the list, and how to get elsewhere. */
function useOpen(visible: readonly MailThread[], forgetChosen: () => void) {
  const { projectId, mayWrite } = useMailPlace()
  const t = useText()
  const { setError, setNotice, clear } = useWords()
  const { folders, chooseAccount, chooseFolder } = useMailbox()
  const { loaded, scope, setScope } = useThreadData()
  const { replyDrafts } = useDraftList()
  const { writing, setWriting, afterLeaving } = useWriting()
  const [activeId, setActiveId] = useState('')
  const [isReaderOpen, setReaderOpen] = useState(false)
  const isActive = ({ id }: MailThread) => id === activeId
  const held = writing?.kind === 'reply' && isActive(writing.thread) ? writing.thread : undefined
  const turnTo = (change: () => void) =>
    afterLeaving(() => {
      setError('')
      setActiveId('')
      setReaderOpen(false)
      forgetChosen()
      change()
    })
  // A thread that the filter hides stays open while it is loaded, and one being answered even when
  // it is not. Otherwise the first visible thread shows, as it does while activeId is empty.
  // Without any of these, active is undefined.
  return {
    active: loaded.find(isActive) ?? held ?? visible[0],
    setActiveId,
    isReaderOpen,
    setReaderOpen,
    forgetChosen,
    chooseAccount: (accountId: string) => turnTo(() => chooseAccount(accountId)),
    chooseFolder: (folderId: string) =>
      turnTo(() => {
        if (folders.find(({ id }) => id === folderId)?.wellKnownName === 'drafts') setScope('all')
        chooseFolder(folderId)
      }),
    showWholeMailbox: () => turnTo(() => chooseFolder(WHOLE_MAILBOX_FOLDER_ID)),
    // The scope that is already open is no move, so it neither leaves a text nor closes the
    // reader.
    chooseScope: (next: MailListScope) => (next === scope ? undefined : turnTo(() => setScope(next))),
    /** Shows a thread that was filed here, where it now belongs. */
    showLinked(threadId: string) {
      // This goes round turnTo: the reader and what is being written are left as they are.
      setScope('linked')
      setActiveId(threadId)
    },
    /** Opens a thread, with the answer that was begun to it. */
    openThread: (thread: MailThread) =>
      afterLeaving(() => {
        // The mode comes from the saved draft; without one, or where nobody may answer, the thread
        // opens for reading alone.
        const draft = replyDrafts.get(thread.id)
        setActiveId(thread.id)
        setReaderOpen(true)
        if (mayWrite && isFiledHere(thread, projectId) && draft?.actionMode)
          setWriting({ kind: 'reply', thread, mode: draft.actionMode })
      }),
    openReply(mode: MailReplyMode, thread: MailThread) {
      if (!mayWrite || !isFiledHere(thread, projectId)) return
      if (writing?.kind === 'reply' && writing.thread.id === thread.id && writing.mode === mode) return
      // Until the last one is out, the cloud has no other draft for this.
      const isLast = ({ answers }: Send) => answers?.threadId === thread.id && answers.mode === mode
      if (sends.get().some((send) => isLast(send) && !isOver(send))) return setNotice(t('mail.answerLeaving'))
      // Called before the wait, and taken back by expectNothing when the text could not be left
      // and so no new field comes.
      expectField()
      void afterLeaving(() => {
        clear()
        setActiveId(thread.id)
        setReaderOpen(true)
        setWriting({ kind: 'reply', thread, mode })
      }).then((hasLeft) => hasLeft || expectNothing())
    },
  }
}

/**
 * Two contexts, since a reader is drawn again for each new value of its own: with a single one,
 * each letter typed would redraw what is open.
 */
const [ListContext, useThreadList] = shared<ReturnType<typeof useShownList>>()
const [OpenContext, useOpenThread] = shared<ReturnType<typeof useOpen>>()
export { useOpenThread, useThreadList }

/** A letter in the search changes the list alone: what is open beside it stays the same. */
export function ListProvider({ children }: { children: ReactNode }) {
  const list = useShownList()
  const open = useOpen(list.visible, list.forgetChosen)
  return (
    <ListContext value={list}>
      <OpenContext value={open}>{children}</OpenContext>
    </ListContext>
  )
}

/** Leads to the neighbour of the open thread; false when there is none, or while somebody writes. */
export function useStep() {
  const { visible } = useThreadList()
  const { active, setActiveId, setReaderOpen } = useOpenThread()
  const { writing } = useWriting()
  return (by: 1 | -1) => {
    // An index past either end gives undefined, so the step fails there: from the first thread, -1
    // looks at index -1. When the filter hides the open thread, findIndex gives -1, so +1 leads to
    // the first visible one and -1 nowhere.
    const next = visible[visible.findIndex(({ id }) => id === active?.id) + by]
    if (!active || !next || writing) return false
    setActiveId(next.id)
    setReaderOpen(true)
    return true
  }
}
