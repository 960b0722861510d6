/*
 * Carries out what the list, the reader and the menus ask for: thread actions, filing in a
 * project, and creating, copying or deleting drafts. Thread actions change the loaded list first
 * and are put back if the server refuses; other steps wait for the answer. Three state values keep
 * a second request out while one runs: busy for threads and links, isCreating for new mails,
 * duplicatingId for copies. Outcomes are told through words, except that deleteDraft rejects so
 * its caller can show why.
 */
import { useState } from 'react'
import { createMailDraft, duplicateMailDraft, getMailDraft, listMailDrafts } from '../../../api/mail-drafts.ts'
import type { MailDraft, MailThread, MailThreadAction, MailThreadLinkResult } from '../../../api/mail-records.ts'
import { applyMailThreadActions, linkMailThreadToProject } from '../../../api/mail.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { truncateAtWord } from '../../../ui/approval/short-text.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useRefresh } from '../data/threads.ts'
import { isSameDraft } from '../drafts/session.ts'
import { discardDraft } from '../drafts/sessions.ts'
import { afterAction, isMoving } from '../logic/actions.ts'
import { useMailPlace } from '../place.ts'
import { useDraftList } from './drafts.tsx'
import { useOpenThread } from './list.tsx'
import { useMailbox } from './mailbox.tsx'
import { useThreadData } from './threads.tsx'
import { useWords } from './words.tsx'
import { useWriting, type Writing } from './writing.tsx'

/** Enough to know a mail by. */
const SHOWN_LETTERS = 80

/** Puts back what a refused action took out of the list. */
function restored(items: MailThread[], before: readonly MailThread[]): MailThread[] {
  // Goes through the earlier list in order, so each missing thread finds its predecessors in
  // place. With A, B, C before and only C left, A goes in at 0 and B at 1, giving A, B, C. Threads
  // that arrived meanwhile stay, and a place beyond the end becomes the end.
  const next = [...items]
  for (const [at, thread] of before.entries())
    if (!next.some(({ id }) => id === thread.id)) next.splice(Math.min(at, next.length), 0, thread)
  return next
}

/** What can be done with threads and drafts, from the list, the reader and their menus. */
export function useMailActions() {
  const t = useText()
  const place = useMailPlace()
  const { orgSlug, wsSlug, projectId } = place
  const words = useWords()
  const { account, folder } = useMailbox()
  const { threads } = useThreadData()
  const { setActiveId, showLinked, forgetChosen } = useOpenThread()
  const { writing, setWriting, leaveWriting, afterLeaving } = useWriting()
  const { draftSaved, draftGone } = useDraftList()
  const refresh = useRefresh(place)
  const [busy, setBusy] = useState<MailThreadAction | 'link' | null>(null)
  const [isCreating, setCreating] = useState(false)
  const [duplicatingId, setDuplicatingId] = useState('')

  /** An answer that got lost may have made it already. */
  const draftOnce = (accountId: string, source: MailDraft | null, make: () => Promise<MailDraft>) =>
    makeOnce(['draft of a mail', orgSlug, wsSlug, accountId, projectId, source?.id], make, {
      list: () => listMailDrafts(orgSlug, wsSlug, accountId, projectId),
      // A copy is recognised by its source's subject. A new mail has no source, so an empty
      // subject is what identifies it.
      isIt: ({ subject }) => subject === (source?.subject ?? ''),
    })
  const runMailThreadAction = async (action: MailThreadAction, threadIds: string[], destinationFolderId?: string) => {
    // A repeated id counts once, in the request as well as in the notice.
    const ids = new Set(threadIds)
    // Moving needs an open folder, since its id is sent as the source; other actions work without
    // one.
    if (busy || !account || !ids.size || (isMoving(action) && !folder)) return
    // An answer being written to a thread that is about to move must be left first. If leaving is
    // refused, nothing has been changed yet and the action ends here.
    if (isMoving(action) && writing?.kind === 'reply' && ids.has(writing.thread.id) && !(await leaveWriting())) return
    // Taken before the list changes, as it is what a refused move is restored from.
    const before = threads.data?.items ?? []
    setBusy(action)
    words.clear()
    forgetChosen()
    try {
      // The first function is the change shown in the list, the second the request behind it.
      const { unreadCounts } = await threads.list.attempt(
        (loaded) => ({ ...loaded, items: afterAction(loaded.items, action, ids) }),
        () =>
          applyMailThreadActions(orgSlug, wsSlug, {
            threadIds: [...ids],
            action,
            ...(isMoving(action) && folder && { sourceFolderId: folder.id }),
            ...(destinationFolderId && { destinationFolderId }),
          }),
      )
      // The server's unread counts replace the guessed ones. Moving actions skip this.
      if (!isMoving(action))
        for (const [id, unreadCount] of Object.entries(unreadCounts)) threads.changeThread(id, { unreadCount })
      words.setNotice(t(`mail.action.${action}Success`, { count: ids.size }))
    } catch (failure) {
      // Only a move takes threads out of the list, so only a move has rows to put back.
      if (isMoving(action))
        threads.list.change((loaded) => ({ ...loaded, items: restored(loaded.items, before) }), { isWhole: true })
      words.fail(failure, 'mail.actionError')
    }
    // Reached after success and failure alike; otherwise a refused action would leave the menus
    // disabled.
    setBusy(null)
    threads.forgetOthers()
    refresh()
  }

  return {
    busy,
    act: runMailThreadAction,
    toggleRead(thread: MailThread) {
      setActiveId(thread.id)
      return runMailThreadAction(thread.unreadCount > 0 ? 'markRead' : 'markUnread', [thread.id])
    },
    /** Files a thread in this project. Answers who else's mail could follow, or nothing when it failed. */
    async link(thread: MailThread): Promise<MailThreadLinkResult | undefined> {
      if (busy) return
      setActiveId(thread.id)
      setBusy('link')
      words.setError('')
      let filed: MailThreadLinkResult | undefined
      try {
        filed = await linkMailThreadToProject(orgSlug, wsSlug, thread.id, projectId)
        const { primaryProject, referenceProjects } = filed
        // A missing project is stored as null, which clears an earlier one.
        threads.changeThread(thread.id, { primaryProject: primaryProject ?? null, referenceProjects })
        threads.forgetOthers()
        showLinked(thread.id)
        refresh()
      } catch (failure) {
        words.fail(failure, 'mail.linkError')
      }
      setBusy(null)
      return filed
    },

    isCreating,
    /** Begins a new mail, once what was being written is safe. */
    async compose() {
      if (!account || isCreating) return
      // Comes before anything is awaited. The two ways out without a new draft, leaving refused
      // and creation failed, take it back with expectNothing.
      expectField()
      setCreating(true)
      if (writing && !(await leaveWriting())) {
        expectNothing()
        return setCreating(false)
      }
      words.clear()
      try {
        const draft = await draftOnce(account.id, null, () => createMailDraft(orgSlug, wsSlug, account.id, projectId))
        draftSaved(draft)
        // Whoever has begun an answer meanwhile goes on with that; the new mail waits among the drafts.
        setWriting((now) => now ?? { kind: 'new', draftId: draft.id, draft })
      } catch (failure) {
        expectNothing()
        words.fail(failure, 'mail.draftCreateError')
      }
      setCreating(false)
    },
    resume(draft: MailDraft) {
      // Reopening the draft that is already open would needlessly leave and restart the writing.
      if (writing?.kind === 'new' && writing.draftId === draft.id) return
      void afterLeaving(() => setWriting({ kind: 'new', draftId: draft.id }))
    },
    duplicatingId,
    async duplicate(draft: MailDraft) {
      if (duplicatingId) return
      setDuplicatingId(draft.id)
      words.clear()
      try {
        draftSaved(await draftOnce(draft.accountId, draft, () => duplicateMailDraft(orgSlug, wsSlug, draft.id)))
        words.setNotice(t('mail.draftDuplicated'))
      } catch (failure) {
        words.fail(failure, 'mail.draftDuplicateError')
      }
      setDuplicatingId('')
    },
    /** Rejects when the draft is still there. */
    async deleteDraft(draft: MailDraft) {
      words.clear()
      // When the look-up fails, the given draft stands in for it, so the comparison finds no
      // difference and the deletion goes on.
      const there = await getMailDraft(orgSlug, wsSlug, draft.id).catch(() => draft)
      // Somebody else may have gone on with it: nobody deletes what they haven't seen.
      if (!isSameDraft(there, draft)) {
        // Puts the newer version into the list. The dialog looks the draft up there on confirming,
        // so a second confirmation compares against what has now been shown.
        draftSaved(there)
        // Within this block the name hides the outer words. An empty body falls back to the
        // subject, then to the label for none.
        const words = truncateAtWord(there.bodyText.trim(), SHOWN_LETTERS)
        throw new UserFacingError(t('mail.draftNewer', { text: words || there.subject || t('mail.noSubject') }))
      }
      // A rejection here skips the rest, so the editor and the list keep the draft.
      await discardDraft(place, draft.id)
      // A new mail is matched by its draft id, an answer by its thread and mode, since it is those
      // that identify an open answer.
      const isIt = (writing: Writing) =>
        writing.kind === 'new'
          ? writing.draftId === draft.id
          : writing.thread.id === draft.threadId && writing.mode === draft.actionMode
      // Something else may be open by now.
      setWriting((now) => (now && isIt(now) ? null : now))
      draftGone(draft.id)
      refresh()
      words.setNotice(t('mail.draftDeleted'))
    },
  }
}

export type MailActions = ReturnType<typeof useMailActions>
