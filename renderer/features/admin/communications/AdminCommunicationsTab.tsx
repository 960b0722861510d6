/*
 * Switches between the overview of communications and the composer of one campaign, led by the
 * `campaign` value in the address. Opening a campaign sets that value, and the render then decides
 * from it and from the loaded list whether the composer may show. Otherwise the overview stands
 * there with unsaved campaigns, the list and the connections, all fed from one load.
 */
import { Plus, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useOpened } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { CampaignList } from './campaigns/CampaignList.tsx'
import { UnsavedCampaigns } from './campaigns/UnsavedCampaigns.tsx'
import { CampaignComposer } from './composer/CampaignComposer.tsx'
import { Connections } from './connections/Connections.tsx'
import { useCommunications } from './data/use-communications.ts'
import { canWrite } from './logic/campaign-draft.ts'

/** The address says which campaign is being written, so that "back" leads to the list. */
const NEW = 'new'

/** What the platform tells its people, and through which accounts. */
export default function AdminCommunicationsTab() {
  const t = useText()
  const communications = useCommunications()
  const { campaigns, connections, reload } = communications
  const { value: asked, open: openCampaign, close } = useOpened('campaign')
  // Null for a new campaign, for an unknown id and while the list is still loading. An address
  // with an id therefore shows the overview until the list has arrived.
  const campaign = campaigns.data?.find(({ id }) => id === asked) ?? null
  const canOpen = campaign !== null && canWrite(campaign)
  // What the list says by now closes no composer.
  const [composing, setComposing] = useState<string | null>(null)
  // Say the draft 'c1' is open and a reload reports it as sent: `canOpen` turns false, but
  // `composing` is still 'c1', so the composer stays. Opened afresh by its address, the same
  // campaign would lead to the overview.
  const isComposing = asked !== null && (asked === NEW || canOpen || asked === composing)
  const open = isComposing ? asked : null
  // Set while rendering, so React renders again at once with the new value. The comparison ends
  // this after one round; without it the render would repeat endlessly.
  if (open !== composing) setComposing(open)

  const compose = (id: string | null) => openCampaign(id ?? NEW)
  if (isComposing)
    return (
      <CampaignComposer
        key={asked}
        campaign={campaign}
        onBack={() => close()}
        onSaved={() => void campaigns.reload()}
      />
    )
  return (
    <AdminTabPage
      tools={
        <>
          <IconButton
            icon={<RefreshCw />}
            label={t('common.refresh')}
            disabled={campaigns.isFetching || connections.isFetching}
            onClick={() => void reload()}
          />
          <Button onClick={() => compose(null)}>
            <Plus size={16} aria-hidden />
            {t('admin.communications.newCampaign')}
          </Button>
        </>
      }
    >
      <UnsavedCampaigns campaigns={campaigns.data ?? []} onCompose={compose} />
      <CampaignList communications={communications} onCompose={compose} />
      <Connections communications={communications} />
    </AdminTabPage>
  )
}
