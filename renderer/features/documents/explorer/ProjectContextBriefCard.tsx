/*
 * Shows the state of the project brief in one row: its title, status, quality and last sync. A
 * click opens the document where there is one and otherwise asks for a refresh; with neither
 * possible the row is plain text. The refresh button lies over the row as a sibling and is there
 * only when onRefresh is given.
 */
import { BookOpenText, RefreshCw } from 'lucide-react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { ProjectBrief } from './useProjectBrief.ts'

type Look = readonly [label: TextKey, tone: string]

/**
 * Partial, since the status is looked up as plain text: the type makes the lookup admit undefined,
 * and a status not listed falls back to "missing" below.
 */
const STATUSES: Partial<Record<string, Look>> = {
  fresh: ['projectContextBrief.statusFresh', 'text-success'],
  stale: ['projectContextBrief.statusStale', 'text-warning'],
  refreshing: ['projectContextBrief.statusRefreshing', 'text-accent-text'],
  failed: ['projectContextBrief.statusFailed', 'text-error'],
}
/**
 * A quality not listed here reads as empty.
 */
const QUALITIES: Partial<Record<string, TextKey>> = {
  useful: 'projectContextBrief.qualityUseful',
  sparse: 'projectContextBrief.qualitySparse',
}

interface Props {
  brief: ProjectBrief
  document: Document | undefined
  isCurrent: boolean
  onOpen(document: Document): void
  /** Absent for who may not ask for it. */
  onRefresh: (() => void) | undefined
}

/** What agents read first, above the documents of people. */
export function ProjectContextBriefCard({
  brief: { brief, status, isRefreshing },
  document,
  isCurrent,
  onOpen,
  onRefresh,
}: Props) {
  const t = useText()
  const title = document?.title || t('projectContextBrief.title')
  // A running refresh outranks the stored status: a failed brief being refreshed reads
  // "refreshing", not "failed".
  const [label, tone] = STATUSES[isRefreshing ? 'refreshing' : status] ?? [
    'projectContextBrief.statusMissing',
    'text-warning',
  ]
  // Undefined when there is no document and no right to refresh; the markup below then draws a div
  // in place of a button that would do nothing.
  const open = document ? () => onOpen(document) : onRefresh
  // Quality is held back during a refresh and after a failure, even where an older brief exists.
  // The sync date stays in both cases, and reads "never" without a brief or without a date.
  const words = (
    <>
      <BookOpenText size={16} aria-hidden className="mt-0.5 shrink-0 text-muted" />
      <span className="min-w-0 flex-1">
        <span className="block truncate leading-5">{title}</span>
        <span className="flex gap-1 text-xs leading-4 whitespace-nowrap text-muted">
          <span className={tone}>{t(label)}</span>
          {!isRefreshing && status !== 'failed' && brief && (
            <Tooltip
              text={t('projectContextBrief.qualityTooltip', { refs: brief.referenceCount, topics: brief.topicCount })}
            >
              {`· ${t(QUALITIES[brief.quality] ?? 'projectContextBrief.qualityEmpty')}`}
            </Tooltip>
          )}
          <span className="truncate">
            {`· ${
              brief?.lastSyncedAt
                ? t('projectContextBrief.syncedAt', { date: formatDate(brief.lastSyncedAt) })
                : t('projectContextBrief.syncedNever')
            }`}
          </span>
        </span>
      </span>
    </>
  )
  // The row is disabled only when its click would ask for a refresh that is already running; an
  // existing document can still be opened meanwhile. The pr-10 keeps the text clear of the refresh
  // button laid over the right edge.
  return (
    <div className="relative shrink-0 px-2 pt-1">
      {open ? (
        <button
          type="button"
          aria-current={isCurrent || undefined}
          disabled={!document && isRefreshing}
          onClick={open}
          className={`flex w-full items-start gap-2.5 rounded-md px-2.5 py-1.5 text-left transition hover:bg-hover aria-[current]:bg-press ${onRefresh ? 'pr-10' : ''}`}
        >
          {words}
        </button>
      ) : (
        <div className="flex items-start gap-2.5 px-2.5 py-1.5">{words}</div>
      )}
      {onRefresh && (
        <div className="absolute top-2.5 right-4">
          <IconButton
            size="sm"
            icon={<RefreshCw className={isRefreshing ? 'motion-safe:animate-spin' : ''} />}
            label={t('projectContextBrief.refresh')}
            disabled={isRefreshing}
            onClick={onRefresh}
          />
        </div>
      )}
    </div>
  )
}
