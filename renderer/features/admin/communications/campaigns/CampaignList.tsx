import { Megaphone, Plus } from 'lucide-react'
import {
  cancelCommsCampaign,
  retryCommsCampaign,
  type CampaignStatus,
  type CommunicationCampaign,
} from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { textFor, useText } from '../../../../core/i18n.ts'
import { phrase } from '../../../../core/names.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { useBusyIds } from '../../../../ui/behaviour/useBusyIds.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { EmptyState } from '../../../../ui/EmptyState.tsx'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { formatAdminDateTime } from '../../kit/format.ts'
import { AdminRetryBanner } from '../../kit/AdminRetryBanner.tsx'
import { useFailureNotice } from '../data/use-campaign-actions.ts'
import type { Communications } from '../data/use-communications.ts'
import { canWrite, COMMS_CHANNELS } from '../logic/campaign-draft.ts'

interface Props {
  communications: Communications
  /** Null for a new one. */
  onCompose(campaignId: string | null): void
}

const LOOKS: Record<CampaignStatus, BadgeVariant> = {
  draft: 'default',
  scheduled: 'accent',
  sending: 'accent',
  sent: 'success',
  partial: 'warning',
  failed: 'error',
  cancelled: 'default',
}
const CAN_RETRY = ['failed', 'partial']
const CAN_CANCEL = ['draft', 'scheduled', 'sending']

const CELL = 'h-12 px-4 py-2 align-middle'

export function CampaignList({ communications, onCompose }: Props) {
  const { campaigns, reload } = communications
  const t = useText()
  const { addNotification } = useNotifications()
  const tellFailure = useFailureNotice()
  const busy = useBusyIds()
  const all = campaigns.data ?? []

  const act = (id: string, work: (id: string) => Promise<void>, success: TextKey) => {
    if (busy.isBusy(id)) return
    void busy.during(id, async () => {
      try {
        await work(id)
        addNotification({ type: 'success', message: t(success) })
      } catch (failure) {
        tellFailure(failure)
      }
      // Its buttons stay locked until the list says how it stands now: an answer can get lost, too.
      await reload()
    })
  }
  const rowOf = (campaign: CommunicationCampaign) => {
    const { id, title, channels, status, scheduledAt } = campaign
    const isBusy = busy.isBusy(id)
    const name = title || t('admin.communications.list.untitled')
    const button = (label: string, onClick: () => void) => (
      <Button size="sm" variant="ghost" disabled={isBusy} aria-label={phrase(label, ': ', name)} onClick={onClick}>
        {label}
      </Button>
    )
    return (
      <tr key={id} className="border-t border-line">
        <td className={`${CELL} w-full max-w-0 min-w-48`}>
          <span className="block truncate font-medium">{name}</span>
        </td>
        <td className={`${CELL} whitespace-nowrap text-muted`}>
          {COMMS_CHANNELS.filter((channel) => channels.includes(channel))
            .map((channel) => t(`admin.communications.composer.${channel}`))
            .join(' · ')}
        </td>
        <td className={CELL}>
          <Badge variant={Object.hasOwn(LOOKS, status) ? LOOKS[status as CampaignStatus] : 'default'}>
            {textFor(`admin.communications.statuses.${status}`, status)}
          </Badge>
          {status === 'scheduled' && scheduledAt && (
            <span className="mt-1 block text-xs whitespace-nowrap text-muted">{formatAdminDateTime(scheduledAt)}</span>
          )}
        </td>
        <td className={`${CELL} text-right whitespace-nowrap`}>
          {isBusy && <Spinner />}
          {canWrite(campaign) && button(t('admin.communications.list.edit'), () => onCompose(id))}
          {CAN_RETRY.includes(status) &&
            button(t('admin.communications.list.retry'), () =>
              act(id, retryCommsCampaign, 'admin.communications.list.retryOk'),
            )}
          {CAN_CANCEL.includes(status) &&
            button(t('admin.communications.list.cancel'), () =>
              act(id, cancelCommsCampaign, 'admin.communications.list.cancelOk'),
            )}
        </td>
      </tr>
    )
  }
  return (
    <section aria-labelledby="communication-campaigns" className="grid gap-3">
      <div>
        <SectionHeading id="communication-campaigns" level={3} title={t('admin.communications.list.title')}>
          {all.length > 0 && (
            <Button size="sm" variant="secondary" onClick={() => onCompose(null)}>
              <Plus size={14} aria-hidden />
              {t('admin.communications.newCampaign')}
            </Button>
          )}
        </SectionHeading>
        <p className="text-xs leading-4.5 text-muted">{t('admin.communications.list.sectionHint')}</p>
      </div>
      <AdminRetryBanner load={campaigns} />
      {campaigns.isLoading && <PaneLoading rows={5} />}
      {campaigns.data && !all.length && (
        <EmptyState
          icon={<Megaphone size={20} aria-hidden />}
          title={t('admin.communications.list.empty')}
          description={t('admin.communications.list.emptyDesc')}
          action={<Button onClick={() => onCompose(null)}>{t('admin.communications.newCampaign')}</Button>}
        />
      )}
      {all.length > 0 && (
        <div className="overflow-x-auto rounded-lg border border-line bg-surface">
          <table className="w-full text-left">
            <thead className="text-xs text-muted">
              <tr>
                {(['colCampaign', 'colChannels', 'colStatus', 'colActions'] as const).map((column) => (
                  <th
                    key={column}
                    scope="col"
                    className={`px-4 py-2 font-medium ${column === 'colActions' ? 'text-right' : ''}`}
                  >
                    {t(`admin.communications.list.${column}`)}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>{all.map(rowOf)}</tbody>
          </table>
        </div>
      )}
    </section>
  )
}
