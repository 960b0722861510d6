import { useState } from 'react'
import {
  attachDocumentToMailDraft,
  getMailDraft,
  removeMailDraftAttachment,
  uploadMailDraftAttachment,
} from '../../../api/mail-drafts.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useStore } from '../../../core/store.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { makeOnce, markOfFile } from '../../../ui/forms/made-once.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { useMailPlace } from '../place.ts'
import type { DraftSession } from '../drafts/session.ts'

/** Puts files on a draft, one after the other, and takes them off. */
export function useDraftFiles(session: DraftSession, onProblem: (problem: string) => void) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  const [attachingId, setAttachingId] = useState('')
  const [removingId, setRemovingId] = useState('')
  const { attaching } = useStore(session.state)
  const isUploading = attaching > (attachingId ? 1 : 0)
  const tellProblem = useFailureNews(onProblem)
  const fail = (failure: unknown, fallback: TextKey) => tellProblem(safeErrorMessage(failure, t(fallback)))
  const attached = async () => (await getMailDraft(orgSlug, wsSlug, session.id)).attachments
  return {
    /** Nothing is sent until it is known what goes along. */
    isBusy: attaching > 0 || removingId !== '',
    isUploading,
    attachingId,
    removingId,
    async upload(files: readonly File[]) {
      if (!files.length) return
      onProblem('')
      let done = 0
      try {
        await session.attach(async () => {
          for (const file of files) {
            // oxlint-disable-next-line no-await-in-loop -- in their order, and none after one that failed
            const added = await makeOnce(
              ['file of a mail', orgSlug, wsSlug, session.id, markOfFile(file)],
              () => uploadMailDraftAttachment(orgSlug, wsSlug, session.id, file),
              { list: attached, isIt: ({ name, size }) => name === file.name && size === file.size },
            )
            session.setAttachments((all) => [...all, added], added.draftSyncStatus)
            done++
          }
        })
      } catch (failure) {
        const names = files.slice(done).map(({ name }) => name)
        const why = safeErrorMessage(failure, t('mail.attachmentUploadError'))
        tellProblem(t('mail.filesNotAttached', { why, names: names.join(', ') }))
      }
    },
    /** Says whether it worked. */
    async attachDocument(documentId: string) {
      setAttachingId(documentId)
      onProblem('')
      let isDone = false
      try {
        await session.attach(async () => {
          // On a draft that has other files by now it is another attempt.
          const others = session.state.get().attachments.map(({ id }) => id)
          const added = await makeOnce(
            ['document of a mail', orgSlug, wsSlug, session.id, documentId, others],
            () => attachDocumentToMailDraft(orgSlug, wsSlug, session.id, documentId),
            // One at a time: what is new on the draft is this one.
            { list: attached, isIt: () => true },
          )
          session.setAttachments((all) => [...all, added], added.draftSyncStatus)
        })
        isDone = true
      } catch (failure) {
        fail(failure, 'mail.attachmentUploadError')
      }
      setAttachingId('')
      return isDone
    },
    async remove(attachmentId: string) {
      setRemovingId(attachmentId)
      onProblem('')
      try {
        const remove = () => removeMailDraftAttachment(orgSlug, wsSlug, session.id, attachmentId)
        const { draftSyncStatus } = await sendAgainIfLost(remove)
        session.setAttachments((all) => all.filter(({ id }) => id !== attachmentId), draftSyncStatus)
      } catch (failure) {
        session.heedRefusal(failure)
        fail(failure, 'mail.attachmentRemoveError')
      }
      setRemovingId('')
    },
  }
}

export type DraftFiles = ReturnType<typeof useDraftFiles>
