import { History, Inbox } from 'lucide-react'
import type { ToolProposal } from '../../../../api/missions.ts'
import type { CockpitEvent, PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { useWaiting } from '../../../../ui/approval/answers.ts'
import { ApprovalButton } from '../../../../ui/approval/ApprovalButton.tsx'
import { getToolDisplayName } from '../../../../ui/approval/tool-name.ts'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { getProposalReviewDeniedMessage } from '../../../../ui/format/proposal-review.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { eventMetadata, firstMetadataString } from '../../activity/metadata.ts'
import { eventSummaryText } from '../../activity/summary.ts'
import { formatAgeShort } from '../../kit/options.ts'
import { WidgetSectionLabel } from '../../kit/states.tsx'
import type { CockpitWidgetActions, CockpitWidgetData } from '../../widget-data.ts'

const MOST_EVENTS = 8

interface Props {
  agent: PilotageAgent
  data: CockpitWidgetData
  actions: CockpitWidgetActions
}

/** Many an event says what was done, and only its data on what. */
function whatHappened(event: CockpitEvent) {
  const summary = eventSummaryText(event)
  const name = firstMetadataString(eventMetadata(event), ['objective', 'title', 'label'])
  return name && !summary.includes(name) ? `${summary} · ${name}` : summary
}

function Waiting({ proposal, actions }: { proposal: ToolProposal; actions: CockpitWidgetActions }) {
  const { onApproveProposal, onRejectProposal } = actions
  const denied = getProposalReviewDeniedMessage(proposal)
  return (
    <li className="flex items-center gap-3 rounded-lg border border-ai/28 bg-ai/6 px-3 py-2">
      <div className="grid min-w-0 flex-1">
        <span className="truncate text-xs text-muted">{getToolDisplayName(proposal.toolId)}</span>
        <span className="line-clamp-2 wrap-anywhere">{proposal.description}</span>
        {denied && <span className="text-xs text-warning">{denied}</span>}
      </div>
      {!denied && onApproveProposal && onRejectProposal && (
        <ApprovalButton
          proposal={proposal}
          onAnswer={(answer) => (answer === 'approve' ? onApproveProposal : onRejectProposal)(proposal.id)}
        />
      )}
    </li>
  )
}

/** What an agent asks for, and what it did lately. */
export function ActivityTab({ agent: { agentId }, data, actions }: Props) {
  const t = useText()
  const now = useNow('minute')
  const queue = useWaiting(data.agentPendingProposals ?? []).filter(({ actorId }) => actorId === agentId)
  const recent = data.events.filter(({ actorId }) => actorId === agentId).slice(0, MOST_EVENTS)
  return (
    <ScrollArea place={`activity ${agentId}`} label={t('cockpit.widgets.agentObs.tabs.activity')}>
      <div className="grid gap-2">
        <WidgetSectionLabel icon={Inbox} label={t('cockpit.widgets.agentObs.queue')} count={queue.length} />
        {queue.length > 0 ? (
          <ul className="grid gap-2">
            {queue.map((proposal) => (
              <Waiting key={proposal.id} proposal={proposal} actions={actions} />
            ))}
          </ul>
        ) : (
          <p className="text-xs text-muted">{t('cockpit.widgets.agentObs.queueEmpty')}</p>
        )}
        <div className="mt-2">
          <WidgetSectionLabel icon={History} label={t('cockpit.widgets.agentObs.recent')} />
        </div>
        {recent.length > 0 ? (
          <ul className="grid gap-1.5">
            {recent.map((event) => (
              <li key={event.id} className="flex items-center gap-2">
                <i aria-hidden className="size-1.5 shrink-0 rounded-full bg-blue" />
                <span className="min-w-0 flex-1 truncate">{whatHappened(event)}</span>
                <span className="shrink-0 text-xs text-faint tabular-nums">{formatAgeShort(event.createdAt, now)}</span>
              </li>
            ))}
          </ul>
        ) : (
          <p className="text-xs text-muted">{t('cockpit.widgets.agentObs.recentEmpty')}</p>
        )}
      </div>
    </ScrollArea>
  )
}
