/*
 * Shows a callout for each campaign whose text is still kept locally, with a button that opens it
 * in the composer. The kept texts are read again on each render, and a campaign without one is
 * left out.
 */
import type { CommunicationCampaign } from '../../../../api/admin-communications.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { readKeptCampaign } from '../data/kept-campaigns.ts'
import { canWrite } from '../logic/campaign-draft.ts'

interface Props {
  campaigns: readonly CommunicationCampaign[]
  onCompose(campaignId: string | null): void
}

/** Leads back to texts that were left without being saved. */
export function UnsavedCampaigns({ campaigns, onCompose }: Props) {
  const t = useText()
  const open = campaigns.filter(canWrite).map(({ id }) => id)
  // Null stands for a new campaign that has no id yet, so its text is looked up first. A title of
  // nothing but spaces is trimmed to an empty one and shows as untitled.
  const unsaved = [null, ...open].flatMap((id) => {
    const kept = readKeptCampaign(id)
    return kept ? [{ id, title: kept.draft.draft.title.trim() }] : []
  })
  return unsaved.map(({ id, title }) => (
    <Callout
      key={id}
      action={
        <Button size="sm" variant="secondary" onClick={() => onCompose(id)}>
          {t('admin.communications.unsavedContinue')}
        </Button>
      }
    >
      {t('admin.communications.unsaved', { title: title || t('admin.communications.list.untitled') })}
    </Callout>
  ))
}
