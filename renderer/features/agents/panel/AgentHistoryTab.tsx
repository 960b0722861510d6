import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, History } from 'lucide-react'
import { useState } from 'react'
import { listAgentHistory } from '../../../api/agents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { HistoryEntry, type Picture } from './HistoryEntry.tsx'

interface Props {
  agentId: string
  orgSlug: string
  wsSlug: string
}

const PAGE = 10

/** The missions of an agent that are over, a page at a time. */
export function AgentHistoryTab({ agentId, orgSlug, wsSlug }: Props) {
  const t = useText()
  const [page, setPage] = useState(0)
  const [picture, setPicture] = useState<Picture | null>(null)
  const [isShown, setShown] = useState(false)
  const { data, error, isPending, refetch } = useQuery({
    queryKey: ['agent-history', orgSlug, wsSlug, agentId, page, PAGE],
    queryFn: () => listAgentHistory(orgSlug, wsSlug, agentId, page, PAGE),
    placeholderData: keepPreviousData,
  })
  if (isPending) return <PaneLoading rows={3} />
  const message = error && safeErrorMessage(error, t('api.agents.fetchHistoryFailed'))
  if (!data) return <PaneFailed description={message} onRetry={refetch} />
  if (data.items.length === 0) return <PaneEmpty icon={<History aria-hidden />} title={t('team.detail.noHistory')} />
  const pages = Math.ceil(data.total / PAGE)
  return (
    <div className="grid gap-3">
      {message && (
        <RetryCallout tone="warning" onRetry={refetch}>
          {message}
        </RetryCallout>
      )}
      <ul>
        {data.items.map((entry) => (
          <HistoryEntry
            key={entry.id}
            entry={entry}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            onOpenPicture={(opened) => {
              setPicture(opened)
              setShown(true)
            }}
          />
        ))}
      </ul>
      {pages > 1 && (
        <div className="flex items-center justify-center gap-2">
          <IconButton
            icon={<ChevronLeft />}
            label={t('common.previous')}
            disabled={page === 0}
            onClick={() => setPage(page - 1)}
          />
          <span className="text-xs text-muted tabular-nums">
            {t('team.detail.pagination', { current: page + 1, total: pages })}
          </span>
          <IconButton
            icon={<ChevronRight />}
            label={t('common.next')}
            disabled={page + 1 >= pages}
            onClick={() => setPage(page + 1)}
          />
        </div>
      )}
      <Modal isOpen={isShown} size="3xl" title={picture?.name} onClose={() => setShown(false)}>
        {picture && (
          <img src={picture.url} alt={picture.name} className="mx-auto max-h-[75vh] max-w-full object-contain" />
        )}
      </Modal>
    </div>
  )
}
