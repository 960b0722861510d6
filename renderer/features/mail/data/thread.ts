import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import type { MailAttachment, MailThread } from '../../../api/mail-records.ts'
import { getMailThread, getMailThreadBodies, listMailThreadAttachments } from '../../../api/mail.ts'
import { mailThreadHasAttachments } from '../logic/threads.ts'
import type { MailPlace } from '../place.ts'
import { mailKeys } from './keys.ts'

/**
 * What the open thread says. One that was read before shows at once, and is read again behind that. Every part has the
 * thread's id in its key, so nothing of one ever shows on another.
 */
export function useThreadDetail(place: MailPlace, listed: MailThread, onRead: (thread: MailThread) => void) {
  const { orgSlug, wsSlug } = place
  const { id } = listed
  const queries = useQueryClient()
  const detail = useQuery({
    queryKey: mailKeys.thread(place, id, 'detail'),
    queryFn: () => getMailThread(orgSlug, wsSlug, id),
  })
  const bodies = useQuery({
    queryKey: mailKeys.thread(place, id, 'bodies'),
    queryFn: () => getMailThreadBodies(orgSlug, wsSlug, id),
    enabled: detail.isFetched,
  })
  const hasFiles = mailThreadHasAttachments(listed)
  const attachmentsKey = mailKeys.thread(place, id, 'attachments')
  const attachments = useQuery({
    queryKey: attachmentsKey,
    queryFn: () => listMailThreadAttachments(orgSlug, wsSlug, id),
    enabled: hasFiles,
  })

  const { data, dataUpdatedAt } = detail
  const tell = useEffectEvent(() => data && onRead(data))
  // What was read on an earlier visit is older than the list, and stays so when it can't be read again.
  const isNews = detail.isFetchedAfterMount && !detail.isError
  useEffect(() => {
    if (isNews) tell()
  }, [isNews, dataUpdatedAt])

  const messages = listed.messages.length >= (data?.messages.length ?? 0) ? listed.messages : data!.messages
  const known = bodies.data
  const hasNew =
    known !== undefined && messages.some(({ id: one }) => !known.some(({ messageId }) => messageId === one))
  const readNew = useEffectEvent(() => {
    void bodies.refetch()
    if (hasFiles) void attachments.refetch()
  })
  // A letter that has come since shows whole: what is listed is only its beginning.
  useEffect(() => {
    if (hasNew) readNew()
  }, [hasNew, messages.length])

  return {
    messages,
    bodies: new Map(bodies.data?.map((body) => [body.messageId, body])),
    areBodiesLoading: bodies.isPending,
    detailError: detail.error,
    bodyError: bodies.error,
    isRetrying: detail.isFetching || bodies.isFetching,
    retry: () => Promise.all([detail.refetch(), bodies.refetch()]),
    attachments: attachments.data ?? [],
    areFilesLoading: hasFiles && attachments.isPending,
    filesError: attachments.error,
    retryFiles: attachments.refetch,
    /** An attachment that is a document now. */
    changeAttachment: (attachmentId: string, changes: Partial<MailAttachment>) =>
      queries.setQueryData<MailAttachment[]>(attachmentsKey, (all) =>
        all?.map((file) => (file.id === attachmentId ? { ...file, ...changes } : file)),
      ),
  }
}

export type ThreadDetail = ReturnType<typeof useThreadDetail>
