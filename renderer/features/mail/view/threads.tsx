/*
 * Asks the cloud for the threads of the open folder and for their counts, and shares both through
 * one context. Scope and search are kept here, so a change of either makes a new choice for both
 * requests; account and folder come from the mailbox around it.
 */
import { useState, type ReactNode } from 'react'
import type { MailThread } from '../../../api/mail-records.ts'
import { useThreadCounts, useThreads, type ThreadChoice } from '../data/threads.ts'
import type { MailListScope } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { shared } from './context.ts'
import { useMailbox } from './mailbox.tsx'

/**
 * One array, so that readers get the same value on each draw while nothing is loaded.
 */
const NONE: MailThread[] = []

/** What the cloud lists for the open folder. */
function useListedThreads() {
  const place = useMailPlace()
  const { account, folder, isWhole, areFoldersLoading } = useMailbox()
  const [scope, setScope] = useState<MailListScope>('linked')
  const [search, setSearch] = useState('')
  // Undefined until there is an account with a folder or its whole mailbox; the whole one goes
  // without a folderId.
  const choice: ThreadChoice | undefined =
    account && (folder || isWhole) ? { accountId: account.id, folderId: folder?.id, scope, search } : undefined
  const threads = useThreads(place, choice)
  return {
    threads,
    loaded: threads.data?.items ?? NONE,
    counts: useThreadCounts(place, choice),
    isListing: areFoldersLoading || (choice !== undefined && threads.isPending),
    scope,
    setScope,
    /** What the cloud looks for, a moment behind the field. */
    setSearch,
  }
}

const [ThreadsContext, useThreadData] = shared<ReturnType<typeof useListedThreads>>()
export { useThreadData }

export const ThreadsProvider = ({ children }: { children: ReactNode }) => (
  <ThreadsContext value={useListedThreads()}>{children}</ThreadsContext>
)
