/*
 * Shows one error in two layers. The upper one (marks, message, place, figures, decisions) needs
 * only what a list row carries, so it can stand while the full record is still loading; the lower
 * one (note, whom it reached, occurrences) waits for that record. `useErrorIssue` gives the panel
 * both the loaded record and the ways to change it: `setStatus` goes to the status buttons,
 * `readNote` and `saveNote` to the note editor. A failed load shows the retry banner only where no
 * record is there to show.
 */
import { CircleCheck, EyeOff, RotateCcw } from 'lucide-react'
import { useState } from 'react'
import type { AdminErrorIssue, AdminErrorIssueDetail } from '../../../api/error-issues.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { PanelRow, PanelSection } from '../kit/PanelParts.tsx'
import { RowsInSteps } from '../kit/RowsInSteps.tsx'
import { AdminErrorIssueNoteEditor } from './AdminErrorIssueNoteEditor.tsx'
import { AdminErrorOccurrenceRow } from './AdminErrorOccurrenceRow.tsx'
import { useErrorIssue, type ErrorIssueRecord } from './data.ts'
import { ErrorMarks } from './ErrorMarks.tsx'
import { adminPersonName } from './vocabulary.ts'

/**
 * Each entry is the status to set, its label and its icon. The order is that of the buttons, and
 * `StatusActions` relies on 'resolved' being first: an open error gets resolve (primary) and
 * ignore, a resolved one gets ignore and reopen, both secondary.
 */
const ACTIONS = [
  ['resolved', 'admin.errors.markResolved', <CircleCheck key="resolved" size={14} aria-hidden />],
  ['ignored', 'admin.errors.ignore', <EyeOff key="ignored" size={14} aria-hidden />],
  ['open', 'admin.errors.reopen', <RotateCcw key="open" size={14} aria-hidden />],
] as const

/** What can be decided about an error: whatever it isn't yet. */
function StatusActions({ status, onChange }: { status: string; onChange: ErrorIssueRecord['setStatus'] }) {
  const t = useText()
  // The status that is being stored, or null. While it is set all buttons are disabled, so a
  // second decision can't start before the first has ended, and the spinner stands on the button
  // that was pressed.
  const [target, setTarget] = useState<string | null>(null)
  const [error, setError] = useState('')
  // Failures end here as a message below the buttons, so the promise doesn't reject and the click
  // handler may drop it. The message of an earlier try is cleared before the new one starts.
  const apply = async (next: string) => {
    setTarget(next)
    setError('')
    try {
      await onChange(next)
    } catch (failure) {
      setError(safeErrorMessage(failure, t('admin.errors.updateError')))
    }
    // Runs after success and failure alike, because the catch above swallows the error; without it
    // the buttons would stay disabled.
    setTarget(null)
  }
  return (
    <div className="grid gap-2">
      <div className="flex flex-wrap gap-2">
        {ACTIONS.filter(([next]) => next !== status).map(([next, label, icon], at) => (
          <Button
            key={next}
            size="sm"
            variant={at === 0 && next === 'resolved' ? 'primary' : 'secondary'}
            disabled={target !== null}
            onClick={() => void apply(next)}
          >
            {target === next ? <Spinner /> : icon}
            {t(label)}
          </Button>
        ))}
      </div>
      <p className="text-xs leading-4.5 text-muted">
        {t(status === 'ignored' ? 'admin.errors.ignoredHint' : 'admin.errors.resolveHint')}
      </p>
      {error && (
        <p role="alert" className="text-xs leading-4.5 text-error">
          {error}
        </p>
      )}
    </div>
  )
}

/**
 * Takes the counts and times from `issue`, which may still be the list's row, and only who
 * resolved it from `detail`, which is undefined until the record has loaded.
 */
function Figures({ issue, detail }: { issue: AdminErrorIssue; detail: AdminErrorIssueDetail | undefined }) {
  const t = useText()
  const now = useNow('minute')
  const seen = t('admin.errors.seenRange', {
    first: formatDateTime(issue.firstSeenAt),
    last: formatTimeAgo(issue.lastSeenAt, now),
  })
  // Becomes a falsy value unless the error is resolved and the loaded record has a date for it.
  // The line below filters that out, so an open error shows the seen range alone, without a
  // dangling dot.
  const resolved =
    issue.status === 'resolved' &&
    detail?.resolvedAt &&
    t('admin.errors.resolvedBy', {
      date: formatDateTime(detail.resolvedAt),
      name: adminPersonName(detail.resolvedBy, t('admin.errors.unknownPerson')),
    })
  return (
    <div className="grid gap-2">
      <div className="grid grid-cols-3 gap-2">
        <AdminStatCard label={t('admin.errors.occurrences')} value={issue.occurrenceCount} />
        <AdminStatCard label={t('admin.errors.affectedUsers')} value={issue.affectedUserCount} />
        <AdminStatCard label={t('admin.errors.affectedWorkspaces')} value={issue.affectedWorkspaceCount} />
      </div>
      <p className="text-xs leading-4.5 text-muted">{[seen, resolved].filter(Boolean).join(' · ')}</p>
    </div>
  )
}

interface ReachedProps<Row> {
  title: string
  rows: readonly Row[]
  nameOf(row: Row): string
  onOpen(row: Row): void
}

/**
 * Renders nothing at all for an empty list, not even a wrapper. The grid in `Detail` depends on
 * that: it hides itself when both lists are empty and lets a single one take the full width.
 */
const Reached = <Row extends { id: string }>({ title, rows, nameOf, onOpen }: ReachedProps<Row>) =>
  rows.length > 0 && (
    <PanelSection title={title}>
      <RowsInSteps rows={rows} first={20}>
        {(row) => (
          <PanelRow key={row.id} onOpen={() => onOpen(row)}>
            <span className="truncate">{nameOf(row)}</span>
          </PanelRow>
        )}
      </RowsInSteps>
    </PanelSection>
  )

/** What only the record itself knows. */
function Detail({ issue, record }: { issue: AdminErrorIssueDetail; record: ErrorIssueRecord }) {
  const t = useText()
  const panels = useOpenPanels()
  // A workspace without a name counts as deleted in its label, but its row still opens by id, with
  // undefined in place of the missing name. The note editor is keyed by the issue's id, so a draft
  // can't carry over to another error.
  const { events, affectedWorkspaces, affectedUsers } = issue
  return (
    <>
      <AdminErrorIssueNoteEditor key={issue.id} issue={issue} onRead={record.readNote} onSave={record.saveNote} />
      <div className="grid items-start gap-4 empty:hidden sm:grid-cols-2 sm:[&>:only-child]:col-span-2">
        <Reached
          title={t('admin.errors.affectedWorkspaces')}
          rows={affectedWorkspaces}
          nameOf={({ name }) => name ?? t('admin.errors.deletedWorkspace')}
          onOpen={({ id, name }) => panels.openWorkspace(id, name ?? undefined)}
        />
        <Reached
          title={t('admin.errors.affectedUsers')}
          rows={affectedUsers}
          nameOf={(person) => adminPersonName(person, t('admin.errors.unknownPerson'))}
          onOpen={({ id }) => panels.openUser(id)}
        />
      </div>
      <section>
        <h3 className="pb-2 font-semibold">{t('admin.errors.recentOccurrences', { count: events.length })}</h3>
        {events.length === 0 && <p className="text-muted">{t('admin.errors.noOccurrenceKept')}</p>}
        <ul>
          {events.map((occurrence) => (
            <AdminErrorOccurrenceRow key={occurrence.id} occurrence={occurrence} sampleMessage={issue.sampleMessage} />
          ))}
        </ul>
      </section>
    </>
  )
}

/** One error: whom it reached, what is known of it, and what was decided. What its row in the list says is there at once. */
export default function AdminErrorIssuePanel({ id, data: listed }: PanelProps<AdminErrorIssue>) {
  const t = useText()
  const record = useErrorIssue(id)
  const { data: detail, error } = record
  // The loaded record wins over the row from the list as soon as it is there. Both may be missing,
  // when the panel was opened without a row and nothing has loaded yet; then only the header and
  // the loading or retry state show.
  const issue = detail ?? listed
  const { toolId, route } = issue ?? {}
  return (
    <div className="grid gap-4">
      <PanelHeader title={t('admin.errors.detailTitle')} />
      {issue && (
        <>
          <ErrorMarks issue={issue} />
          <p className="rounded-lg border border-line bg-floor px-3 py-2.5 leading-5 wrap-anywhere whitespace-pre-wrap select-text">
            {issue.sampleMessage}
          </p>
          {(toolId || route) && (
            <p className="text-xs leading-4.5 wrap-anywhere text-muted">
              {toolId && `${t('admin.errors.tool')} `}
              <span className="font-mono select-text">{[toolId, route].filter(Boolean).join(' · ')}</span>
            </p>
          )}
          <Figures issue={issue} detail={detail} />
          <StatusActions status={issue.status} onChange={record.setStatus} />
        </>
      )}
      {detail ? (
        <Detail issue={detail} record={record} />
      ) : error ? (
        <AdminRetryBanner load={record} />
      ) : (
        <PanelLoading />
      )}
    </div>
  )
}
