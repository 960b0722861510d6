/*
 * Loads the thread lists, thread counts and drafts of a mailbox into the query cache, and changes
 * them there. useThreads does the most: the first page comes through useQuery, later ones are
 * fetched by loadMore with the stored cursor and merged into the same entry. Everything that
 * narrows a list is part of its key, so another folder, scope or search is another entry.
 * useRefresh works across entries, with keys that carry just the workspace.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { listMailDrafts } from '../../../api/mail-drafts.ts'
import type { MailDraft, MailThread } from '../../../api/mail-records.ts'
import { getMailThreadCounts, listMailThreads } from '../../../api/mail.ts'
import { liveList, useLiveList } from '../../../core/live-list.ts'
import { warnAndFail } from '../../../core/warnings.ts'
import { PAGE, withFirstPage, withNextPage, type LoadedThreads, type MailListScope } from '../logic/threads.ts'
import type { MailPlace } from '../place.ts'
import { mailKeys } from './keys.ts'

export interface ThreadChoice {
  accountId: string
  /** Undefined for the whole mailbox. */
  folderId: string | undefined
  /**
   * Only 'linked' sends the project's id with the request, and only 'unclassified' sets that flag.
   */
  scope: MailListScope
  search: string
}

/** The threads of one choice. Each has a place of its own in the cache, so that no answer lands in another's. */
export function useThreads(place: MailPlace, choice: ThreadChoice | undefined) {
  const queries = useQueryClient()
  const { orgSlug, wsSlug, projectId } = place
  // These defaults just complete the key while there is no choice; the query stays disabled until
  // there is one.
  const { accountId = '', folderId, scope = 'linked', search = '' } = choice ?? {}
  // These four land at positions 4 to 7 of the key, after 'mail', orgSlug, wsSlug and 'threads'.
  // placeholderData compares them there and keeps the earlier list only where all four match, as
  // when just the search changes. Adding or moving a part of the key shifts that offset.
  const narrow = [projectId, accountId, folderId ?? 'all', scope]
  const queryKey = mailKeys.threads(place, ...narrow, search)
  const ask = async (cursor?: string): Promise<LoadedThreads> => {
    const page = await listMailThreads(orgSlug, wsSlug, {
      accountId,
      ...(folderId && { folderId }),
      ...(scope === 'linked' && { projectId }),
      unclassified: scope === 'unclassified',
      ...(cursor && { cursor }),
      search,
      limit: PAGE,
    })
    // The search is kept with its result, since a placeholder can still be the answer to an
    // earlier one.
    return { items: page.items, nextCursor: page.nextCursor, total: page.total, search }
  }
  const { data, error, isPending, isSuccess, isFetching, isPlaceholderData } = useQuery({
    queryKey,
    enabled: choice !== undefined,
    queryFn: async () => {
      const page = await ask()
      // The cache is read after the answer has come, so pages that were added while waiting are
      // handed to withFirstPage too.
      return withFirstPage(queries.getQueryData<LoadedThreads>(queryKey), page)
    },
    // What is loaded is searched here until the cloud has looked through everything.
    placeholderData: (before: LoadedThreads | undefined, from) =>
      from && narrow.every((part, at) => from.queryKey[at + 4] === part) ? before : undefined,
  })
  const list = useLiveList<LoadedThreads>(queryKey)

  // The key of the list that is loading rather than a flag, so a load begun for one choice doesn't
  // show as loading on another.
  const [loadingKey, setLoadingKey] = useState('')
  // queryKey is a new array on each render; joined to a string it can be compared by value.
  const key = queryKey.join(' ')
  return {
    data,
    error,
    isPending,
    isFetching,
    /** The cloud has answered to this very choice. */
    isListed: isSuccess && !isPlaceholderData,
    list,
    isLoadingMore: loadingKey === key,
    /** Rejects when the next page can't be had. */
    async loadMore() {
      const cursor = data?.nextCursor
      // Nothing to do at the end of the list or while its next page is on the way. A placeholder's
      // cursor belongs to another search and would fetch the wrong page.
      if (!cursor || loadingKey === key || isPlaceholderData) return
      setLoadingKey(key)
      // Cleared only if it is still this list's key: when A is loading, the choice moves to B and
      // B starts loading, A's end must leave B's key in place.
      const next = ask(cursor).finally(() => setLoadingKey((now) => (now === key ? '' : now)))
      const page = await next
      list.change((loaded) => withNextPage(loaded, page), { isWhole: true })
    },
    /** Puts what was read elsewhere into its row. */
    changeThread: (threadId: string, changes: Partial<MailThread>) =>
      list.change(
        (loaded) => ({
          ...loaded,
          items: loaded.items.map((thread) => (thread.id === threadId ? { ...thread, ...changes } : thread)),
        }),
        { isWhole: true },
      ),
    /** What is listed elsewhere has changed too, and is read when it is asked for. */
    forgetOthers: () => {
      // The bare key matches all thread lists of the workspace; 'inactive' spares those that a
      // mounted component is using.
      queries.removeQueries({ queryKey: mailKeys.threads(place), type: 'inactive' })
    },
  }
}

/**
 * The scope of the choice isn't in the key or the request, so switching between scopes reuses the
 * same counts.
 */
export function useThreadCounts(place: MailPlace, choice: ThreadChoice | undefined) {
  const { orgSlug, wsSlug, projectId } = place
  const { accountId = '', folderId, search = '' } = choice ?? {}
  const queryKey = mailKeys.counts(place, projectId, accountId, folderId ?? 'all', search)
  const { data } = useQuery({
    queryKey,
    enabled: choice !== undefined,
    queryFn: () =>
      getMailThreadCounts(orgSlug, wsSlug, { accountId, projectId, search, ...(folderId && { folderId }) }).catch(
        warnAndFail('counting the conversations'),
      ),
  })
  return data
}

/**
 * Drafts are kept per project and account. Without an account the query is disabled, so the
 * assertion on accountId holds when it runs.
 */
export function useDrafts(place: MailPlace, accountId: string | undefined) {
  const { orgSlug, wsSlug, projectId } = place
  const queryKey = mailKeys.drafts(place, projectId, accountId ?? '')
  const { data, error } = useQuery({
    queryKey,
    enabled: Boolean(accountId),
    queryFn: () => listMailDrafts(orgSlug, wsSlug, accountId!, projectId),
  })
  return { data, error, list: useLiveList<MailDraft[]>(queryKey) }
}

/** Has everything read again that is listed. */
export function useRefresh({ orgSlug, wsSlug }: MailPlace) {
  const queries = useQueryClient()
  return () => {
    const place = { orgSlug, wsSlug }
    // Called with the workspace alone, each function gives the prefix of its kind. Accounts,
    // preferences and the parts of an open thread are not among them.
    for (const keyOf of [mailKeys.folders, mailKeys.threads, mailKeys.counts, mailKeys.drafts])
      liveList(queries, keyOf(place)).refresh()
  }
}
