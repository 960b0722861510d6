/*
 * Lets an administrator set the day and the time of a campaign's draft in two fields. Both write
 * through `edit` with a function of the newest draft, so changing one keeps what the other has
 * just written. `scheduleTimeOf` turns the two into one moment, which is shown below them in
 * words.
 */
import { CalendarClock } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { DatePicker } from '../../../../ui/dates/DatePicker.tsx'
import { formatAdminDateTime } from '../../kit/format.ts'
import type { EditCampaign } from '../data/use-campaign-draft.ts'
import { scheduleTimeOf, type CampaignDraft } from '../logic/campaign-draft.ts'
import { ComposerCard } from './ComposerCard.tsx'
import { TimeField } from './TimeField.tsx'

interface Props {
  draft: CampaignDraft
  edit: EditCampaign
}

/** When it goes out, if not at once. Day and time are those of UTC, and what that is here stands below. */
export function ScheduleSection({ draft, edit }: Props) {
  const t = useText()
  // Worked out from the draft at each render and not kept in state, so the line below can't lag
  // behind the fields. Where it is empty, that line is left out.
  const time = scheduleTimeOf(draft)
  return (
    <ComposerCard
      title={t('admin.communications.composer.schedule')}
      hint={t('admin.communications.composer.scheduleHint')}
      icon={<CalendarClock aria-hidden />}
    >
      <DatePicker
        label={t('admin.communications.composer.scheduleAt')}
        value={draft.scheduleDate}
        onChange={(scheduleDate) => edit((now) => ({ ...now, scheduleDate }))}
      />
      <TimeField
        label={t('admin.communications.composer.scheduleTime')}
        value={draft.scheduleTime}
        onChange={(scheduleTime) => edit((now) => ({ ...now, scheduleTime }))}
      />
      {time && (
        <p role="status" className="text-xs leading-4.5 text-muted">
          {t('admin.communications.composer.scheduleLocal', { time: formatAdminDateTime(time) })}
        </p>
      )}
    </ComposerCard>
  )
}
