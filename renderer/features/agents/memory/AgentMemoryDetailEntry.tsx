/*
 * Opens one agent memory in a panel, from either of two sources. When the opener hands over a
 * memory, it is shown as it is, together with the opener's way to delete it. Otherwise the memory
 * is read by its id and brought into the same shape, without a way to delete it.
 */
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { AgentMemoryDetailPanel, type AgentMemoryDetailProps } from './AgentMemoryDetailPanel.tsx'
import { useMemory } from './memories.ts'

/** Read by its id, where nobody handed the memory over. */
function ReadMemory({ id }: { id: string }) {
  // The panel expects the `resolved…` fields that a list fills in. Here they are copied from the
  // memory's own fields, and `updatedAt` stands in as `signalAt`. With no `onDelete` passed, the
  // delete button stays disabled.
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { memory, error, isLoading, reload } = useMemory(orgSlug, wsSlug, id)
  // A memory that is there wins over an error, so a failed later read does not take it off the
  // screen.
  if (memory)
    return (
      <AgentMemoryDetailPanel
        memory={{
          ...memory,
          resolvedStatus: memory.status,
          resolvedHorizon: memory.horizon,
          resolvedKind: memory.kind,
          resolvedConfidence: memory.confidence,
          signalAt: memory.updatedAt,
        }}
      />
    )
  return (
    <>
      <PanelHeader title={t('team.detail.memoryDetail')} />
      {isLoading ? (
        <PaneLoading />
      ) : (
        <PaneFailed description={safeErrorMessage(error, t('common.loadingError'))} onRetry={reload} />
      )}
    </>
  )
}

/** The panel `agent-memory-detail`. */
export default function AgentMemoryDetailEntry({ id, data, onClose }: PanelProps<Partial<AgentMemoryDetailProps>>) {
  // `data` is optional and its fields are too, so the memory itself is what is tested. Closing the
  // panel serves as `onDeleted`, since its subject is gone by then.
  if (!data?.memory) return <ReadMemory id={id} />
  return <AgentMemoryDetailPanel memory={data.memory} onDelete={data.onDelete} onDeleted={onClose} />
}
