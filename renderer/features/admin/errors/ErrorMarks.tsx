/*
 * Turns the raw fields of one error into a wrapping row of marks. Wording for source and status
 * comes from the shared vocabulary, and a value unknown there still gets a mark. The regression
 * mark needs both an open status and a date, so a resolved error that once came back does not
 * carry it.
 */
import type { AdminErrorIssue } from '../../../api/error-issues.ts'
import { useText } from '../../../core/i18n.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'
import { ERROR_ISSUE_STATUS_LABELS, sourceOf } from './vocabulary.ts'

/**
 * A status without an entry, such as ignored, falls back to slate below; one without a label
 * either is shown as its raw text.
 */
const HUES: Record<string, Hue> = { open: 'amber', resolved: 'emerald' }

interface Props {
  issue: AdminErrorIssue
  /** In the list of open errors it goes without saying. */
  hidesOpen?: boolean
}

/** Where an error comes from and how it stands. */
export function ErrorMarks({ issue, hidesOpen = false }: Props) {
  const t = useText()
  const { status, regressedAt, code } = issue
  const source = sourceOf(issue.source)
  const label = ERROR_ISSUE_STATUS_LABELS[status]
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-1.5">
      <HueBadge hue={source.hue}>{t(source.label)}</HueBadge>
      {!(hidesOpen && status === 'open') && (
        <HueBadge hue={HUES[status] ?? 'slate'}>{label ? t(label) : status}</HueBadge>
      )}
      {status === 'open' && regressedAt && (
        <Tooltip text={t('admin.errors.regressedHint', { date: formatDateTime(regressedAt) })}>
          <HueBadge hue="orange">{t('admin.errors.regressed')}</HueBadge>
        </Tooltip>
      )}
      {code && <span className="min-w-0 truncate font-mono text-2xs text-muted">{code}</span>}
    </div>
  )
}
