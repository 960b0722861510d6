/*
 * Joins two cached lists of a card, its attachments and its media assets, into one state with
 * loading, error and the changes that the person may make. Uploads run one after another, each
 * call behind the one before it, and a stored file enters the cached list without a new read. Live
 * events and missed news refresh the lists. Uploading and removing exist on the result only with
 * the matching permission, so callers have to check for them.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { deleteCardAttachment, listCardAttachments, type CardAttachment } from '../../../api/card-attachments.ts'
import { listMediaAssets, type MediaAsset } from '../../../api/media.ts'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import type { CardDetail, CardFiles, CardProject } from './card-context.ts'
import { cardKeys } from './card-keys.ts'
import { useMissed } from './missed.ts'
import { uploadOnce } from './upload.ts'

/**
 * One shared array, so that a list without data keeps its identity from render to render.
 */
const NONE: readonly never[] = []

interface Options {
  cardId: string
  project: CardProject
  can: CardDetail['can']
  /** Told of each file that has come or gone. */
  onCount(change: 1 | -1): void
}

/** The files and pictures of an open card. */
export function useCardFiles({ cardId, project, can, onCount }: Options): CardFiles {
  const { orgSlug, wsSlug, projectId } = project
  const keys = cardKeys(project, cardId)
  const canSeeMedia = useOptionalPermissions().can('document.read')
  const attachments = useQuery({
    queryKey: keys.attachments,
    queryFn: (): Promise<readonly CardAttachment[]> => listCardAttachments(orgSlug, wsSlug, projectId, cardId),
  })
  const mediaAssets = useQuery({
    queryKey: keys.mediaAssets,
    queryFn: (): Promise<readonly MediaAsset[]> => listMediaAssets(orgSlug, wsSlug, { projectId, cardId }),
    enabled: canSeeMedia,
  })
  const list = useLiveList<readonly CardAttachment[]>(keys.attachments)
  const media = useLiveList<readonly MediaAsset[]>(keys.mediaAssets)
  const [isUploading, setUploading] = useState(false)
  const { message: failure, show: tell } = useErrorLine()
  /** The last of those on their way. */
  const last = useRef<Promise<boolean>>(undefined)

  useMissed(() => {
    list.refresh()
    media.refresh()
  })
  const hear = useEffectEvent(({ detail }: WindowEventMap['ws:card:media-updated']) => {
    if (detail.projectId === projectId && detail.cardId === cardId) media.refresh()
  })
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:card:media-updated', (event) => hear(event), listening)
    return () => listening.abort()
  }, [])

  const fail = (error: unknown, fallback: TextKey) => tell(safeErrorMessage(error, text(fallback)))
  // When both reads fail, the attachments' error is the one shown, and the fallback text follows
  // the same choice.
  const loadError = attachments.error ?? mediaAssets.error
  const loadFallback = attachments.error ? 'api.attachments.fetchError' : 'api.mediaAssets.fetchError'
  return {
    attachments: attachments.data ?? NONE,
    mediaAssets: mediaAssets.data ?? NONE,
    isLoading: attachments.isLoading || mediaAssets.isLoading,
    isUploading,
    error: failure ?? (loadError && safeErrorMessage(loadError, text(loadFallback))),
    // Both lists are loaded again, whichever of them failed.
    retry() {
      tell(null)
      void list.reload()
      void media.reload()
    },
    ...(can.attach && {
      async upload(files) {
        // Read before anything is awaited, so that calls made in a row form a chain: the third
        // waits for the second, which waits for the first.
        const before = last.current
        const run = async () => {
          // Can't throw, because a run turns its failures into false. One failed upload therefore
          // doesn't stop those queued behind it.
          await before
          try {
            for (const file of files) {
              // oxlint-disable-next-line no-await-in-loop -- the first failure stops the rest
              const attachment = await uploadOnce([orgSlug, wsSlug, projectId, cardId], file)
              // Taking out the same id first keeps a file from standing in the list twice.
              list.change((all) => [attachment, ...all.filter(({ id }) => id !== attachment.id)])
              onCount(1)
            }
            return true
          } catch (error) {
            // Files stored before the failure stay listed and counted. Of three files with a
            // failing second one, the first remains, the third is never tried, and the call gives
            // false.
            fail(error, 'api.attachments.uploadError')
            return false
          }
        }
        setUploading(true)
        tell(null)
        const own = run()
        // Has to be set before the await below, or the next call would not queue behind this one.
        last.current = own
        const isStored = await own
        // Only the newest call ends the uploading state; an earlier one that finishes still has
        // others behind it.
        if (last.current === own) setUploading(false)
        return isStored
      },
    }),
    ...(can.removeAttachments && {
      async remove(attachmentId) {
        tell(null)
        try {
          await removeOnce(
            attachmentId,
            () => deleteCardAttachment(orgSlug, wsSlug, projectId, cardId, attachmentId),
            newestIn(list, () => listCardAttachments(orgSlug, wsSlug, projectId, cardId)),
          )
          // The file leaves the list only once the removal has gone through; after a failure it
          // stays, with a message.
          list.change((all) => all.filter(({ id }) => id !== attachmentId))
          onCount(-1)
        } catch (error) {
          fail(error, 'api.attachments.deleteError')
        }
      },
    }),
  }
}
