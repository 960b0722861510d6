import type { ReactNode } from 'react'
import type { MailDraft } from '../../../api/mail-records.ts'
import { useStore } from '../../../core/store.ts'
import { useDrafts } from '../data/threads.ts'
import { isBegun } from '../drafts/kept-draft.ts'
import { useMailPlace } from '../place.ts'
import { isLeaving, sends } from '../sends/sends.ts'
import { shared } from './context.ts'
import { useMailbox } from './mailbox.tsx'

const NONE: MailDraft[] = []

function useListedDrafts() {
  const place = useMailPlace()
  const { account } = useMailbox()
  const { data = NONE, error, list } = useDrafts(place, account?.id)
  const leaving = useStore(sends).flatMap((send) => (isLeaving(send) ? send.draftId : []))
  const drafts = data.filter(({ id }) => !leaving.includes(id))
  const replyDrafts = new Map<string, MailDraft>()
  for (const draft of drafts) {
    const newer = draft.threadId && replyDrafts.get(draft.threadId)
    // An answer of another kind, opened and left empty, doesn't hide what is half written.
    if (draft.threadId && (!newer || (!isBegun(newer) && isBegun(draft)))) replyDrafts.set(draft.threadId, draft)
  }
  return {
    drafts,
    /** Of new mails; an answer shows with its thread. */
    newDrafts: drafts.filter(({ threadId }) => !threadId),
    replyDrafts,
    error,
    reload: list.reload,
    /** Keeps the list in step with what is written. */
    draftSaved(draft: MailDraft) {
      // An undone mail can be of the mailbox that was open before.
      if (draft.accountId && draft.accountId !== account?.id) return
      list.change((all) => [draft, ...all.filter(({ id }) => id !== draft.id)], { isWhole: true })
    },
    draftGone: (draftId: string) => list.change((all) => all.filter(({ id }) => id !== draftId)),
  }
}

const [DraftsContext, useDraftList] = shared<ReturnType<typeof useListedDrafts>>()
export { useDraftList }

export const DraftsProvider = ({ children }: { children: ReactNode }) => (
  <DraftsContext value={useListedDrafts()}>{children}</DraftsContext>
)
