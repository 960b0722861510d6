import {
  createCommsCampaign,
  scheduleCommsCampaign,
  sendCommsCampaign,
  updateCommsCampaign,
  type CampaignInput,
  type CommunicationCampaign,
} from '../../../../api/admin-communications.ts'
import { lookBriefly } from '../../../../core/pause.ts'
import { registerSignOutReset } from '../../../../core/sign-out.ts'
import { makeOnce } from '../../../../ui/forms/made-once.ts'
import { OvertakenError } from '../../../../ui/forms/overtaken.ts'
import { campaignInput, draftOf, hasGoneOut, scheduleTimeOf, type CampaignDraft } from '../logic/campaign-draft.ts'
import { isWithin } from '../logic/is-within.ts'
import { forgetCampaign, keyOf, moveKeptCampaign } from './kept-campaigns.ts'
import { newestCampaigns } from './use-communications.ts'

export type CampaignMode = 'draft' | 'send' | 'schedule'

export interface CampaignWork {
  mode: CampaignMode
  draft: CampaignDraft
  /** Null for one that the cloud doesn't know yet, as far as its composer has heard. */
  campaignId: string | null
  origin: string
  /** Stands for what the cloud had when this text was begun; null for whoever knows that it has changed since. */
  baseKey: string | null
  /** Somebody else has saved the campaign since: theirs is not replaced unasked. */
  onOvertaken(theirs: CommunicationCampaign): void
  /** The cloud has this text; whether it also goes out is still open. */
  onKept(id: string, serverKey: string): void
}

/** New campaigns that the cloud has made, by their origin: a composer opened meanwhile goes on with the same one. */
const made = new Map<string, string>()
/** With which text each campaign was sent last, whether or not an answer came. */
const sentTexts = new Map<string, string>()
/** What each campaign was last saved as from here, whether or not an answer came. */
const savedKeys = new Map<string, string>()
registerSignOutReset(() => {
  made.clear()
  sentTexts.clear()
  savedKeys.clear()
})

const create = (input: CampaignInput, origin: string) =>
  makeOnce<CommunicationCampaign>(['campaign', origin, input], () => createCommsCampaign(input), {
    list: newestCampaigns,
    isIt: ({ status, title, content }) =>
      status === 'draft' && (title ?? '') === (input.title ?? '') && isWithin(input.content, content ?? null),
  })

/** An answer that got lost says nothing about the campaign: the campaign itself does. */
async function hasReached(id: string, isThere: (campaign: CommunicationCampaign) => boolean) {
  const campaigns = await lookBriefly(newestCampaigns())
  return campaigns?.some((campaign) => campaign.id === id && isThere(campaign)) ?? false
}

async function send(id: string, key: string) {
  sentTexts.set(id, key)
  try {
    await sendCommsCampaign(id)
  } catch (failure) {
    if (!(await hasReached(id, hasGoneOut))) throw failure
  }
}

async function schedule(id: string, time: string) {
  const waits = ({ status, scheduledAt }: CommunicationCampaign) =>
    status === 'scheduled' && Date.parse(scheduledAt ?? '') === Date.parse(time)
  try {
    await scheduleCommsCampaign(id, time)
  } catch (failure) {
    if (!(await hasReached(id, waits))) throw failure
  }
}

/**
 * Saves the campaign, then sends or schedules it. However often it is tried after a failure, wherever from, it stays one
 * campaign, and what has gone out is not sent again: a text changed since then is refused by the cloud.
 */
export async function carryOut({ mode, draft, campaignId, origin, baseKey, onOvertaken, onKept }: CampaignWork) {
  const key = keyOf(draft)
  const input = campaignInput(draft)
  const serverKey = keyOf(draftOf(input))
  let id = campaignId ?? made.get(origin)
  const wasSent = mode === 'send' && id !== undefined && sentTexts.get(id) === key && (await hasReached(id, hasGoneOut))
  if (!wasSent) {
    if (id) {
      // Where the list can't be read, there is no reason to refuse what could always be saved.
      const known = baseKey === null ? undefined : await lookBriefly(newestCampaigns())
      const theirs = known?.find((campaign) => campaign.id === id)
      if (theirs && ![baseKey, serverKey, savedKeys.get(id)].includes(keyOf(draftOf(theirs)))) {
        onOvertaken(theirs)
        throw new OvertakenError()
      }
      savedKeys.set(id, serverKey)
      await updateCommsCampaign(id, input)
    } else {
      id = (await create(input, origin)).id
      made.set(origin, id)
      moveKeptCampaign(id, origin, serverKey)
    }
    onKept(id, serverKey)
    if (mode === 'send') await send(id, key)
    const time = mode === 'schedule' && scheduleTimeOf(draft)
    if (time) await schedule(id, time)
  }
  forgetCampaign(id!, key)
}
