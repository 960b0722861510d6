import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { MemoryReviewDetailPanel } from './MemoryReviewDetailPanel.tsx'

type Data = Partial<Record<'memoryId' | 'orgSlug' | 'wsSlug', string>>

/** The panel `memory-review-detail`. Read from the address it has the memory's id alone. */
export default function MemoryReviewDetailEntry({ id, data }: PanelProps<Data>) {
  return <MemoryReviewDetailPanel {...useWorkspaceSlugs()} {...data} memoryId={data?.memoryId ?? id} />
}
