/*
 * Lists, searches, uploads, previews, copies, downloads and deletes the pictures of a place,
 * either as a pane or compactly inside a dialog. useMedia supplies the pictures and the requests
 * that change them; this component keeps what surrounds them, such as the search, the open
 * preview, the pending deletion and the failures. Most actions run through attempt and share one
 * error line, while uploads collect a failure for each file. Deleting takes two steps: a card sets
 * doomed, and the dialog confirms it.
 */
import { Images, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { buildMediaAssetFileUrl, downloadMediaAsset, type MediaAsset } from '../../../api/media.ts'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { useSettled } from '../../../ui/behaviour/useSettled.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { FileInput } from '../../../ui/FileInput.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { MediaAssetCard, titleOf } from './MediaAssetCard.tsx'
import { MediaPreview } from './MediaPreview.tsx'
import { UploadFailures, type FailedUpload } from './UploadFailures.tsx'
import { useMedia, type MediaPlace } from './useMedia.ts'

/**
 * Limits what the file picker offers; upload looks at the type of each file once more.
 */
const ACCEPT = 'image/png,image/jpeg,image/webp'
const PAUSE_MS = 250
/**
 * How long, in milliseconds, a card shows that its address was copied.
 */
const COPIED_MS = 1600

interface Props extends MediaPlace {
  /** In a dialog, below its title. */
  compact?: boolean
  /** Offers to put a picture somewhere. */
  onInsert?: (asset: MediaAsset) => void
}

/** The pictures of a project or a workspace: uploaded ones, and those that AI has made. */
export default function MediaLibrary({ compact = false, onInsert, ...place }: Props) {
  const { orgSlug, wsSlug } = place
  const t = useText()
  // Decides which tools appear: the upload button needs attachment.create, the delete button on
  // the cards attachment.delete.
  const { can } = useOptionalPermissions()
  const picker = useRef<HTMLInputElement>(null)
  const [search, setSearch] = useState('')
  // The list follows the trimmed and settled search, not each keystroke. The field itself keeps
  // the raw text, blanks included.
  const media = useMedia(place, useSettled(search.trim(), PAUSE_MS))
  const { items, total, isLoading, error, nextError } = media
  const [isUploading, setUploading] = useState(false)
  // Keeps the files themselves along with the messages, so that they can be sent again without
  // being chosen anew.
  const [failed, setFailed] = useState<readonly FailedUpload[]>([])
  const [problem, setProblem] = useState<string | null>(null)
  const [previewed, setPreviewed] = useState<MediaAsset | null>(null)
  // The picture about which the dialog asks; null means that the dialog is closed.
  const [doomed, setDoomed] = useState<MediaAsset | null>(null)
  const [isDeleting, setDeleting] = useState(false)
  // One id for the whole list, so at most one card shows the mark.
  const [copiedId, setCopiedId] = useState<string | null>(null)

  // Removes the previous problem first, so an old message doesn't outlive a new try. The failure
  // is swallowed after it has been shown: code after an awaited attempt runs in either case.
  const attempt = async (work: () => Promise<unknown>, fallback: TextKey) => {
    setProblem(null)
    try {
      await work()
    } catch (failure) {
      setProblem(safeErrorMessage(failure, text(fallback)))
    }
  }
  const upload = async (chosen: readonly File[]) => {
    // Files of another type are dropped without a message. If none is left, the function returns
    // before it clears anything, and earlier failures stay in view.
    const images = chosen.filter(({ type }) => type.startsWith('image/'))
    if (!images.length || isUploading) return
    setUploading(true)
    setProblem(null)
    // A retry comes through here as well: the old entries go, and only files that fail again come
    // back.
    setFailed([])
    for (const file of images)
      try {
        // oxlint-disable-next-line no-await-in-loop -- one after the other, in their order
        await media.upload(file)
      } catch (failure) {
        const message = safeErrorMessage(failure, text('api.mediaAssets.uploadError'))
        // Builds on the latest list, because this function still holds the one from the render in
        // which it started. A failure doesn't stop the files after it.
        setFailed((now) => [...now, { file, message }])
      }
    setUploading(false)
  }
  const copy = (asset: MediaAsset) =>
    attempt(async () => {
      // The address is that of the file on the server. Whatever the clipboard reports is replaced
      // by a translated error, which attempt then shows.
      await copyToClipboard(buildMediaAssetFileUrl(orgSlug, wsSlug, asset.id)).catch(() => {
        throw new Error(text('common.copyFailed'))
      })
      setCopiedId(asset.id)
      // Clears the mark only if it still belongs to this picture. If A is copied and B a second
      // later, the timer of A finds B and leaves it alone.
      setTimeout(() => setCopiedId((now) => (now === asset.id ? null : now)), COPIED_MS)
    }, 'common.copyFailed')
  const remove = async () => {
    // A second confirmation while the first is under way does nothing.
    if (!doomed || isDeleting) return
    setDeleting(true)
    await attempt(async () => {
      await media.remove(doomed)
      // A preview of the picture that has just been deleted would show something that no longer
      // exists. After a failed deletion this step is skipped and the preview stays.
      if (previewed?.id === doomed.id) setPreviewed(null)
    }, 'api.mediaAssets.deleteError')
    setDeleting(false)
    // The dialog closes after a failure too; the message then stands above the list, and deleting
    // has to be started again from the card.
    setDoomed(null)
  }

  // A failed action comes before a failed loading of further pictures. The line is held back while
  // the list loads or has failed as a whole, since the pane then shows its own state.
  const shownProblem = problem ?? (nextError && safeErrorMessage(nextError, t('api.mediaAssets.fetchError')))
  // Made once and placed in either of the two headers, so the dialog and the pane offer the same
  // tools.
  const tools = (
    <>
      <SearchField label={t('mediaLibrary.search')} value={search} onChange={setSearch} />
      {can('attachment.create') && (
        <>
          <IconButton
            icon={isUploading ? <Spinner /> : <Upload />}
            label={t('mediaLibrary.upload')}
            tooltipPosition="bottom"
            disabled={isUploading}
            onClick={() => picker.current?.click()}
          />
          <FileInput ref={picker} multiple accept={ACCEPT} onFiles={(files) => void upload(files)} />
        </>
      )}
    </>
  )
  // As long as no total is known, the number of pictures loaded so far is shown instead.
  const count = t('mediaLibrary.count', { count: total ?? items.length })
  return (
    <div className={`flex min-h-0 flex-1 flex-col ${compact ? 'h-[min(70dvh,40rem)] min-h-105' : ''}`}>
      {compact ? (
        <div className="flex items-center gap-2 pb-3">
          <span className="mr-auto text-xs text-muted">{count}</span>
          {tools}
        </div>
      ) : (
        <ScreenHeader level={2} icon={<Images aria-hidden />} title={t('mediaLibrary.title')} detail={count}>
          {tools}
        </ScreenHeader>
      )}
      {((shownProblem && !error && !isLoading) || failed.length > 0) && (
        <div className={`grid shrink-0 gap-2 ${compact ? 'pb-3' : 'px-4 pt-3'}`}>
          {shownProblem && !error && !isLoading && (
            <Callout tone="error" role="alert">
              {shownProblem}
            </Callout>
          )}
          <UploadFailures
            failed={failed}
            isUploading={isUploading}
            onRetry={(files) => void upload(files)}
            onClose={() => setFailed([])}
          />
        </div>
      )}
      {error ? (
        <PaneFailed description={safeErrorMessage(error, t('api.mediaAssets.fetchError'))} onRetry={media.reload} />
      ) : !isLoading && !items.length ? (
        <PaneEmpty
          icon={<Images aria-hidden />}
          title={t(search ? 'mediaLibrary.noResults' : 'mediaLibrary.empty')}
          {...(!search && { description: t('mediaLibrary.emptyDescription') })}
        />
      ) : (
        <ScrollArea place={`media ${orgSlug}/${wsSlug} ${place.projectId ?? ''}`} className="@container">
          <ul
            aria-label={t('mediaLibrary.title')}
            aria-busy={isLoading}
            className={`grid gap-3 @sm:grid-cols-2 @2xl:grid-cols-3 ${compact ? 'pb-1' : 'p-4'}`}
          >
            {isLoading
              ? [1, 2, 3, 4, 5, 6].map((tile) => (
                  <li key={tile}>
                    <Skeleton className="aspect-4/3 w-full rounded-lg" />
                  </li>
                ))
              : items.map((asset) => (
                  <MediaAssetCard
                    key={asset.id}
                    asset={asset}
                    orgSlug={orgSlug}
                    wsSlug={wsSlug}
                    copied={copiedId === asset.id}
                    onPreview={() => setPreviewed(asset)}
                    onInsert={onInsert && (() => onInsert(asset))}
                    onCopy={() => void copy(asset)}
                    onDownload={() =>
                      void attempt(() => downloadMediaAsset(orgSlug, wsSlug, asset), 'api.mediaAssets.downloadError')
                    }
                    onDelete={can('attachment.delete') ? () => setDoomed(asset) : undefined}
                  />
                ))}
          </ul>
          {media.hasMore && (
            <div className="flex justify-center px-4 pb-6">
              <Button variant="secondary" size="sm" disabled={media.isLoadingMore} onClick={media.loadMore}>
                {media.isLoadingMore && <Spinner />}
                {media.isLoadingMore
                  ? t('mediaLibrary.loadingMore')
                  : total === null
                    ? t('mediaLibrary.loadMore')
                    : t('mediaLibrary.loadMoreCount', { count: Math.max(0, total - items.length) })}
              </Button>
            </div>
          )}
        </ScrollArea>
      )}
      <MediaPreview asset={previewed} orgSlug={orgSlug} wsSlug={wsSlug} onClose={() => setPreviewed(null)} />
      <ConfirmDialog
        isOpen={doomed !== null}
        danger
        title={t('mediaLibrary.deleteTitle')}
        message={t('mediaLibrary.deleteMessage', { title: (doomed && titleOf(doomed)) || t('mediaLibrary.untitled') })}
        confirmLabel={t(isDeleting ? 'common.deleting' : 'common.delete')}
        onConfirm={remove}
        onCancel={() => {
          // While the deletion runs, the dialog can't be dismissed; remove closes it at the end.
          if (!isDeleting) setDoomed(null)
        }}
      />
    </div>
  )
}
