/*
 * Lists what administrators did, page by page, narrowed by action and by a range of dates. The tab
 * holds both filters and turns the range into moments; these serve as the key of the paged list
 * and as arguments of the request, so the two must change together. Entries keeps track of the one
 * row that is unfolded, and Entry draws a row, which opens only if it has meta to show.
 */
import { useState } from 'react'
import { listAdminAuditLog } from '../../../api/admin.ts'
import type { AuditLogEntry } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DateRangeField } from '../../../ui/dates/DateRangeField.tsx'
import type { DateRange } from '../../../ui/dates/RangeCalendar.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { AiActivityContentBlock } from '../ai-log/AiActivityParts.tsx'
import { AdminHeader } from '../kit/AdminHeader.tsx'
import { AdminStatusBadge } from '../kit/AdminStatusBadge.tsx'
import { formatAdminDateTime } from '../kit/format.ts'
import { PAGE_SIZE, usePagedList } from '../kit/paged-list.ts'
import { PagedPane } from '../kit/PagedPane.tsx'
import { momentsOf } from './audit-range.ts'

/**
 * Target types without an entry here are shown by their raw name.
 */
const TARGETS: Record<string, TextKey> = {
  user: 'admin.audit.targetUser',
  organization: 'admin.audit.targetOrganization',
  workspace: 'admin.audit.targetWorkspace',
  tool_proposal: 'admin.audit.targetToolProposal',
}

/**
 * The values are sent to the API as the action filter, in the order they are offered. The select
 * puts two more before them: the empty value for all actions, and delete_user, which is labelled
 * with its raw name.
 */
const ACTIONS = [
  ['reset_two_factor', 'admin.status.resetTwoFactor'],
  ['support_access_start', 'admin.status.supportAccessStart'],
  ['support_access_end', 'admin.status.supportAccessEnd'],
  ['agent_tool_proposal_created', 'admin.status.agentToolProposalCreated'],
  ['agent_tool_proposal_approved', 'admin.status.agentToolProposalApproved'],
  ['agent_tool_proposal_rejected', 'admin.status.agentToolProposalRejected'],
  ['agent_tool_proposal_executed', 'admin.status.agentToolProposalExecuted'],
] as const

/**
 * Shared by the heads and the rows, which keeps them aligned. There are five tracks but four
 * cells: the last one is for the fold mark and stays empty in the heads and in rows that cannot
 * open.
 */
const COLUMNS = 'grid grid-cols-[9.5rem_minmax(0,1fr)_minmax(0,1.2fr)_minmax(0,1fr)_1.25rem] items-center gap-3 px-4'
/**
 * Shortens the id of a target to its first eight characters, enough to tell rows apart at a glance
 * but not a full id.
 */
const ID_LENGTH = 8

interface EntryProps {
  entry: AuditLogEntry
  isOpen: boolean
  onToggle(): void
}

function Entry({ entry, isOpen, onToggle }: EntryProps) {
  const t = useText()
  const { action, createdAt, adminName, targetType, targetId, meta } = entry
  // Checks own keys, so that a type named like an inherited property of objects is not taken for a
  // text key.
  const target = Object.hasOwn(TARGETS, targetType) ? t(TARGETS[targetType]!) : targetType
  // Built once for both shapes of a row, the plain one and the button. An entry without an admin
  // name gets the text for a deleted admin instead of a blank cell.
  const cells = (
    <>
      <span className="text-muted tabular-nums">{formatAdminDateTime(createdAt)}</span>
      <span className="truncate">{adminName ?? t('admin.audit.deletedAdmin')}</span>
      <span className="min-w-0">
        <AdminStatusBadge status={action} />
      </span>
      <span className="truncate text-muted">
        {target} #{targetId?.slice(0, ID_LENGTH)}
      </span>
    </>
  )
  const shape = `${COLUMNS} min-h-11 w-full py-1.5 text-left leading-4.5`
  // Without meta there is nothing to unfold, so the row is no button and takes no focus.
  if (!meta)
    return (
      <li className="border-b border-line">
        <div className={shape}>{cells}</div>
      </li>
    )
  return (
    <li className="border-b border-line">
      <button
        type="button"
        aria-expanded={isOpen}
        className={`${shape} -outline-offset-2 transition hover:bg-hover`}
        onClick={onToggle}
      >
        {cells}
        <FoldMark isOpen={isOpen} />
      </button>
      {isOpen && (
        <div className="px-4 pb-3">
          <AiActivityContentBlock label="" value={meta} />
        </div>
      )}
    </li>
  )
}

function Entries({ entries, place }: { entries: readonly AuditLogEntry[]; place: string }) {
  const t = useText()
  // Holds a single id, so opening one row closes another; a click on the open row sets it back to
  // null.
  const [openId, setOpenId] = useState<string | null>(null)
  return (
    <ScrollArea place={place}>
      <div
        aria-hidden
        className={`${COLUMNS} sticky top-0 min-h-9 border-b border-line bg-page text-xs font-medium text-muted`}
      >
        <span className="truncate">{t('admin.audit.date')}</span>
        <span className="truncate">{t('admin.audit.admin')}</span>
        <span className="truncate">{t('admin.audit.action')}</span>
        <span className="truncate">{t('admin.audit.target')}</span>
      </div>
      <ul aria-label={t('admin.nav.auditLog')}>
        {entries.map((entry) => (
          <Entry
            key={entry.id}
            entry={entry}
            isOpen={entry.id === openId}
            onToggle={() => setOpenId(entry.id === openId ? null : entry.id)}
          />
        ))}
      </ul>
    </ScrollArea>
  )
}

/** What administrators of the platform did, and to whom. */
export default function AdminAuditLogTab() {
  const t = useText()
  // Empty means all actions. It is turned into undefined for the request, as are empty moments, so
  // that no blank filter is passed on.
  const [action, setAction] = useState('')
  const [range, setRange] = useState<DateRange>({ startDate: null, dueDate: null })
  const { from, to } = momentsOf(range)
  // The second argument names the filters the list depends on. A filter used in the request but
  // missing there would not be told apart from the previous one. Entries is keyed by list.place,
  // so a new place mounts it afresh and no row stays unfolded from the one before.
  const list = usePagedList(
    'audit-log',
    { action, from, to },
    (page) => listAdminAuditLog(page, PAGE_SIZE, action || undefined, from || undefined, to || undefined),
    'api.admin.fetchAuditLogError',
  )
  return (
    <>
      <AdminHeader />
      <Toolbar>
        <SelectField
          triggerClassName="quillon-input quillon-input-compact"
          className="w-60"
          ariaLabel={t('admin.audit.actionPlaceholder')}
          value={action}
          options={[
            { value: '', label: t('admin.audit.filterAll') },
            { value: 'delete_user', label: 'delete_user' },
            ...ACTIONS.map(([value, label]) => ({ value, label: t(label) })),
          ]}
          onChange={setAction}
        />
        <DateRangeField
          {...range}
          size="compact"
          placeholder={t('admin.audit.periodPlaceholder')}
          onChange={setRange}
        />
      </Toolbar>
      <PagedPane list={list} empty={{ title: t('admin.audit.emptyTitle') }} pagination="admin.audit.pagination">
        {(entries) => <Entries key={list.place} entries={entries} place={list.place} />}
      </PagedPane>
    </>
  )
}
