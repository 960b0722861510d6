/*
 * Holds the composer's text beside what it was last saved as, and keeps the difference on this
 * computer. Opening prefers kept words to the cloud's, and marks them outdated if the cloud's key
 * is no longer the one they were kept with. After that, an effect keeps the text while it differs
 * from the saved one and drops it once it doesn't. A save moves the saved side forward, while the
 * origin stays the same throughout.
 */
import { useEffect, useState } from 'react'
import type { CommunicationCampaign } from '../../../../api/admin-communications.ts'
import { draftOf, type CampaignDraft } from '../logic/campaign-draft.ts'
import { isWithin } from '../logic/is-within.ts'
import { dropKeptCampaign, keepCampaign, keepNow, keyOf, readKeptCampaign } from './kept-campaigns.ts'

export type EditCampaign = (change: (now: CampaignDraft) => CampaignDraft) => void

function open(campaign: CommunicationCampaign | null) {
  const stored = draftOf(campaign)
  const key = keyOf(stored)
  const kept = readKeptCampaign(campaign?.id ?? null)
  return {
    stored,
    draft: kept?.draft.draft ?? stored,
    origin: kept?.draft.origin || crypto.randomUUID(),
    saved: { id: campaign?.id ?? null, draft: stored, serverKey: (campaign && kept?.serverKey) || key },
    // Somebody else has changed it since these words were typed.
    isOutdated: Boolean(kept && campaign && kept.serverKey !== key),
  }
}

/** The text of the composer. It outlives everything but being saved or discarded. */
export function useCampaignDraft(campaign: CommunicationCampaign | null) {
  // Opened once: a campaign that comes in fresher later doesn't replace what is being typed.
  const [opened] = useState(() => open(campaign))
  const [draft, edit] = useState(opened.draft)
  const [saved, setSaved] = useState(opened.saved)
  const [isOutdated, setOutdated] = useState(opened.isOutdated)
  const [stored, setStored] = useState(opened.stored)
  const { origin } = opened
  const isDirty = !isWithin(draft, saved.draft)
  useEffect(() => {
    if (isDirty) keepCampaign(saved.id, { draft, origin }, saved.serverKey)
    else dropKeptCampaign(saved.id)
  }, [draft, isDirty, origin, saved])
  // A long text may still be waiting for its pause when the composer goes; it is written then.
  useEffect(() => keepNow, [])
  return {
    draft,
    edit,
    origin,
    campaignId: saved.id,
    isDirty,
    isOutdated,
    /** As the cloud has it. */
    stored,
    /** Told once, they decide by saving. */
    baseKey: isOutdated ? null : saved.serverKey,
    onOvertaken(theirs: CommunicationCampaign) {
      setStored(draftOf(theirs))
      setOutdated(true)
    },
    onKept: (id: string, savedDraft: CampaignDraft, serverKey: string) => {
      // If somebody typed on during the save, the draft still differs from savedDraft, and the
      // effect keeps it under the new id.
      setSaved({ id, draft: savedDraft, serverKey })
      setOutdated(false)
    },
    /** The cloud's text in place of one's own. */
    takeStored: () => {
      edit(stored)
      // With the key of the text just taken over, the next save isn't held to be overtaken by that
      // same text.
      setSaved((now) => ({ ...now, serverKey: keyOf(stored) }))
      setOutdated(false)
    },
    discard: () => dropKeptCampaign(saved.id),
  }
}
export type CampaignText = ReturnType<typeof useCampaignDraft>
