/*
 * Shows an account's recent actions as a list of at most `MOST_SHOWN` entries. `UserActivity` cuts
 * the list and wraps it in a section; each item picks its icon and wording by type and opens the
 * organization it happened in, if it has one.
 */
import { Activity, CircleDot } from 'lucide-react'
import type { AdminUserDetail } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useOpenPanels } from '../data/open-panels.ts'
import { formatAdminDateTime } from '../kit/format.ts'
import { PanelSection } from '../kit/PanelParts.tsx'

const ADMIN_USER_ACTIVITY_LABELS: Record<string, TextKey> = {
  card_created: 'admin.userDetail.actCardCreated',
  card_updated: 'admin.userDetail.actCardUpdated',
  card_completed: 'admin.userDetail.actCardCompleted',
  comment_created: 'admin.userDetail.actCommentCreated',
  document_created: 'admin.userDetail.actDocumentCreated',
  document_updated: 'admin.userDetail.actDocumentUpdated',
}
/**
 * These types get the `Activity` icon; the rest, `card_completed` and unknown types among them,
 * get `CircleDot`.
 */
const MADE = new Set(['card_created', 'card_updated', 'comment_created', 'document_created'])
const MOST_SHOWN = 20

type Item = AdminUserDetail['recentActivity'][number]

function AdminUserActivityItem({ type, projectName, organizationId, createdAt }: Item) {
  const t = useText()
  const { openOrganizationOfUser } = useOpenPanels()
  const Icon = MADE.has(type) ? Activity : CircleDot
  // An unknown type is shown as its raw name. `hasOwn` matters because a plain lookup of a type
  // such as `constructor` would find an inherited member and hand that to `t`.
  const said = Object.hasOwn(ADMIN_USER_ACTIVITY_LABELS, type) ? t(ADMIN_USER_ACTIVITY_LABELS[type]!) : type
  const words = (
    <>
      <Icon size={14} aria-hidden className="mt-0.5 shrink-0 text-faint" />
      <span className="min-w-0 leading-4.5">
        <span className="block truncate">
          {said}
          {projectName && <span className="text-muted"> {t('admin.userDetail.inProject', { name: projectName })}</span>}
        </span>
        <span className="block text-xs text-muted tabular-nums">{formatAdminDateTime(createdAt)}</span>
      </span>
    </>
  )
  // The negative margin and the extra 16px cancel the padding of 8px on both sides, so the text
  // lines up with the section while the hover background reaches beyond it.
  const shape = '-mx-2 flex w-[calc(100%+16px)] items-start gap-2.5 rounded-sm px-2 py-1.5 text-left'
  // Without an organization there is nowhere to go, so the same shape is drawn as plain text
  // instead of a button.
  if (!organizationId) return <div className={shape}>{words}</div>
  return (
    <button
      type="button"
      className={`${shape} transition hover:bg-hover`}
      onClick={() => openOrganizationOfUser(organizationId)}
    >
      <span className="sr-only">
        {t('admin.userDetail.openActivityOrganizationAria', { project: projectName || type })}:{' '}
      </span>
      {words}
    </button>
  )
}

/** What somebody did last. */
export function UserActivity({ activity }: { activity: readonly Item[] }) {
  const t = useText()
  if (activity.length === 0) return null
  // Takes the entries in the order they arrive, without sorting: of 35, the first 20 are shown.
  return (
    <PanelSection title={t('admin.userDetail.recentActivity')}>
      <ol>
        {activity.slice(0, MOST_SHOWN).map((item) => (
          <li key={item.id}>
            <AdminUserActivityItem {...item} />
          </li>
        ))}
      </ol>
    </PanelSection>
  )
}
