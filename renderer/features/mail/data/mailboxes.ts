/*
 * Reads a workspace's mail accounts, preferences and folders through the query cache. Each hook
 * builds its key with mailKeys, and hands the same key to useQuery and useLiveList, so that
 * reading and changing concern one cache entry. Preferences pass through normalizeMailPreferences
 * both when they are loaded and when a saved record is put back, so readers needn't handle missing
 * fields.
 */
import { useQuery } from '@tanstack/react-query'
import type { MailAccount, MailFolder, MailPreferences } from '../../../api/mail-records.ts'
import { getMailPreferences, listMailAccounts, listMailFolders } from '../../../api/mail.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { warnAndFail } from '../../../core/warnings.ts'
import type { MailPlace } from '../place.ts'
import { mailKeys } from './keys.ts'

/**
 * The spread in normalizeMailPreferences would take over any value that was answered, such as null
 * or a string, so the list is checked on its own.
 */
const trustedIn = ({ trustedImageSenders }: Partial<MailPreferences>) =>
  Array.isArray(trustedImageSenders) ? trustedImageSenders : []

const MAIL_PREFERENCE_DEFAULTS: MailPreferences = {
  defaultAccountId: null,
  undoSendSeconds: 10,
  remoteImages: 'ask',
  density: 'compact',
  notificationsEnabled: true,
  autoMarkRead: false,
  trustedImageSenders: [],
}

/** What an answer leaves out is as it is for everybody. */
export const normalizeMailPreferences = (preferences: Partial<MailPreferences>): MailPreferences => ({
  ...MAIL_PREFERENCE_DEFAULTS,
  ...preferences,
  trustedImageSenders: trustedIn(preferences),
})

export function useMailboxes(place: MailPlace) {
  const { orgSlug, wsSlug } = place
  const queryKey = mailKeys.accounts(place)
  const { data, error, isPending } = useQuery({
    queryKey,
    queryFn: () => listMailAccounts(orgSlug, wsSlug),
  })
  return { data, error, isPending, list: useLiveList<MailAccount[]>(queryKey) }
}

/** Without an answer there are none: nobody may take the standard ones for the person's own. */
export function usePreferences(place: MailPlace) {
  const { orgSlug, wsSlug } = place
  const queryKey = mailKeys.preferences(place)
  const { data, error, isPending, isFetching, refetch } = useQuery({
    queryKey,
    // The failure handler is the second argument of then, so it covers the request, not an error
    // thrown while normalizing.
    queryFn: () =>
      getMailPreferences(orgSlug, wsSlug).then(normalizeMailPreferences, warnAndFail('loading the mail preferences')),
  })
  const list = useLiveList<MailPreferences>(queryKey)
  const change = (saved: MailPreferences) => list.change(() => normalizeMailPreferences(saved))
  return { data, error, isPending, isFetching, refetch, change }
}

export function useFolders(place: MailPlace, accountId: string | undefined) {
  const { orgSlug, wsSlug } = place
  // Without an account the key ends in an empty string and the query is disabled, which is what
  // the non-null assertion on accountId relies on.
  const queryKey = mailKeys.folders(place, accountId ?? '')
  const { data, error, isPending } = useQuery({
    queryKey,
    queryFn: () => listMailFolders(orgSlug, wsSlug, accountId!),
    enabled: Boolean(accountId),
  })
  return { data, error, isPending, list: useLiveList<MailFolder[]>(queryKey) }
}
