/*
 * Shows the platform's alerts as cards that unfold into the records concerned. The tab loads them
 * and puts the critical ones first, each card keeps for itself whether it is open, and a click on
 * a record opens the panel of the user, workspace or organization that it leads to. The order, the
 * urgency and the target are worked out by plain functions in `alerts.ts`, which leaves only
 * drawing and clicks here.
 */
import { ArrowRight, CircleCheck, OctagonAlert, TriangleAlert } from 'lucide-react'
import { useId, useState } from 'react'
import { listAdminAlerts } from '../../../api/admin.ts'
import type { AdminAlert } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { formatAdminCount } from '../kit/format.ts'
import { ADMIN_ALERT_TYPE_LABELS, inOrder, isCritical, targetOf } from './alerts.ts'

/**
 * Records listed per card; the rest is only counted.
 */
const SHOWN = 10

type Item = AdminAlert['items'][number]

/**
 * Gives back a function for the click handlers, since the hook itself may only be called while
 * rendering.
 */
function useOpenTarget() {
  const panels = useOpenPanels()
  return (alert: AdminAlert, item: Item) => {
    // A record that names its own target wins over the type of the alert. Without one, an
    // `unverified_email` record opens the user with the record's id, and a record of another type
    // opens the organization.
    const { type, id } = targetOf(alert.type, item)
    if (type === 'user') panels.replaceByUser(id)
    else if (type === 'workspace') panels.replaceByWorkspace(id)
    else panels.replaceByOrganization(id)
  }
}

/**
 * The rows of an unfolded card. Of 13 records it lists 10 and adds a line that counts the other 3;
 * with exactly 10 there is no such line.
 */
function Items({ alert }: { alert: AdminAlert }) {
  const t = useText()
  const openTarget = useOpenTarget()
  const { items } = alert
  return (
    <ul className="border-t border-line p-2">
      {items.slice(0, SHOWN).map((item) => (
        <li key={item.id}>
          <button
            type="button"
            className="flex min-h-9 w-full items-center gap-3 rounded-sm px-2 py-1.5 text-left leading-4.5 transition hover:bg-hover"
            onClick={() => openTarget(alert, item)}
          >
            <span className="min-w-0 flex-1 truncate font-medium">{item.name}</span>
            <span className="max-w-1/2 truncate text-right text-xs text-muted">{item.detail}</span>
            <ArrowRight size={14} aria-hidden className="shrink-0 text-faint" />
          </button>
        </li>
      ))}
      {items.length > SHOWN && (
        <li className="px-2 py-1.5 text-xs text-muted">
          {t('admin.alerts.moreItems', { count: items.length - SHOWN })}
        </li>
      )}
    </ul>
  )
}

/**
 * `at` is the place in the list and only delays the entrance: the first card starts at once, the
 * third after 120 ms.
 */
function AlertCard({ alert, at }: { alert: AdminAlert; at: number }) {
  const t = useText()
  const itemsId = useId()
  const [isOpen, setOpen] = useState(false)
  const isUrgent = isCritical(alert)
  const Icon = isUrgent ? OctagonAlert : TriangleAlert
  // The type comes from the cloud and may be unknown here. A plain lookup would also find what
  // each object inherits, such as `constructor`, and pass that on as a text key; the check for an
  // own key avoids it. A type without a label is shown as it is.
  const label = Object.hasOwn(ADMIN_ALERT_TYPE_LABELS, alert.type) ? ADMIN_ALERT_TYPE_LABELS[alert.type] : undefined
  // An alert may have a count but no records; unfolded, it draws no empty list. `aria-controls`
  // follows the same condition, so it never names an element that is not there.
  const showsItems = isOpen && alert.items.length > 0
  return (
    <section
      style={{ animationDelay: `${at * 60}ms` }}
      className={`animate-fade-up overflow-hidden rounded-lg border bg-surface ${isUrgent ? 'border-error/40' : 'border-warning/40'}`}
    >
      <h3>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={showsItems ? itemsId : undefined}
          className="flex min-h-13 w-full items-center gap-3 px-4 py-2.5 text-left -outline-offset-2 transition hover:bg-hover"
          onClick={() => setOpen(!isOpen)}
        >
          <span className={`relative ${isUrgent ? 'text-error' : 'text-warning'}`}>
            <Icon size={18} aria-hidden />
            {isUrgent && (
              <span className="absolute -top-0.5 -right-0.5 size-1.5 rounded-full bg-error motion-safe:animate-pulse" />
            )}
          </span>
          <span className="min-w-0 flex-1 truncate font-semibold">{label ? t(label) : alert.type}</span>
          <HueBadge hue={isUrgent ? 'rose' : 'amber'}>{formatAdminCount(alert.count)}</HueBadge>
          <FoldMark isOpen={isOpen} />
        </button>
      </h3>
      {showsItems && (
        <div id={itemsId}>
          <Items alert={alert} />
        </div>
      )}
    </section>
  )
}

/** What the platform's operators have to look after. */
export default function AdminAlertsTab() {
  const t = useText()
  const load = useAdminLoad(['alerts'], listAdminAlerts, 'api.admin.fetchAlertsError')
  // Stays undefined without data, which is not the same as an empty list: only a reply with no
  // alerts may say that all is clear, not a load that is under way or has failed.
  const alerts = load.data && inOrder(load.data.alerts)
  return (
    <AdminTabPage>
      <div className="grid gap-3">
        <AdminRetryBanner load={load} />
        {load.isLoading && [0, 1, 2].map((card) => <Skeleton key={card} className="h-13 rounded-lg!" />)}
        {alerts?.map((alert, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- the cloud may send two of a kind
          <AlertCard key={`${alert.type}-${at}`} alert={alert} at={at} />
        ))}
        {alerts?.length === 0 && (
          <div className="pt-16">
            <PaneEmpty
              icon={<CircleCheck aria-hidden className="text-success" />}
              title={t('admin.alerts.allClear')}
              description={t('admin.alerts.noAlerts')}
            />
          </div>
        )}
      </div>
    </AdminTabPage>
  )
}
