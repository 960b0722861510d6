import { BookOpen, Plus } from 'lucide-react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { DocumentReader, type DocumentLibrary } from '../../documents/public.ts'
import { useDocumentPlace } from '../data/place.ts'

// Whoever comes here reads one: it loads beside the list.
DocumentReader.load().catch(() => {})

interface Props {
  orgSlug: string
  wsSlug: string
  document: Document
  library: DocumentLibrary
}

/** The open document, with the ways to where it stands. */
export const Reader = (props: Props) => (
  <DocumentReader {...props} contextInfo={useDocumentPlace(props.document, `/o/${props.orgSlug}/w/${props.wsSlug}`)} />
)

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
