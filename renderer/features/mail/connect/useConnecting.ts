import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation } from 'react-router'
import type { MailAccount } from '../../../api/mail-records.ts'
import { getMailConnectUrl, listMailAccounts, type MailConnectOptions } from '../../../api/mail.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { warnFailure } from '../../../core/warnings.ts'
import { oauthConnectErrorMessage } from '../../../ui/behaviour/popup-sign-in.ts'
import { useMailPlace } from '../place.ts'
import { useOpenThread } from '../view/list.tsx'
import { useMailbox } from '../view/mailbox.tsx'
import { useWords } from '../view/words.tsx'
import { useWriting } from '../view/writing.tsx'

const PATIENCE_MS = 900_000
const DESKTOP_RETURN = '/desktop-connected?for=mail'

/** What was asked for in the browser: a new mailbox, or a known one again. */
interface Asked {
  at: number
  knownIds: string[]
  /** Of the mailbox that is connected again, or that a shared one has. */
  email: string
}

interface SettingsPlace {
  accountId: string
  focusesAgents: boolean
}

/** Connects mailboxes: here with a password, or in the browser, where the provider asks. */
export function useConnecting() {
  const t = useText()
  const platform = usePlatform()
  const { pathname, search } = useLocation()
  const updateSearchParams = useUpdateSearchParams()
  const { orgSlug, wsSlug } = useMailPlace()
  const mailbox = useMailbox()
  const words = useWords()
  const { setReaderOpen } = useOpenThread()
  const { afterLeaving } = useWriting()
  const [back] = useState(() => new URLSearchParams(search))
  const [dialog, setDialog] = useState<{ email?: string } | null>(null)
  const [error, setError] = useState('')
  /** What the provider's page came back with. Nobody has opened a dialog that would say it. */
  const [returnError, setReturnError] = useState(() =>
    back.has('mailError') ? oauthConnectErrorMessage(t, back.get('mailError'), t('mail.connectFailed')) : '',
  )
  const [asked, setAsked] = useState<Asked | null>(null)
  const [settings, setSettings] = useState<SettingsPlace | null>(() =>
    back.get('mailConnected') === '1' ? { accountId: back.get('mailAccount') ?? '', focusesAgents: true } : null,
  )
  const forgetReturn = useEffectEvent(() => {
    updateSearchParams((query) => ['mailConnected', 'mailAccount', 'mailError'].forEach((name) => query.delete(name)), {
      replace: true,
    })
  })
  useEffect(() => forgetReturn(), [])

  /** Shows a mailbox that has just been connected. What is being written is saved first, and stays when it can't be. */
  const finish = async (accountId: string) => {
    setDialog(null)
    setAsked(null)
    await mailbox.accountList.reload()
    await afterLeaving(() => {
      mailbox.chooseAccount(accountId)
      setReaderOpen(false)
      setSettings({ accountId, focusesAgents: true })
    })
  }
  const start = async (provider: 'gmail' | 'microsoft365', options: MailConnectOptions) => {
    setError('')
    setReturnError('')
    try {
      const returnTo = platform?.isDesktop ? DESKTOP_RETURN : `${pathname}?view=messages`
      const address = await getMailConnectUrl(orgSlug, wsSlug, provider, returnTo, options)
      if (!platform?.isDesktop) return location.assign(address)
      setAsked({
        at: Date.now(),
        knownIds: mailbox.accounts.map(({ id }) => id),
        email: (options.mailboxEmail ?? options.loginHint ?? '').trim().toLowerCase(),
      })
      platform.openExternal(address)
      setDialog(null)
      words.setNotice(t('mail.connect.continueInBrowser'))
    } catch (failure) {
      setError(safeErrorMessage(failure, t('mail.connectError')))
      // Whoever connects a mailbox again has no dialog that would say it.
      if (!dialog && mailbox.accounts.length) words.fail(failure, 'mail.connectError')
    }
  }

  /** The browser has no way to tell us: whoever comes back from it is asked about. */
  const look = useEffectEvent(async () => {
    if (!asked || document.visibilityState === 'hidden') return
    if (Date.now() - asked.at > PATIENCE_MS) return setAsked(null)
    try {
      const accounts = await listMailAccounts(orgSlug, wsSlug)
      const named = accounts.find(({ email }) => email?.toLowerCase() === asked.email)
      // A colleague may have connected one meanwhile: the address that was asked for comes first.
      const found = asked.email ? named : accounts.find(({ id }) => !asked.knownIds.includes(id))
      if (found && !found.needsAttention) await finish(found.id)
    } catch (failure) {
      warnFailure('looking for the mailbox connected in the browser', failure)
    }
  })
  useEffect(() => {
    const onReturn = () => void look()
    window.addEventListener('focus', onReturn)
    document.addEventListener('visibilitychange', onReturn)
    return () => {
      window.removeEventListener('focus', onReturn)
      document.removeEventListener('visibilitychange', onReturn)
    }
  }, [])

  return {
    dialog,
    error: error || returnError,
    returnError,
    forgetReturnError: () => setReturnError(''),
    settings,
    setSettings,
    openDialog: () => setDialog({}),
    closeDialog() {
      setDialog(null)
      setError('')
    },
    chosen: (provider: 'gmail' | 'microsoft365', sharedEmail?: string) =>
      start(
        provider,
        sharedEmail
          ? { mailboxType: 'shared', connectionMode: 'managed', mailboxEmail: sharedEmail }
          : { mailboxType: 'personal', connectionMode: 'individual' },
      ),
    connected: ({ id }: MailAccount) => finish(id),
    /** A mailbox that the provider no longer lets us into. */
    async reconnect({ provider, email, mailboxType, connectionMode }: MailAccount) {
      if (provider === 'imap_smtp') {
        setSettings(null)
        setDialog({ email })
        return
      }
      const isShared = mailboxType === 'shared'
      await start(provider, {
        mailboxType,
        connectionMode,
        loginHint: email,
        ...(isShared && { mailboxEmail: email }),
      })
    },
  }
}

export type Connecting = ReturnType<typeof useConnecting>
