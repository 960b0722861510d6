import { useQuery } from '@tanstack/react-query'
import type { MailAccount, MailFolder, MailPreferences } from '../../../api/mail-records.ts'
import { getMailPreferences, listMailAccounts, listMailFolders } from '../../../api/mail.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { MailPlace } from '../place.ts'
import { mailKeys } from './keys.ts'

const trustedIn = ({ trustedImageSenders }: Partial<MailPreferences>) =>
  Array.isArray(trustedImageSenders) ? trustedImageSenders : []

export const normalizeMailPreferences = (preferences: MailPreferences): MailPreferences => ({
  ...preferences,
  trustedImageSenders: trustedIn(preferences),
})

export function useMailboxes(place: MailPlace) {
  const { orgSlug, wsSlug } = place
  const queryKey = mailKeys.accounts(place)
  const query = useQuery({ queryKey, queryFn: () => listMailAccounts(orgSlug, wsSlug) })
  return { ...query, list: useLiveList<MailAccount[]>(queryKey) }
}

/** Without an answer there are none: nobody may take the standard ones for the person's own. */
export function usePreferences(place: MailPlace) {
  const { orgSlug, wsSlug } = place
  const queryKey = mailKeys.preferences(place)
  const query = useQuery({
    queryKey,
    queryFn: async () => normalizeMailPreferences(await getMailPreferences(orgSlug, wsSlug)),
  })
  const list = useLiveList<MailPreferences>(queryKey)
  return { ...query, change: (saved: MailPreferences) => list.change(() => normalizeMailPreferences(saved)) }
}

export function useFolders(place: MailPlace, accountId: string | undefined) {
  const { orgSlug, wsSlug } = place
  const queryKey = mailKeys.folders(place, accountId ?? '')
  const query = useQuery({
    queryKey,
    queryFn: () => listMailFolders(orgSlug, wsSlug, accountId!),
    enabled: Boolean(accountId),
  })
  return { ...query, list: useLiveList<MailFolder[]>(queryKey) }
}
