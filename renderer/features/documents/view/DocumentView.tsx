import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useId, useState } from 'react'
import { getDocument, getDocumentSourceMetadata, type Document } from '../../../api/documents.ts'
import { DocumentContentConflictError } from '../../../api/errors.ts'
import { buildMediaAssetFileUrl } from '../../../api/media.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { DocumentReviewBlock } from '../../../ui/document-parts/DocumentReviewBlock.tsx'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { TextChoice } from '../../../ui/compare/TextChoice.tsx'
import { EditorToolbar } from '../../../ui/editor/RichTextEditor.tsx'
import { SaveBadge } from '../../../ui/editor/SaveBadge.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { referenceAttributes } from '../../../ui/references/references.ts'
import { useDocumentAbilities } from '../abilities.ts'
import { uploadPictureOnce } from '../media/upload.ts'
import { DocumentHeader } from './DocumentHeader.tsx'
import { hasEmbeddedImages, uploadEmbeddedImages } from './embedded-images.ts'
import type { DocumentPatch, DocumentViewProps } from './props.ts'
import { referenceOf } from './reference.ts'
import { shownAs, SourceFile } from './SourceFile.tsx'
import { Tags } from './Tags.tsx'
import { isSourceDocument } from './tags.ts'
import { MeetingDocumentActions } from './MeetingDocumentActions.tsx'
import { Text } from './Text.tsx'
import { Title } from './Title.tsx'
import { useWriting } from './useWriting.ts'

const MediaInsertModal = lazy(() => import('../media/MediaInsertModal.tsx'))

function OpenDocument(props: DocumentViewProps) {
  const { document, onUpdate, onReview, onGenerateSummary, onDocumentUpdated, mediaProjectId, mentions } = props
  const t = useText()
  const place = useId()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const canEdit = useDocumentAbilities().edit(document)
  const writing = useWriting({ document, canEdit, orgSlug, wsSlug, onUpdate, onDocumentUpdated })
  const { editor, isEditing } = writing
  const [isPreparing, setPreparing] = useState(false)
  const [imageFailure, setImageFailure] = useState<string | null>(null)
  const [isChoosingImage, setChoosingImage] = useState(false)
  const [updateFailure, setUpdateFailure] = useState<string | null>(null)
  const tellFailure = useFailureNews(setUpdateFailure, document.title || t('documents.untitled'))

  const isOfFile = isSourceDocument(document.tags)
  const source = useQuery({
    queryKey: ['document-source', orgSlug, wsSlug, document.id],
    queryFn: () => getDocumentSourceMetadata(orgSlug, wsSlug, document.id),
    enabled: isOfFile,
  })
  /** One whose file is gone is a document like any other. */
  const showsFile = isOfFile && source.data !== null

  const upload = async (file: File, title: string) => {
    const of = { title, ...(mediaProjectId && { projectId: mediaProjectId }) }
    return buildMediaAssetFileUrl(orgSlug, wsSlug, (await uploadPictureOnce(orgSlug, wsSlug, file, of)).id)
  }
  const attemptImages = async (work: () => Promise<unknown>) => {
    setImageFailure(null)
    try {
      await work()
      return true
    } catch (error) {
      setImageFailure(safeErrorMessage(error, t('api.mediaAssets.uploadError')))
      return false
    }
  }
  /** The editor takes no pictures that stand in the text itself. */
  const withoutEmbeddedImages = async (stored: Document): Promise<Document> => {
    const { id, title, content, contentFormat, contentRevision } = stored
    if (contentFormat !== 'markdown' || !hasEmbeddedImages(content)) return stored
    const moved = await uploadEmbeddedImages(content, title, upload)
    if (moved === content) return stored
    try {
      return await onUpdate(id, { content: moved, contentFormat, baseContentRevision: contentRevision })
    } catch (error) {
      if (!(error instanceof DocumentContentConflictError)) throw error
      const newest = await getDocument(orgSlug, wsSlug, id)
      onDocumentUpdated(newest)
      return withoutEmbeddedImages(newest)
    }
  }
  const edit = async () => {
    expectField()
    setPreparing(true)
    const isReady = await attemptImages(async () =>
      writing.begin(writing.hasOwnText ? document : await withoutEmbeddedImages(document)),
    )
    if (!isReady) expectNothing()
    setPreparing(false)
  }
  const insertImage = (src: string, title: string) => editor?.chain().focus().setImage({ src, alt: title, title }).run()
  const pasteImages = (files: readonly File[]) =>
    attemptImages(async () => {
      for (const file of files) {
        // oxlint-disable-next-line no-await-in-loop -- in their order, up to the first failure
        insertImage(await upload(file, file.name), file.name)
      }
    })

  const change = async (patch: DocumentPatch) => {
    try {
      await onUpdate(document.id, patch)
      setUpdateFailure(null)
      return true
    } catch (error) {
      tellFailure(safeErrorMessage(error, t('documents.updateFailed')))
      return false
    }
  }
  const review: NonNullable<typeof onReview> = async (id, action, note) => {
    try {
      await onReview?.(id, action, note)
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('documents.reviewFailed')) })
      throw error
    }
  }

  const text = (
    <Text
      writing={writing}
      canEdit={canEdit && !showsFile}
      mentions={mentions}
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      onEdit={() => void edit()}
      onPasteImages={(files) => void pasteImages(files)}
      onOpenMediaLibrary={() => setChoosingImage(true)}
    />
  )
  return (
    <article {...referenceAttributes(referenceOf(document, orgSlug, wsSlug))} className="flex min-h-0 flex-1 flex-col">
      <DocumentHeader
        document={document}
        canEdit={canEdit}
        info={props.contextInfo}
        status={isEditing ? 'idle' : writing.status}
        showsReview={onReview !== undefined}
        mode={showsFile ? null : isPreparing ? 'preparing' : isEditing ? 'edit' : 'preview'}
        onEdit={() => void edit()}
        onPreview={writing.end}
        onType={(docType) => void change({ docType })}
        meeting={
          document.docType === 'meeting' && (
            <MeetingDocumentActions
              orgSlug={orgSlug}
              wsSlug={wsSlug}
              canEdit={canEdit}
              documentId={document.id}
              onChangeStart={writing.hold}
              onChangeEnd={writing.release}
              onDocumentUpdated={writing.adopt}
            />
          )
        }
        onGenerateSummary={onGenerateSummary && (() => onGenerateSummary(document.id))}
        onOpenProperties={props.onOpenProperties}
      />
      {isEditing && (
        // As high as one line of its buttons, also until they are there.
        <div className="min-h-8.25 border-b border-line px-3 py-1">
          <EditorToolbar
            editor={editor}
            onOpenMediaLibrary={() => setChoosingImage(true)}
            rightSlot={<SaveBadge status={writing.status} onRetry={() => void writing.save()} />}
          />
        </div>
      )}
      <ScrollArea place={place} className="[scrollbar-gutter:stable]" label={document.title || t('documents.untitled')}>
        <div className="mx-auto grid max-w-184 gap-5 px-6 pt-6 pb-16">
          {writing.contest && (
            <TextChoice title={t('docView.conflict.title')} texts={[writing.contest]} onChoose={writing.settle}>
              {t('docView.conflict.body')}
            </TextChoice>
          )}
          {imageFailure && (
            <Callout tone="error" role="alert">
              {imageFailure}
            </Callout>
          )}
          {onReview && (
            <DocumentReviewBlock
              documentId={document.id}
              reviewStatus={document.reviewStatus}
              reviewedAt={document.reviewedAt}
              reviewNote={document.reviewNote}
              canReview={canEdit}
              isApprovalElsewhere
              onReview={(action, note) => review(document.id, action, note)}
            />
          )}
          <div className="grid gap-2">
            <Title
              document={document}
              canEdit={canEdit}
              save={(title) => onUpdate(document.id, { title })}
              onDone={writing.shown.content || showsFile ? undefined : () => void edit()}
            />
            <Tags
              at={[orgSlug, wsSlug, document.id]}
              tags={document.tags}
              canEdit={canEdit}
              onChanged={onDocumentUpdated}
              onFailed={(error) => tellFailure(safeErrorMessage(error, t('documents.updateFailed')))}
            />
            {updateFailure && (
              <p role="alert" className="text-xs text-error">
                {updateFailure}
              </p>
            )}
          </div>
          {showsFile && source.isPending && <PaneLoading rows={2} label={t('documents.sourcePreviewLoading')} />}
          {showsFile && source.error && (
            <Callout tone="error" role="alert">
              {safeErrorMessage(source.error, t('documents.sourcePreviewLoadError'))}
            </Callout>
          )}
          {source.data && (
            <SourceFile
              document={document}
              orgSlug={orgSlug}
              wsSlug={wsSlug}
              canEdit={canEdit}
              onDocumentUpdated={onDocumentUpdated}
              source={source.data}
            />
          )}
          {(!showsFile || (document.content && !(source.data && shownAs(source.data)))) && text}
        </div>
      </ScrollArea>
      {isEditing && (
        <Suspense>
          <MediaInsertModal
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            projectId={mediaProjectId}
            open={isChoosingImage}
            onClose={() => setChoosingImage(false)}
            onSelect={({ id, title, originalName }) =>
              insertImage(buildMediaAssetFileUrl(orgSlug, wsSlug, id), title || originalName || '')
            }
          />
        </Suspense>
      )}
    </article>
  )
}

/** What is open or typed belongs to one document. */
export default function DocumentView(props: DocumentViewProps) {
  return <OpenDocument key={props.document.id} {...props} />
}
