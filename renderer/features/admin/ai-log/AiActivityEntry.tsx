/*
 * Draws one row of the activity list: a button with the title, the end and the key figures, and
 * below it the detail. The row keeps no state of its own; the list says through `isOpen` whether
 * it is unfolded and hears of clicks through `onToggle`.
 */
import type { AdminAiActivityItem } from '../../../api/admin-records.ts'
import { phrase } from '../../../core/names.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { formatAdminDateTime, formatAdminEur } from '../kit/format.ts'
import { AiActivityStatusBadge } from './AiActivityParts.tsx'
import { titleOfActivity } from './kinds.ts'
import { WorkspaceAiActivityDetail } from './WorkspaceAiActivityDetail.tsx'

/**
 * At most one decimal: 2500 ms gives two and a half seconds, 3000 ms gives "3 s" without a
 * decimal.
 */
const seconds = (ms: number) => `${formatNumber(ms / 1000, { maximumFractionDigits: 1 })} s`

interface Props {
  workspaceId: string
  item: AdminAiActivityItem
  isOpen: boolean
  onToggle(): void
}

/** One thing that the AI did, which unfolds into all that is known of it. */
export function AiActivityEntry({ workspaceId, item, isOpen, onToggle }: Props) {
  // Tokens and cost count as 0 when they are missing. The duration has no such default, because a
  // missing one is left out of the line while a measured 0 is shown.
  const { id, status, createdAt, actor, project, model, totalTokens = 0, cost = 0, durationMs } = item
  // The element with this id stays in the page while folded, so `aria-controls` has something to
  // point at; the detail inside mounts only when open and so asks for nothing before.
  const detailId = `ai-detail-${id}`
  return (
    <li className="border-b border-line last:border-b-0">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={detailId}
        className="grid w-full gap-0.5 px-3 py-2.5 text-left leading-4.5 transition hover:bg-hover"
        onClick={onToggle}
      >
        <span className="flex items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-medium">{titleOfActivity(item)}</span>
          <AiActivityStatusBadge status={status} />
          <FoldMark isOpen={isOpen} />
        </span>
        <span className="truncate text-xs text-muted">
          <time dateTime={createdAt}>{formatAdminDateTime(createdAt)}</time>
          {actor && phrase(' · ', actor.name)}
          {project && phrase(' · ', project.name)}
        </span>
        {model && (
          <span className="truncate text-xs text-muted tabular-nums">
            <span className="font-mono">{model}</span> · {formatNumber(totalTokens)} tokens · {formatAdminEur(cost)}
            {durationMs !== undefined && ` · ${seconds(durationMs)}`}
          </span>
        )}
      </button>
      <div id={detailId} hidden={!isOpen} className="px-3 pt-1 pb-3">
        {isOpen && <WorkspaceAiActivityDetail workspaceId={workspaceId} item={item} />}
      </div>
    </li>
  )
}
