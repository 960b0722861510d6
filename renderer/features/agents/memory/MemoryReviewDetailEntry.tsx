import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { MemoryReviewDetailPanel } from './MemoryReviewDetailPanel.tsx'

type Data = Partial<Record<'memoryId' | 'orgSlug' | 'wsSlug', string>>

/** The panel `memory-review-detail`. Read from the address it has the memory's id alone. */
export default function MemoryReviewDetailEntry({ id, data }: PanelProps<Data>) {
  // The administration opens it too, and stands in no workspace.
  const place = useOptionalOrgWorkspace()
  const orgSlug = place?.currentOrg?.slug ?? ''
  const wsSlug = place?.currentWorkspace?.slug ?? ''
  return <MemoryReviewDetailPanel orgSlug={orgSlug} wsSlug={wsSlug} {...data} memoryId={data?.memoryId ?? id} />
}
