import { registerSignOutReset } from '../../../../core/sign-out.ts'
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

/** Writing a long text takes longer than a letter may: it waits for a pause, and for whoever asks what is kept. */
const PAUSE_MS = 400
const LONG = 20_000
const isLong = ({ email, discord, announcement }: CampaignDraft) =>
  [email.body, discord, announcement.body].reduce((sum, { en, fr }) => sum + en.length + fr.length, 0) > LONG
let waiting: { write(): void; timer: ReturnType<typeof setTimeout> } | null = null
const stopWaiting = () => {
  clearTimeout(waiting?.timer)
  waiting = null
}
export function keepNow() {
  const write = waiting?.write
  stopWaiting()
  write?.()
}
registerSignOutReset(stopWaiting)
globalThis.window?.addEventListener('pagehide', keepNow)

export function readKeptCampaign(campaignId: string | null) {
  keepNow()
  return readKeptForm(nameOf(campaignId), sample())
}

const write = (campaignId: string | null, kept: Kept, serverKey: string) =>
  keepForm(nameOf(campaignId), { draft: kept, draftKey: keyOf(kept.draft), serverKey })

export function keepCampaign(campaignId: string | null, kept: Kept, serverKey: string) {
  stopWaiting()
  waiting = { write: () => write(campaignId, kept, serverKey), timer: setTimeout(keepNow, PAUSE_MS) }
  if (!isLong(kept.draft)) keepNow()
}

/** But not what somebody has typed since. */
export function forgetCampaign(campaignId: string | null, key: string) {
  keepNow()
  forgetForm(nameOf(campaignId), key)
}

/** Once the cloud knows a new campaign, its text belongs to it: sent from there again, it is the same one. */
export function moveKeptCampaign(campaignId: string, origin: string, serverKey: string) {
  const kept = readKeptCampaign(null)
  if (kept?.draft.origin !== origin) return
  write(campaignId, kept.draft, serverKey)
  forgetForm(nameOf(null), kept.draftKey)
}

/** Back at what the cloud has, there is nothing to keep. */
export function dropKeptCampaign(campaignId: string | null) {
  const kept = readKeptCampaign(campaignId)
  if (kept) forgetCampaign(campaignId, kept.draftKey)
}
