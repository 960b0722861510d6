/*
 * Loads the full record of one activity entry and lays it out once it is unfolded. The outer
 * component owns the request and its loading and error states; the content mounts only when data
 * is there, so the parts below it never deal with a missing record. What the list already knew
 * (kind, label, project) comes from `item`, the rest from the loaded detail, and both are passed
 * down together to find the place that the entry leads to.
 */
import type { AdminAiActivityDetail, AdminAiActivityItem } from '../../../api/admin-records.ts'
import { getAdminWorkspaceAiActivityDetail } from '../../../api/admin.ts'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { PanelFact } from '../kit/PanelParts.tsx'
import { SupportAccessButton } from '../kit/SupportAccessButton.tsx'
import { AiActivityContentBlock, AiActivityStatusBadge } from './AiActivityParts.tsx'

/**
 * The workspace is passed beside the entry because the request and the support access buttons both
 * need it.
 */
interface Props {
  workspaceId: string
  item: AdminAiActivityItem
}

/**
 * The mission that an entry belongs to, with one badge for two states.
 */
function Mission({ mission }: { mission: NonNullable<AdminAiActivityDetail['mission']> }) {
  const t = useText()
  // A completed mission shows how it was resolved, if that is known: `completed` with a resolution
  // of `partial` reads `partial`, and without a resolution it stays `completed`. With another
  // status the resolution is ignored, so `failed` stays `failed`.
  const { status, resolutionStatus, objective, summary } = mission
  return (
    <>
      <p className="flex items-center gap-2">
        {t('admin.aiActivity.linkedMission')}
        <AiActivityStatusBadge status={(status === 'completed' && resolutionStatus) || status} />
      </p>
      <AiActivityContentBlock label={t('admin.aiActivity.objective')} value={objective} />
      <AiActivityContentBlock label={t('admin.aiActivity.summary')} value={summary} />
    </>
  )
}

/** Leads to what an entry is about: its card before its conversation before its project. */
function VisitPlace({ workspaceId, item, detail }: Props & { detail: AdminAiActivityDetail }) {
  // At most one button is shown, and the order of the returns is the order of preference.
  const t = useText()
  const { mission, conversation } = detail
  if (mission?.card)
    return (
      <SupportAccessButton
        workspaceId={workspaceId}
        label={t('admin.aiActivity.openCard')}
        target={{ projectId: mission.card.projectId, cardId: mission.card.id }}
      />
    )
  // A mission without a card falls through to here, so its entry can still lead to the
  // conversation.
  if (conversation)
    return (
      <SupportAccessButton
        workspaceId={workspaceId}
        label={t('admin.aiActivity.openConversation')}
        target={{ conversationId: conversation.id }}
      />
    )
  // The project comes from the list entry and not from the detail. An entry with no card,
  // conversation or project gets no button.
  if (!item.projectId) return null
  return (
    <SupportAccessButton
      workspaceId={workspaceId}
      label={t('admin.aiActivity.openProject')}
      target={{ projectId: item.projectId }}
    />
  )
}

/**
 * Lays out the detail from top to bottom, leaving out what the record lacks.
 */
function Content({ workspaceId, item, detail }: Props & { detail: AdminAiActivityDetail }) {
  const t = useText()
  // Usage, conversation, mission, context and trace need a check, since their fields are read
  // here. Input and result are passed on unchecked: the content block itself draws nothing for
  // undefined, null or an empty string, but does show a 0 or `false`. A context without a title
  // passes an empty label, which drops the heading and the `aria-label` of its block.
  const { usage, conversation, mission, structuredContext, relatedTools, trace } = detail
  return (
    <>
      {item.kind === 'call' && <p className="font-mono text-3xs text-muted select-text">{item.label}</p>}
      {!detail.contentAvailable && <p className="text-xs leading-4.5 text-muted">{t('admin.aiActivity.usageOnly')}</p>}
      {usage && (
        <dl className="grid grid-cols-2 gap-3">
          <PanelFact label={t('admin.aiActivity.inputTokens')}>{formatNumber(usage.promptTokens)}</PanelFact>
          <PanelFact label={t('admin.aiActivity.outputTokens')}>{formatNumber(usage.completionTokens)}</PanelFact>
        </dl>
      )}
      {conversation && (
        <>
          <p className="font-medium">{conversation.name || t('admin.aiActivity.conversation')}</p>
          <AiActivityContentBlock
            label={t(
              conversation.precedingMessageIsReplyTarget
                ? 'admin.aiActivity.replyTarget'
                : 'admin.aiActivity.precedingMessage',
            )}
            value={conversation.precedingMessage}
          />
        </>
      )}
      <AiActivityContentBlock
        label={t(item.kind === 'reply' ? 'admin.aiActivity.response' : 'admin.aiActivity.result')}
        value={detail.result}
      />
      <AiActivityContentBlock label={t('admin.aiActivity.input')} value={detail.input} />
      {mission && <Mission mission={mission} />}
      {structuredContext && (
        <section className="grid gap-2 border-t border-line pt-2">
          <h4 className="font-semibold">{t('admin.aiActivity.currentFollowUp')}</h4>
          <AiActivityContentBlock label={structuredContext.title ?? ''} value={structuredContext.detail} />
          <AiActivityContentBlock
            label={t('admin.aiActivity.followUpResolution')}
            value={structuredContext.resolution}
          />
        </section>
      )}
      {relatedTools.length > 0 && (
        <section>
          <h4 className="text-xs leading-6 font-semibold text-muted">{t('admin.aiActivity.relatedActions')}</h4>
          <ul>
            {relatedTools.map(({ id, toolId, status }) => (
              <li key={id} className="flex min-h-7 items-center justify-between gap-3">
                <span className="truncate font-mono text-xs">{toolId}</span>
                <AiActivityStatusBadge status={status} />
              </li>
            ))}
          </ul>
        </section>
      )}
      {trace && (
        <p className="font-mono text-3xs wrap-anywhere text-muted select-text">
          {trace.source} · {trace.traceId}
        </p>
      )}
      <VisitPlace workspaceId={workspaceId} item={item} detail={detail} />
    </>
  )
}

/** All that is known of one thing that the AI did. */
export function WorkspaceAiActivityDetail({ workspaceId, item }: Props) {
  const t = useText()
  const { kind, id } = item
  // The key names everything that the request depends on. Without the kind or the workspace in it,
  // two entries that share an id could be taken for the same record. The signal is handed on so
  // that the request can be aborted.
  const load = useAdminLoad(
    ['ai-activity-detail', workspaceId, kind, id],
    (signal) => getAdminWorkspaceAiActivityDetail(workspaceId, kind, id, { signal }),
    'admin.aiActivity.detailError',
  )
  return (
    <div className="grid gap-3">
      <AdminRetryBanner load={load} />
      {load.isLoading && (
        <div role="status" aria-label={t('common.loading')} className="grid gap-2">
          <Skeleton className="h-8" />
          <Skeleton className="h-16" />
        </div>
      )}
      {load.data && <Content workspaceId={workspaceId} item={item} detail={load.data} />}
    </div>
  )
}
