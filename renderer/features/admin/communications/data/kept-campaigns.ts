import { forgetForm, keepForm, readKeptForm } from '../../../../ui/forms/kept-form.ts'
import { draftOf, type CampaignDraft } from '../logic/campaign-draft.ts'

/** What was typed into the composer and not saved, on this computer: by campaign, and one that is new. */
const nameOf = (campaignId: string | null) => `campaign:${campaignId ?? 'new'}`

interface Kept {
  draft: CampaignDraft
  /** Tells a new campaign from the next new one. */
  origin: string
}

const sample = (): Kept => ({ draft: draftOf(null), origin: '' })

export const keyOf = (draft: CampaignDraft) => JSON.stringify(draft)

export const readKeptCampaign = (campaignId: string | null) => readKeptForm(nameOf(campaignId), sample())

export const keepCampaign = (campaignId: string | null, kept: Kept, serverKey: string) =>
  keepForm(nameOf(campaignId), { draft: kept, draftKey: keyOf(kept.draft), serverKey })

/** But not what somebody has typed since. */
export const forgetCampaign = (campaignId: string | null, key: string) => forgetForm(nameOf(campaignId), key)

/** Once the cloud knows a new campaign, its text belongs to it: sent from there again, it is the same one. */
export function moveKeptCampaign(campaignId: string, origin: string, serverKey: string) {
  const kept = readKeptCampaign(null)
  if (kept?.draft.origin !== origin) return
  keepCampaign(campaignId, kept.draft, serverKey)
  forgetForm(nameOf(null), kept.draftKey)
}

/** Back at what the cloud has, there is nothing to keep. */
export function dropKeptCampaign(campaignId: string | null) {
  const kept = readKeptCampaign(campaignId)
  if (kept) forgetCampaign(campaignId, kept.draftKey)
}
