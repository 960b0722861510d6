import { BookOpen, Plus } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { reviewDocument, summarizeDocument, updateDocument, type Document } from '../../../api/documents.ts'
import { useOptionalAppChat } from '../../../contexts/app-chat.ts'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { DocumentView, type DocumentAbilities } from '../../documents/public.ts'
import type { Documents, Place } from '../data/documents.ts'
import { useDocumentPlace } from '../data/place.ts'

interface Props extends Place {
  document: Document
  library: Documents
  abilities: DocumentAbilities
}

/** Tells the chat beside the page which document people look at. */
function useVisibleDocument(document: Document) {
  const t = useText()
  const chat = useOptionalAppChat()
  const { id, title, contextType, projectId, scopeId, folderId, docType, reviewStatus, updatedAt } = document
  const show = useEffectEvent(() =>
    chat?.setVisibleDocument({
      ...{ id, contextType, projectId, scopeId, docType, reviewStatus, updatedAt },
      title: title || t('documents.untitled'),
      folderId: folderId ?? null,
    }),
  )
  const hide = useEffectEvent(() => chat?.setVisibleDocument(null))
  useEffect(() => show(), [id, title, updatedAt])
  useEffect(() => () => hide(), [])
}

/** The open document. */
export function Reader({ document, library, abilities, orgSlug, wsSlug, projectId }: Props) {
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  const { documents, merge } = library
  const mentions = useReferenceMentionData({
    ...{ orgSlug, wsSlug, mode: 'global', documents },
    orgSnapshot: { currentOrg, currentWorkspace },
  })
  const info = useDocumentPlace(document, `/o/${orgSlug}/w/${wsSlug}`)
  useVisibleDocument(document)
  return (
    <DocumentView
      document={document}
      onUpdate={async (id, patch) => merge(await updateDocument(orgSlug, wsSlug, id, patch))}
      onReview={async (id, action, note) => merge(await reviewDocument(orgSlug, wsSlug, id, action, note))}
      onGenerateSummary={abilities.summarize ? (id) => summarizeDocument(orgSlug, wsSlug, id) : undefined}
      onDocumentUpdated={merge}
      mentions={mentions}
      contextInfo={info}
      {...(projectId && { mediaProjectId: projectId })}
    />
  )
}

interface NothingProps {
  hasDocuments: boolean
  /** Opens the menu of new documents at the button. Absent for who may not create any. */
  onNew: ((button: HTMLButtonElement) => void) | undefined
  isBusy: boolean
}

/** Stands where a document would be, or says how to begin. */
export function NothingOpen({ hasDocuments, onNew, isBusy }: NothingProps) {
  const t = useText()
  return (
    <PaneEmpty
      icon={<BookOpen aria-hidden />}
      title={t(hasDocuments ? 'knowledge.empty.title' : 'knowledge.empty.titleNone')}
      description={t(hasDocuments ? 'knowledge.empty.selectDoc' : 'knowledge.empty.emptyBase')}
      action={
        !hasDocuments &&
        onNew && (
          <Button disabled={isBusy} aria-haspopup="menu" onClick={({ currentTarget }) => onNew(currentTarget)}>
            <Plus size={14} aria-hidden />
            {t('knowledge.newDoc')}
          </Button>
        )
      }
    />
  )
}
