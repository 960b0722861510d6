import { useEffect, useEffectEvent, useState } from 'react'
import {
  extractDocumentSource,
  getDocumentSourceFile,
  getDocumentSourcePreview,
  type Document,
  type DocumentSourceFileMetadata,
} from '../../../api/documents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FilePreview } from '../../../ui/preview/FilePreview.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

/** As which a file shows; the bytes decide in the end. */
const SHOWN_AS: Partial<Record<string, string>> = {
  pdf: 'application/pdf',
  document: 'application/pdf',
  image: 'image/png',
}

/** As which this one shows, if at all. */
export const shownAs = ({ previewKind, extractionState }: DocumentSourceFileMetadata) =>
  extractionState === 'encrypted' ? undefined : SHOWN_AS[previewKind]

interface Props {
  document: Document
  source: DocumentSourceFileMetadata
  orgSlug: string
  wsSlug: string
  /** Reading the text of the file changes the document. */
  canEdit: boolean
  onDocumentUpdated(document: Document): void
}

/** The file for which a document stands. Its text is taken out once, so that agents can read it. */
export function SourceFile({ document, source, orgSlug, wsSlug, canEdit, onDocumentUpdated }: Props) {
  const t = useText()
  const { originalName, previewKind, extractionState } = source
  const at = [orgSlug, wsSlug, document.id] as const
  /** Viewers send nothing. */
  const [needsExtraction] = useState(!source.extracted && canEdit)
  const [extraction, setExtraction] = useState<'none' | 'running' | 'done'>(needsExtraction ? 'running' : 'none')
  const [failure, setFailure] = useState<string | null>(null)

  const extract = useEffectEvent(() => extractDocumentSource(...at))
  const end = useEffectEvent((extracted: Document) => {
    onDocumentUpdated(extracted)
    setExtraction('done')
  })
  const fail = useEffectEvent((error: unknown) => {
    setFailure(safeErrorMessage(error, t('documents.sourceExtractError')))
    setExtraction('none')
  })
  useEffect(() => {
    if (needsExtraction)
      void extract().then(
        (extracted) => end(extracted),
        (error: unknown) => fail(error),
      )
  }, [needsExtraction])

  const isReadable = (source.extracted || extraction === 'done') && !document.tags.includes('source-extraction-empty')
  const original = () => getDocumentSourceFile(...at)
  return (
    <div className="grid gap-3">
      {extraction === 'running' && (
        <p role="status" className="flex items-center gap-2 text-muted">
          <Spinner />
          {t('documents.sourceExtracting')}
        </p>
      )}
      {failure && (
        <Callout tone="error" role="alert">
          {`${failure} ${t('documents.sourceDownloadFallback')}`}
        </Callout>
      )}
      {extractionState === 'encrypted' && <Callout tone="warning">{t('documents.sourceEncrypted')}</Callout>}
      {extractionState === 'conversion_error' && !failure && (
        <Callout tone="warning">
          {`${t('documents.sourceConversionError')} ${t('documents.sourceDownloadFallback')}`}
        </Callout>
      )}
      <FilePreview
        name={originalName || document.title}
        type={shownAs(source) ?? ''}
        read={previewKind === 'pdf' ? original : () => getDocumentSourcePreview(...at)}
        original={original}
      />
      {extraction !== 'running' && (
        <p className="text-xs text-muted">
          {t(isReadable ? 'documents.sourceAiReadable' : 'documents.sourceAiNotReadable')}
        </p>
      )}
    </div>
  )
}
