import { listAdminContextIntelligenceAuditLog } from '../../../../api/admin.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { PaneEmpty } from '../../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../../ui/Skeleton.tsx'
import { AiActivityContentBlock } from '../../ai-log/AiActivityParts.tsx'
import { AdminRetryBanner } from '../../kit/AdminRetryBanner.tsx'
import { formatAdminDateTime } from '../../kit/format.ts'
import type { AdminPeriod } from '../../kit/periods.ts'
import { usePeriodLoad } from '../use-period-load.ts'

const LATEST = 30
const PREFIX = 'context_intelligence_'
const ID_LENGTH = 8

/** Who changed something about the context intelligence in the chosen period. */
export function AuditPanel({ period }: { period: AdminPeriod }) {
  const t = useText()
  const load = usePeriodLoad(
    'context-audit',
    period,
    (from, to) => listAdminContextIntelligenceAuditLog(1, LATEST, from, to),
    'api.admin.fetchAuditLogError',
  )
  return (
    <div className="grid gap-3">
      <AdminRetryBanner load={load} />
      {load.isLoading && [0, 1, 2, 3].map((row) => <Skeleton key={row} className="h-20 rounded-lg!" />)}
      {load.data?.data.length === 0 && <PaneEmpty title={t('admin.contextIntelligence.auditEmptyTitle')} />}
      {load.data?.data.map(({ id, action, createdAt, adminName, targetType, targetId, meta }) => (
        <article key={id} className="grid gap-1 rounded-lg border border-line p-4">
          <h4 className="font-medium">{action?.replace(PREFIX, '').replaceAll('_', ' ')}</h4>
          <p className="flex flex-wrap items-center gap-2 text-xs text-muted">
            {formatAdminDateTime(createdAt)} · {adminName ?? t('admin.audit.deletedAdmin')}
            <Badge>
              {targetType} #{targetId?.slice(0, ID_LENGTH)}
            </Badge>
          </p>
          <AiActivityContentBlock label="" value={meta} />
        </article>
      ))}
    </div>
  )
}
