import { useEffect, useEffectEvent } from 'react'
import {
  getDocument,
  reviewDocument,
  summarizeDocument,
  updateDocument,
  type Document,
} from '../../../api/documents.ts'
import { useOptionalAppChat } from '../../../contexts/app-chat.ts'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { patchOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { useDocumentAbilities } from '../abilities.ts'
import type { DocumentLibrary, LibraryPlace } from '../data/library.ts'
import DocumentView from './DocumentView.tsx'
import type { DocumentContextInfo } from './props.ts'

interface Props extends LibraryPlace {
  document: Document
  library: DocumentLibrary
  contextInfo?: DocumentContextInfo
  onOpenProperties?: () => void
}

/** Tells the chat beside the page which document people look at. */
function useVisibleDocument(document: Document) {
  const t = useText()
  const chat = useOptionalAppChat()
  const { id, title, contextType, projectId, scopeId, folderId, docType, reviewStatus, updatedAt } = document
  const show = useEffectEvent(() =>
    chat?.setVisibleDocument({
      id,
      contextType,
      projectId,
      scopeId,
      docType,
      reviewStatus,
      updatedAt,
      title: title || t('documents.untitled'),
      folderId: folderId ?? null,
    }),
  )
  const hide = useEffectEvent(() => chat?.setVisibleDocument(null))
  useEffect(() => show(), [id, title, updatedAt])
  useEffect(() => () => hide(), [])
}

/** The open document of a library. */
export default function DocumentReader({ document, library, orgSlug, wsSlug, projectId, ...props }: Props) {
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  const { summarize } = useDocumentAbilities()
  const { documents, folders, merge } = library
  const mentions = useReferenceMentionData({
    orgSlug,
    wsSlug,
    mode: 'global',
    documents,
    folders,
    orgSnapshot: { currentOrg, currentWorkspace },
  })
  useVisibleDocument(document)
  return (
    <DocumentView
      {...props}
      document={document}
      onUpdate={async (id, patch) => {
        const send = (changes: typeof patch) => updateDocument(orgSlug, wsSlug, id, changes)
        // A text has its own way to find out what has arrived.
        const isText = patch.content !== undefined
        return merge(await (isText ? send(patch) : patchOnce(patch, send, () => getDocument(orgSlug, wsSlug, id))))
      }}
      onReview={async (id, action, note) =>
        merge(await sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, id, action, note)))
      }
      onGenerateSummary={summarize ? (id) => summarizeDocument(orgSlug, wsSlug, id) : undefined}
      onDocumentUpdated={merge}
      mentions={mentions}
      {...(projectId && { mediaProjectId: projectId })}
    />
  )
}
