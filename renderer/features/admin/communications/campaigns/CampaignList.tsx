/*
 * Lists the campaigns with their channels and status and offers what each one's status allows.
 * Opening or editing hands the id to the parent, which shows the composer. Retrying and cancelling
 * only put the campaign and the act into the `asked` state, from which the questions below the
 * table take over, with `reload` to refresh the data. Loading, failure and an empty list each have
 * their own display.
 */
import { Ban, Megaphone, Pencil, RotateCw } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import type { CampaignStatus, CommunicationCampaign } from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { textFor, useText } from '../../../../core/i18n.ts'
import { phrase } from '../../../../core/names.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { EmptyState } from '../../../../ui/EmptyState.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Table, type Column } from '../../../../ui/rows/Table.tsx'
import { AdminRetryBanner } from '../../kit/AdminRetryBanner.tsx'
import { TwoLines } from '../../kit/AdminTable.tsx'
import { formatAdminDateTime } from '../../kit/format.ts'
import type { Communications } from '../data/use-communications.ts'
import { canWrite, COMMS_CHANNELS } from '../logic/campaign-draft.ts'
import { CampaignQuestions } from './CampaignQuestions.tsx'

interface Props {
  communications: Communications
  /** Null for a new one. */
  onCompose(campaignId: string | null): void
}

/**
 * Typed by the status, so a new status in the type has to get a look here before the code
 * compiles.
 */
const LOOKS: Record<CampaignStatus, BadgeVariant> = {
  draft: 'default',
  scheduled: 'accent',
  sending: 'accent',
  sent: 'success',
  partial: 'warning',
  failed: 'error',
  cancelled: 'default',
}
/**
 * What failed in whole or in part can be sent again. A campaign still being sent can be cancelled
 * but not retried, and a sent or cancelled one allows neither.
 */
const CAN_RETRY = ['failed', 'partial']
const CAN_CANCEL = ['draft', 'scheduled', 'sending']

/**
 * The box around the table gets a fixed height from these numbers, and the table gets the same row
 * height. 3 campaigns make 32 + 3 × 52 + 3 = 191 pixels; 25 count as 10 and make 555. If a row's
 * content outgrows its height, this number has to change with it.
 */
const ROW = 52
const HEAD = 32
const BORDERS = 3
/** More of them scroll in their own place. */
const IN_SIGHT = 10

function useColumns(): Column<CommunicationCampaign>[] {
  const t = useText()
  return [
    {
      id: 'campaign',
      title: t('admin.communications.list.colCampaign'),
      // `||` also catches an empty title, which a draft may well have.
      cell: ({ title }) => <span className="font-medium">{title || t('admin.communications.list.untitled')}</span>,
    },
    {
      id: 'channels',
      title: t('admin.communications.list.colChannels'),
      width: [150, 280],
      // Filters the known channels rather than the campaign's own, so they stand in the same order
      // in every row, whatever order the campaign has them in. A channel that isn't in
      // COMMS_CHANNELS doesn't show.
      cell: ({ channels }) =>
        COMMS_CHANNELS.filter((channel) => channels.includes(channel))
          .map((channel) => t(`admin.communications.composer.${channel}`))
          .join(' · '),
    },
    {
      id: 'status',
      title: t('admin.communications.list.colStatus'),
      width: [150, 200],
      cell({ status, scheduledAt }) {
        // The status comes from the cloud and may be one that the type doesn't list. It then gets
        // the default look and its raw name as text, instead of an undefined variant.
        const badge = (
          <Badge variant={Object.hasOwn(LOOKS, status) ? LOOKS[status as CampaignStatus] : 'default'}>
            {textFor(`admin.communications.statuses.${status}`, status)}
          </Badge>
        )
        // The time stands below the badge only while the campaign is waiting for it. A campaign
        // that has since been sent or cancelled may still carry a `scheduledAt`, which would
        // mislead here.
        return status === 'scheduled' && scheduledAt ? (
          <TwoLines first={badge} second={formatAdminDateTime(scheduledAt)} />
        ) : (
          badge
        )
      },
    },
  ]
}

export function CampaignList({ communications, onCompose }: Props) {
  const { campaigns, reload } = communications
  const t = useText()
  const { addNotification } = useNotifications()
  const columns = useColumns()
  // Null means that nothing is being asked. The type is taken from the questions' own prop, so the
  // two can't drift apart.
  const [asked, setAsked] = useState<ComponentProps<typeof CampaignQuestions>['asked']>(null)
  // Empty while loading and after a failure too. That is why the empty state also checks
  // `campaigns.data`: "no campaigns" may only be said once the cloud has answered.
  const all = campaigns.data ?? []
  // The same fallback as in the title column, so that the names read out for rows and buttons
  // match what is seen.
  const nameOf = ({ title }: CommunicationCampaign) => title || t('admin.communications.list.untitled')
  return (
    <section aria-labelledby="communication-campaigns" className="grid gap-3">
      <div>
        <SectionHeading id="communication-campaigns" level={3} title={t('admin.communications.list.title')} />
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
        <div
          className="overflow-hidden rounded-lg border border-line [--ground:var(--quillon-surface)]"
          style={{ height: HEAD + Math.min(all.length, IN_SIGHT) * ROW + BORDERS }}
        >
          <Table
            label={t('admin.communications.list.title')}
            rows={all}
            columns={columns}
            nameOf={nameOf}
            rowHeight={ROW}
            place="admin campaigns"
            onOpen={(campaign) =>
              canWrite(campaign)
                ? onCompose(campaign.id)
                : addNotification({ type: 'info', message: t('admin.communications.list.locked') })
            }
            actionsOf={(campaign) => {
              // Builds one of the row's buttons. The word picks the text, and `run` is called on a
              // press.
              const button = (
                word: 'edit' | 'retry' | 'cancel',
                icon: ComponentProps<typeof IconButton>['icon'],
                run: () => void,
              ) => {
                // The tooltip has the bare word, while the label adds the campaign's name: many
                // rows have the same button, and a screen reader would otherwise read them all
                // alike.
                const label = t(`admin.communications.list.${word}`)
                return (
                  <IconButton
                    size="sm"
                    icon={icon}
                    label={phrase(label, ': ', nameOf(campaign))}
                    tooltip={label}
                    onClick={run}
                  />
                )
              }
              // The conditions are independent, so a row may have several buttons or none. Edit
              // follows the same `canWrite` as opening the row, where a locked campaign gives a
              // notice instead.
              return (
                <>
                  {canWrite(campaign) && button('edit', <Pencil />, () => onCompose(campaign.id))}
                  {CAN_RETRY.includes(campaign.status) &&
                    button('retry', <RotateCw />, () => setAsked({ campaign, act: 'retry' }))}
                  {CAN_CANCEL.includes(campaign.status) &&
                    button('cancel', <Ban />, () => setAsked({ campaign, act: 'cancel' }))}
                </>
              )
            }}
          />
        </div>
      )}
      <CampaignQuestions asked={asked} reload={reload} onClose={() => setAsked(null)} />
    </section>
  )
}
