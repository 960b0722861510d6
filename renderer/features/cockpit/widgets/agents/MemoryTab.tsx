import { useQuery } from '@tanstack/react-query'
import { Brain } from 'lucide-react'
import type { AgentMemory, MemoryStatus } from '../../../../api/memory.ts'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { readAgentMemories } from '../../data/agent-memories.ts'
import { WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'

const STATUSES: Record<MemoryStatus, BadgeVariant> = {
  active: 'success',
  confirmed: 'accent',
  draft: 'default',
  deprecated: 'default',
  conflicted: 'error',
}

/** For what a newer cloud may name: "user_habit" reads "User habit". */
function humanizeLabel(label: string) {
  const words = label.replaceAll('_', ' ').trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

function MemoryEntry({ memory }: { memory: AgentMemory }) {
  const { key, value, status, horizon } = memory
  const kind = memory.kind || memory.category
  return (
    <li className="grid gap-1 rounded-lg border border-line bg-elevated/40 px-3 py-2">
      <div className="flex items-center gap-2">
        <span className="min-w-0 flex-1 truncate font-medium">{key}</span>
        {status && (
          <Badge variant={STATUSES[status] ?? 'default'} className={status === 'deprecated' ? 'opacity-60' : ''}>
            {textFor(`team.detail.memoryStatus.${status}`, status)}
          </Badge>
        )}
      </div>
      <p className="line-clamp-2 text-xs wrap-anywhere text-muted">{value}</p>
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1 text-xs text-muted empty:hidden">
        {kind && <Tag hue="violet">{textFor(`team.detail.memoryKind.${kind}`, humanizeLabel(kind))}</Tag>}
        {horizon && <span>{textFor(`team.detail.memoryHorizon.${horizon}`, horizon)}</span>}
      </p>
    </li>
  )
}

interface Props {
  orgSlug: string
  wsSlug: string
  agent: PilotageAgent
}

/** What an agent has learned. Read anew each time that somebody looks. */
export function MemoryTab({ orgSlug, wsSlug, agent }: Props) {
  const { agentId } = agent
  const t = useText()
  const { data, isFetching, refetch } = useQuery({
    queryKey: ['agent-memories', orgSlug, wsSlug, agentId],
    queryFn: () => readAgentMemories(orgSlug, wsSlug, agent),
  })
  if (!data && isFetching) return <WidgetLoadingState label={t('cockpit.widgets.agentObs.memoryLoading')} />
  if (!data)
    return (
      <WidgetErrorState
        title={t('cockpit.widgets.agentObs.memoryError')}
        hint={t('cockpit.widgets.agentObs.memoryErrorHint')}
        onRetry={() => void refetch()}
      />
    )
  if (!data.length)
    return (
      <WidgetEmptyState
        icon={Brain}
        title={t('cockpit.widgets.agentObs.memoryEmpty')}
        hint={t('cockpit.widgets.agentObs.memoryEmptyHint')}
      />
    )
  const toReview = data.filter(({ status }) => status === 'conflicted' || status === 'draft').length
  return (
    <>
      <p className="mb-2 flex shrink-0 items-center gap-2 text-xs text-muted">
        {t('cockpit.widgets.agentObs.memoryCount', { count: data.length })}
        {toReview > 0 && (
          <Badge variant="warning">{t('cockpit.widgets.agentObs.memoryToReview', { count: toReview })}</Badge>
        )}
      </p>
      <ScrollArea place={`memories ${agentId}`} label={t('cockpit.widgets.agentObs.tabs.memory')}>
        <ul className="grid gap-2">
          {data.map((memory) => (
            <MemoryEntry key={memory.id} memory={memory} />
          ))}
        </ul>
      </ScrollArea>
    </>
  )
}
