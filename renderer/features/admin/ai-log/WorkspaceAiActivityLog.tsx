/*
 * Lists what the AI did in one workspace, with filters for kind, period and trouble, and page by
 * page. All that is asked for lives in one state object; a change to it gives a new key and so
 * another request, whose reply fills the counters, the totals, the rows and the page bar.
 * Filtering and paging happen in the cloud, so nothing here sorts or cuts the rows. Which entry is
 * unfolded is kept beside the question it was opened under, which folds it again as soon as the
 * question changes.
 */
import { RefreshCw, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import type { AdminAiActivityPage, AiActivityKind } from '../../../api/admin-records.ts'
import { listAdminWorkspaceAiActivity } from '../../../api/admin.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PageBar } from '../../../ui/layout/PageBar.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { formatAdminEur } from '../kit/format.ts'
import { AiActivityEntry } from './AiActivityEntry.tsx'
import { AI_ACTIVITY_KINDS } from './kinds.ts'

/**
 * Days, kept as strings because they are the values of the select field; they become numbers for
 * the request and for the labels.
 */
const PERIODS = ['7', '30', '90'] as const
/**
 * Only the limit for a request: how many pages there are comes with the reply.
 */
const PAGE_SIZE = 15

/**
 * The whole question put to the cloud. It is replaced and never changed in place, since the
 * unfolded entry is recognised by the identity of this object.
 */
interface Asked {
  kind: AiActivityKind
  /**
   * Follows `PERIODS`, so a period added there is accepted here as well.
   */
  days: (typeof PERIODS)[number]
  /** Only what went wrong. */
  issuesOnly: boolean
  /**
   * Counted from 1. A change of kind, period or issues goes back to 1, because page 4 of one
   * selection may not exist in another.
   */
  page: number
}

/**
 * The summary is undefined until a reply is there; the counters then show a dash, which cannot be
 * mistaken for a count of 0.
 */
interface KindProps {
  kind: AiActivityKind
  summary: AdminAiActivityPage['summary'] | undefined
  onChange(kind: AiActivityKind): void
}

/**
 * Four buttons that act as one choice. Each tuple also names the field of the summary that holds
 * its number, so `tool` reads `summary.tools`.
 */
function KindFilter({ kind: chosen, summary, onChange }: KindProps) {
  const t = useText()
  return (
    <div role="group" aria-label={t('admin.aiActivity.kindFilter')} className="grid grid-cols-4 gap-2">
      {AI_ACTIVITY_KINDS.map(([kind, counter, Icon]) => (
        <button
          key={kind}
          type="button"
          aria-pressed={kind === chosen}
          className="grid min-w-0 gap-0.5 rounded-md border border-line px-2.5 py-2 text-left text-muted transition hover:bg-hover aria-pressed:border-accent/40 aria-pressed:bg-accent/8 aria-pressed:text-ink"
          onClick={() => onChange(kind)}
        >
          <span className="flex items-center gap-1.5 text-xs leading-4">
            <Icon size={14} aria-hidden className="shrink-0" />
            <span className="truncate">{t(`admin.aiActivity.kind.${kind}`)}</span>
          </span>
          <span className="font-figure text-md leading-5 font-bold tabular-nums">
            {summary ? formatNumber(summary[counter]) : '—'}
          </span>
        </button>
      ))}
    </div>
  )
}

/**
 * Takes the summary itself as its props. The tool errors appear only above 0, so a workspace
 * without any shows the cost alone.
 */
function Totals({ cost, toolErrors }: AdminAiActivityPage['summary']) {
  const t = useText()
  return (
    <p className="text-xs text-muted tabular-nums">
      {t('admin.aiActivity.totals', { cost: formatAdminEur(cost) })}
      {toolErrors > 0 && (
        <span className="text-warning"> · {t('admin.aiActivity.toolErrors', { count: toolErrors })}</span>
      )}
    </p>
  )
}

/** What the AI did in a workspace, the newest first. */
export function WorkspaceAiActivityLog({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  // Begins with the model calls of the last 30 days.
  const [asked, setAsked] = useState<Asked>({ kind: 'call', days: '30', issuesOnly: false, page: 1 })
  /** The unfolded entry, and among which ones it stood: others begin folded. */
  const [open, setOpen] = useState<{ asked: Asked; id: string } | null>(null)
  // `issuesOnly` can be switched for tools and missions only. A change of kind therefore clears
  // it; otherwise it would go on filtering calls or replies while no chip is there to show it or
  // to turn it off.
  const { kind, days, issuesOnly, page } = asked
  // The key holds the single values and not the object `asked`, so going back to an earlier
  // selection gives an equal key although the object is new. Each value that shapes the request
  // must stand in it, or a change would show the rows of another selection. With the opening
  // values the request carries `days: 30`, page 1, a limit of 15 and the outcome `all`.
  const load = useAdminLoad(
    ['ai-activity', workspaceId, kind, days, issuesOnly, page],
    (signal) =>
      listAdminWorkspaceAiActivity(
        workspaceId,
        { kind, days: Number(days), page, limit: PAGE_SIZE, outcome: issuesOnly ? 'issues' : 'all' },
        { signal },
      ),
    'admin.aiActivity.loadError',
  )
  // Undefined without data, in which case neither the empty notice nor the list is drawn. While a
  // fetch runs over a reply that is still shown, the rows are dimmed and take no clicks, so nobody
  // unfolds one that is about to go.
  const reply = load.data
  // Compared by identity, which needs no effect to fold things. An entry unfolded on page 1 is
  // folded on page 2 and stays folded on the way back, because each step makes a new object. A
  // refresh leaves `asked` alone, so the entry stays unfolded.
  const openId = open?.asked === asked ? open.id : null
  return (
    <section className="grid gap-3">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 className="leading-5 font-semibold">{t('admin.aiActivity.title')}</h3>
          <p className="text-xs leading-4.5 text-muted">{t('admin.aiActivity.subtitle')}</p>
        </div>
        <IconButton
          icon={<RefreshCw className={load.isFetching ? 'animate-spin' : ''} />}
          label={t('common.refresh')}
          disabled={load.isFetching}
          onClick={() => void load.reload()}
        />
      </div>
      <KindFilter
        kind={kind}
        summary={reply?.summary}
        onChange={(next) => setAsked({ ...asked, kind: next, issuesOnly: false, page: 1 })}
      />
      <div className="flex flex-wrap items-center gap-2">
        <SelectField
          ariaLabel={t('admin.aiActivity.period')}
          value={days}
          options={PERIODS.map((value) => ({ value, label: t('admin.aiActivity.days', { count: Number(value) }) }))}
          triggerClassName="quillon-input quillon-input-compact"
          className="w-40"
          onChange={(next) => setAsked({ ...asked, days: next, page: 1 })}
        />
        {(kind === 'tool' || kind === 'mission') && (
          <FilterChip
            isOn={issuesOnly}
            icon={<TriangleAlert aria-hidden className={issuesOnly ? 'text-warning' : ''} />}
            onChange={(next) => setAsked({ ...asked, issuesOnly: next, page: 1 })}
          >
            {t('admin.aiActivity.issuesOnly')}
          </FilterChip>
        )}
      </div>
      {reply && <Totals {...reply.summary} />}
      <AdminRetryBanner load={load} />
      {load.isLoading && (
        <div role="status" aria-label={t('common.loading')} className="grid gap-2">
          <Skeleton className="h-16" />
          <Skeleton className="h-16" />
          <Skeleton className="h-16" />
        </div>
      )}
      {reply?.data.length === 0 && (
        <p className="rounded-lg border border-dashed border-line-strong px-4 py-8 text-center text-muted">
          {t(issuesOnly ? 'admin.aiActivity.noIssues' : 'admin.aiActivity.empty')}
        </p>
      )}
      {reply && reply.data.length > 0 && (
        <div className="overflow-hidden rounded-lg border border-line">
          <ol
            aria-busy={load.isFetching}
            className={`transition-opacity ${load.isFetching ? 'pointer-events-none opacity-60' : ''}`}
          >
            {reply.data.map((item) => (
              <AiActivityEntry
                key={item.id}
                workspaceId={workspaceId}
                item={item}
                isOpen={item.id === openId}
                onToggle={() => setOpen(item.id === openId ? null : { asked, id: item.id })}
              />
            ))}
          </ol>
          <PageBar
            page={page}
            pages={reply.totalPages}
            summary={t('admin.aiActivity.pagination', { page, pages: reply.totalPages, count: reply.total })}
            label={phrase(page, ' / ', reply.totalPages)}
            previous={t('common.previous')}
            next={t('common.next')}
            isLoading={load.isFetching}
            onChange={(next) => setAsked({ ...asked, page: next })}
          />
        </div>
      )}
    </section>
  )
}
