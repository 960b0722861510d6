import { useText } from '../../../core/i18n.ts'
import { LinkedCardsList } from '../../../ui/document-parts/LinkedCards.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useDocumentProperties } from './useDocumentProperties.ts'

interface Props {
  documentId: string
  orgSlug: string
  wsSlug: string
}

/** Every card to which a document is linked. */
export function LinkedCardsPanel({ documentId, orgSlug, wsSlug }: Props) {
  const t = useText()
  const { data, isPending, refetch } = useDocumentProperties(orgSlug, wsSlug, documentId)
  if (isPending) return <PaneLoading rows={3} />
  if (!data) return <PaneFailed description={t('documents.loadError')} onRetry={refetch} />
  if (!data.linkedCards.length) return <p className="text-muted">{t('docProperties.linkedCardsEmpty')}</p>
  return <LinkedCardsList linkedCards={data.linkedCards} orgSlug={orgSlug} wsSlug={wsSlug} />
}
