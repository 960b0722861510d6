import { useState, type ReactNode } from 'react'
import { useFolders, useMailboxes, usePreferences } from '../data/mailboxes.ts'
import { useMailPlace, type MailPlace } from '../place.ts'
import { shared } from './context.ts'

/** The folder that stands for all folders. The cloud never hears of it. */
export const WHOLE_MAILBOX_FOLDER_ID = '__all__'

interface Choice {
  accountId: string
  folderId: string
}

/** Where people last were, by workspace: the next project opens the same mailbox. */
const last = new Map<string, Choice>()

/** The chosen mailbox with its folders. What is chosen no longer exists gives way to what does. */
function useChosenMailbox(place: MailPlace) {
  const mailboxes = useMailboxes(place)
  const preferences = usePreferences(place)
  const workspace = `${place.orgSlug}/${place.wsSlug}`
  const [choice, setChoice] = useState<Choice>(() => last.get(workspace) ?? { accountId: '', folderId: '' })
  const choose = (next: Choice) => {
    last.set(workspace, next)
    setChoice(next)
  }

  const isLoading = mailboxes.isPending || preferences.isPending
  const accounts = mailboxes.data ?? []
  const accountOf = (id: string | null | undefined) => accounts.find((account) => account.id === id)
  const account = isLoading
    ? undefined
    : (accountOf(choice.accountId) ?? accountOf(preferences.data?.defaultAccountId) ?? accounts[0])
  // Another standard mailbox in the settings must not turn the page over.
  if (account && account.id !== choice.accountId) setChoice({ accountId: account.id, folderId: '' })

  const folders = useFolders(place, account?.id)
  const all = folders.data ?? []
  const isWhole = choice.folderId === WHOLE_MAILBOX_FOLDER_ID && all.length > 0
  const folder = isWhole
    ? undefined
    : (all.find(({ id }) => id === choice.folderId) ??
      all.find(({ wellKnownName }) => wellKnownName === 'inbox') ??
      all[0])
  return {
    isLoading,
    /** Why the mailboxes are not known. */
    error: mailboxes.data ? null : mailboxes.error,
    retry: mailboxes.list.reload,
    accounts,
    accountList: mailboxes.list,
    account,
    preferences,
    folders: all,
    folderList: folders.list,
    areFoldersLoading: Boolean(account) && folders.isPending,
    folderError: folders.data ? null : folders.error,
    /** Why the folders show older numbers. */
    refreshError: folders.data ? folders.error : null,
    /** None while the whole mailbox is chosen, or without any folder. */
    folder,
    isWhole,
    chooseAccount: (accountId: string) => choose({ accountId, folderId: '' }),
    chooseFolder: (folderId: string) => choose({ accountId: account?.id ?? '', folderId }),
  }
}

const [MailboxContext, useMailbox] = shared<ReturnType<typeof useChosenMailbox>>()
export { useMailbox }

export const MailboxProvider = ({ children }: { children: ReactNode }) => (
  <MailboxContext value={useChosenMailbox(useMailPlace())}>{children}</MailboxContext>
)
