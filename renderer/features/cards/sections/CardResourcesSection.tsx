/*
 * Lists a card's own attachments and the library pictures tied to it in one list, with ways to
 * view, download, upload and delete. The files and the functions that change them come from the
 * card context, while this section holds which picture is shown and which attachment is about to
 * be deleted. Downloads report failures in a line above the list, and deleting first passes
 * through a confirm dialog.
 */
import { Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { downloadCardAttachment, type CardAttachment } from '../../../api/card-attachments.ts'
import { buildMediaAssetFileUrl, downloadMediaAsset } from '../../../api/media.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { FileInput } from '../../../ui/FileInput.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { isImageAttachment } from '../data/attachment-image.ts'
import { useCardDetail } from '../data/card-context.ts'
import { AttachmentThumbnail, TILE } from './AttachmentThumbnail.tsx'
import { FileRow } from './FileRow.tsx'
import { ImageDialog, type ShownImage } from './ImageDialog.tsx'

/**
 * Only a hint for the browser's file chooser: people can still pick other types there, so the code
 * behind `upload` cannot count on this list.
 */
const ACCEPTED = 'image/*,.pdf,.json,.txt,.doc,.docx,.xls,.xlsx'

function UploadButton() {
  const t = useText()
  const { upload, isUploading } = useCardDetail().files
  // The visible button opens the file chooser by clicking the input through this ref.
  const chooser = useRef<HTMLInputElement>(null)
  // Without an `upload` function in the context there is no button, wherever the section places
  // it.
  if (!upload) return null
  return (
    <>
      <FileInput
        ref={chooser}
        multiple
        accept={ACCEPTED}
        aria-label={t('resources.uploadFile')}
        onFiles={(files) => void upload(files)}
      />
      <Button size="sm" variant="secondary" disabled={isUploading} onClick={() => chooser.current?.click()}>
        {isUploading ? <Spinner /> : <Upload size={14} aria-hidden />}
        {t(isUploading ? 'attachments.uploading' : 'resources.uploadFile')}
      </Button>
    </>
  )
}

/** The files on a card, and the pictures of the library that belong to it. */
export function CardResourcesSection() {
  const t = useText()
  const { card, project, files } = useCardDetail()
  // `remove` may be missing as well; the attachment rows then get no `onDelete`, and the confirm
  // dialog is never asked for.
  const { attachments, mediaAssets, remove } = files
  // Holds either an attachment or a library picture, so one dialog serves both. Null keeps it
  // closed.
  const [shown, setShown] = useState<ShownImage | null>(null)
  const [asked, setAsked] = useState<CardAttachment | null>(null)
  const { message: failure, show: tell } = useErrorLine()
  const { orgSlug, wsSlug, projectId } = project

  // Runs the downloads of both kinds of row. It catches the error itself, which is why the callers
  // can drop its promise with `void`.
  const attempt = async (work: () => Promise<void>, fallback: TextKey) => {
    // Takes away the message of an earlier failure, so that a new try does not run beneath it.
    tell(null)
    try {
      await work()
    } catch (error) {
      tell(safeErrorMessage(error, t(fallback)))
    }
  }
  // Both kinds count together: 0 attachments and 1 library picture still give a list. The loading
  // and empty states need a count of 0, so a reload does not replace rows that are already there.
  const count = attachments.length + mediaAssets.length
  // The upload button has at most one place at a time: above the list, inside the empty state, or
  // below the error when there are no files. During a first load without an error it is left out.
  return (
    <div className="grid gap-3">
      {files.error && <RetryCallout onRetry={files.retry}>{files.error}</RetryCallout>}
      {failure && (
        <Callout tone="error" role="alert">
          {failure}
        </Callout>
      )}
      {count > 0 && (
        <>
          <div className="flex">
            <UploadButton />
          </div>
          <ul ref={fadeIn} className="divide-y divide-line rounded-lg border border-line">
            {attachments.map((attachment) => {
              const { id, originalName } = attachment
              // The thumbnail gets this for any attachment but uses it only for images; the row's
              // own view action is left undefined for other files.
              const open = () => setShown({ attachment })
              return (
                <FileRow
                  key={id}
                  name={originalName}
                  size={attachment.size}
                  thumbnail={<AttachmentThumbnail attachment={attachment} onOpen={open} />}
                  onView={isImageAttachment(attachment) ? open : undefined}
                  onDownload={() =>
                    void attempt(
                      () => downloadCardAttachment(orgSlug, wsSlug, projectId, card.id, id, originalName),
                      'api.attachments.downloadError',
                    )
                  }
                  onDelete={remove && (() => setAsked(attachment))}
                />
              )
            })}
            {mediaAssets.map((asset) => {
              // Library pictures can be viewed without the image check that attachments go
              // through. They can't be deleted from here: their rows get an undefined `onDelete`.
              const open = () => setShown({ asset })
              return (
                <FileRow
                  key={asset.id}
                  name={asset.title || asset.originalName || t('mediaLibrary.untitled')}
                  size={asset.size}
                  badge={asset.source === 'ai_generated' && <Badge variant="ai">{t('mediaLibrary.aiBadge')}</Badge>}
                  thumbnail={
                    <button
                      type="button"
                      tabIndex={-1}
                      aria-label={t('attachments.viewImage')}
                      className={TILE}
                      onClick={open}
                    >
                      <ApiImage
                        src={buildMediaAssetFileUrl(orgSlug, wsSlug, asset.id)}
                        alt=""
                        loading="lazy"
                        className="size-full object-cover"
                      />
                    </button>
                  }
                  onView={open}
                  onDownload={() =>
                    void attempt(() => downloadMediaAsset(orgSlug, wsSlug, asset), 'api.mediaAssets.downloadError')
                  }
                  onDelete={undefined}
                />
              )
            })}
          </ul>
        </>
      )}
      {count === 0 &&
        (files.isLoading ? (
          <PaneLoading rows={2} />
        ) : (
          !files.error && (
            <PaneEmpty
              title={t('resources.emptyTitle')}
              description={t('resources.emptyDescription')}
              action={<UploadButton />}
            />
          )
        ))}
      {count === 0 && files.error && <UploadButton />}
      <ImageDialog image={shown} onClose={() => setShown(null)} />
      <ConfirmDialog
        danger
        isOpen={asked !== null}
        title={t('attachments.deleteConfirmTitle')}
        message={t('attachments.deleteConfirmMessage', { name: asked?.originalName ?? '' })}
        confirmLabel={t('common.delete')}
        onConfirm={async () => {
          // The attachment stays in `asked` until the removal is over, which keeps the dialog open
          // with its name in the message. If the removal rejects, the next line is not reached and
          // the dialog remains open.
          if (asked) await remove?.(asked.id)
          setAsked(null)
        }}
        onCancel={() => setAsked(null)}
      />
    </div>
  )
}
