/*
 * Edits the filters that decide who gets the mail: two dates of account creation and the number of
 * days within which somebody was active. Each change goes straight into the shared draft through
 * `edit`. The count is made only when the button is pressed, and it is hidden and can't be asked
 * for while the number of days is unusable. That state is held by the parent and reported through
 * `onWrong`.
 */
import { Users } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { DatePicker } from '../../../../ui/dates/DatePicker.tsx'
import { NumberField } from '../../../../ui/fields/NumberField.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import type { AudienceCount } from '../data/use-audience-count.ts'
import type { EditCampaign } from '../data/use-campaign-draft.ts'
import type { CampaignDraft } from '../logic/campaign-draft.ts'
import { ComposerCard } from './ComposerCard.tsx'

interface Props {
  draft: CampaignDraft
  edit: EditCampaign
  audience: AudienceCount
  /**
   * True while the days field holds something that isn't a usable number, so the draft still has
   * the last good value.
   */
  isWrong: boolean
  onWrong(isWrong: boolean): void
}

/** Who gets the e-mail. */
export function AudienceSection({ draft, edit, audience, isWrong, onWrong }: Props) {
  const t = useText()
  // Merges into the draft as it is when the edit runs, not the one this render was given, so two
  // quick changes don't undo each other.
  const set = (changes: Partial<CampaignDraft>) => edit((now) => ({ ...now, ...changes }))
  const setDays = (activeWithinDays: number | null) => set({ activeWithinDays })
  return (
    <ComposerCard
      title={t('admin.communications.composer.audience')}
      hint={t('admin.communications.composer.audienceHint')}
      icon={<Users aria-hidden />}
    >
      <DatePicker
        label={t('admin.communications.composer.createdAfter')}
        value={draft.createdAfter}
        onChange={(createdAfter) => set({ createdAfter })}
      />
      <DatePicker
        label={t('admin.communications.composer.createdBefore')}
        value={draft.createdBefore}
        onChange={(createdBefore) => set({ createdBefore })}
      />
      <NumberField
        mayBeEmpty
        isWhole
        min={1}
        label={t('admin.communications.composer.activeWithinDays')}
        value={draft.activeWithinDays}
        onChange={setDays}
        // What counts is what stands in the field, also before it is left.
        onType={(days) => {
          // Undefined means unusable input, which is different from null, the draft's value for no
          // limit on activity.
          onWrong(days === undefined)
          // Unusable input leaves the draft alone, and an equal value causes no needless edit.
          // With 30 in the draft, typing on to 300 sets 300, while input that can't be used keeps
          // 30 and only marks the field as wrong.
          if (days !== undefined && days !== draft.activeWithinDays) setDays(days)
        }}
      />
      <div className="flex min-h-7 flex-wrap items-center gap-3">
        <Button
          variant="secondary"
          size="sm"
          disabled={audience.isCounting || isWrong}
          onClick={() => void audience.count()}
        >
          {audience.isCounting && <Spinner />}
          {t('admin.communications.composer.previewAudience')}
        </Button>
        <span role="status" className="font-semibold tabular-nums">
          {audience.total !== undefined &&
            !isWrong &&
            t('admin.communications.composer.audienceCount', { count: audience.total })}
        </span>
      </div>
    </ComposerCard>
  )
}
