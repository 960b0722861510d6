/*
 * Shows the connected mailboxes as cards that open one at a time, with their state, an autosaved
 * signature and a way to disconnect. Accounts come from the shared mailbox state, and their health
 * from a separate query that is matched to them by id. Signature saves and removals write back
 * into the shared account list, so other users of that list see them too. A removal goes through a
 * confirm dialog, then closes the settings and leaves its notice with the shared mail messages.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, MailPlus, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import type { MailAccount, MailAccountHealth } from '../../../api/mail-records.ts'
import { getMailHealth, listMailAccounts, removeMailAccount, saveMailSignature } from '../../../api/mail.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { MailProviderBadge } from '../connect/marks.tsx'
import type { Connecting } from '../connect/useConnecting.ts'
import { mailProviderLabelKey, nameOfAccount } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { useMailbox } from '../view/mailbox.tsx'
import { useWords } from '../view/words.tsx'
import { healthOf } from './health.ts'
import { MailSettingsSection } from './MailSettingsSection.tsx'

/**
 * The saved text comes in through `account`, and the draft lives here. A save changes the shared
 * account list, which returns as a new `account` prop and brings `saved` level with the draft.
 */
function MailSignatureEditor({ account }: { account: MailAccount }) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  const { accountList } = useMailbox()
  // A missing signature counts as empty text, so an untouched empty field is no change.
  const saved = account.signatureText ?? ''
  const [text, setText] = useState(saved)
  const { state, error, retry } = useFormAutosave({
    draftKey: text,
    serverKey: saved,
    canSave: true,
    // Takes over the stored signature when the hook reports that it has changed.
    onServerChange: () => setText(saved),
    isOneText: true,
    // Reads the accounts afresh and returns the signature of this one. If the account is no longer
    // among them, the answer is an empty text.
    async readNewest() {
      const accounts = await listMailAccounts(orgSlug, wsSlug)
      // The whole list was read anyway, so the shared state gets it too and doesn't stay behind
      // what the hook compares with.
      accountList.change(() => accounts)
      return accounts.find(({ id: other }) => other === account.id)?.signatureText ?? ''
    },
    keep: { name: `mail-signature:${account.id}`, draft: text, restore: setText },
    // Sends the draft, then stores the signature that the server answers with. Should the server
    // alter the text, the altered form is what counts as saved.
    async save() {
      const { signatureText } = await saveMailSignature(orgSlug, wsSlug, account.id, text)
      // Only the signature of this account is replaced. The other accounts and fields stay as they
      // are in the list at that moment, which may be newer than the `account` prop.
      accountList.change((all) => all.map((one) => (one.id === account.id ? { ...one, signatureText } : one)))
    },
  })
  // Ties the label to its field. The account id keeps it distinct from the fields of other
  // mailboxes.
  const id = `mail-signature-${account.id}`
  return (
    <div className="grid gap-1.5">
      <div className="flex min-h-7 items-center justify-between gap-2">
        <label htmlFor={id} className="text-xs font-semibold text-muted">
          {t('mail.signature')}
        </label>
        <AutosaveStatus
          state={state}
          errorMessage={safeErrorMessage(error, t('mail.signatureSaveError'))}
          onRetry={retry}
        />
      </div>
      <Textarea
        id={id}
        autoResize
        placeholder={t('mail.settings.signaturePlaceholder')}
        value={text}
        onChange={({ currentTarget }) => setText(currentTarget.value)}
      />
    </div>
  )
}

interface CardProps {
  account: MailAccount
  /**
   * Undefined while the health query has no answer, and also when the answer has no entry for this
   * account.
   */
  health: MailAccountHealth | undefined
  /**
   * The card doesn't keep this itself. The parent holds one open id, so opening a card closes the
   * one before it.
   */
  isOpen: boolean
  onToggle(): void
  onReconnect(): void
  onRemove(): void
}

/**
 * The text key for each state that `healthOf` can give. The card uses it twice: in the head, and
 * in the body on narrow screens, where the head shows just a dot.
 */
const STATES = {
  reconnect: 'mail.accountNeedsReconnect',
  attention: 'mail.healthStatus.attention',
  ok: 'mail.accountConnected',
} as const

/**
 * The head is a button that folds the body. The body exists only while the card is open, so the
 * signature editor is mounted on opening and unmounted on closing.
 */
function MailAccountHealthCard({ account, health, isOpen, onToggle, onReconnect, onRemove }: CardProps) {
  const t = useText()
  const { id, email, provider, lastSyncedAt } = account
  // Worked out from the account and its health together, so a state can be shown before the health
  // has arrived.
  const { state, issues, hasIssues } = healthOf(account, health)
  const name = nameOfAccount(account)
  // The health entry's time wins over the one in the account. Without health, the account's own
  // time is shown, and if neither is there the text says that it never synced.
  const synced = health?.lastSyncedAt ?? lastSyncedAt
  // Both `reconnect` and `attention` are shown as warnings. They differ in the body: `reconnect`
  // puts a callout with a button where the time of the last sync would be.
  const tone = state === 'ok' ? 'text-success' : 'text-warning'
  return (
    <div className="rounded-lg border border-line">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={isOpen ? `mailbox-${id}` : undefined}
        onClick={onToggle}
        className="flex min-h-14 w-full items-center gap-3 rounded-lg px-3 py-2 text-left hover:bg-hover"
      >
        <MailProviderBadge provider={provider} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium">{name}</span>
          <span className="block truncate text-xs text-muted">
            {name !== email && phrase(email, ' · ')}
            {t(mailProviderLabelKey(provider))}
          </span>
        </span>
        <span className={`flex shrink-0 items-center gap-1.5 text-xs ${tone}`}>
          <i aria-hidden className="size-1.5 rounded-full bg-current" />
          <span className="max-sm:sr-only">{t(STATES[state])}</span>
        </span>
        <ChevronDown size={14} aria-hidden className={`shrink-0 transition-transform ${isOpen ? 'rotate-180' : ''}`} />
      </button>
      {isOpen && (
        <div id={`mailbox-${id}`} className="grid gap-4 px-3 pt-1 pb-3">
          {state === 'reconnect' ? (
            <Callout
              tone="warning"
              action={
                <Button size="sm" variant="secondary" onClick={onReconnect}>
                  {t('mail.reconnectAccount')}
                </Button>
              }
            >
              {t('mail.settings.reconnectHint')}
            </Callout>
          ) : (
            <p className="text-xs text-muted">
              {/* Where the head has no room for it. */}
              <span aria-hidden className={`${tone} sm:hidden`}>
                {t(STATES[state])} ·{' '}
              </span>
              {synced ? t('mail.healthLastSync', { date: formatDateTime(synced) }) : t('mail.healthNeverSynced')}
              {hasIssues && <span className="text-warning"> · {t('mail.healthIssues', issues)}</span>}
            </p>
          )}
          <MailSignatureEditor account={account} />
          <Button variant="ghost" size="sm" className="-ml-3 justify-self-start text-error!" onClick={onRemove}>
            {t('mail.disconnectAccount')}
          </Button>
        </div>
      )}
    </div>
  )
}

/** The connected mailboxes: how they stand, how they sign, and how to let them go. */
export function Mailboxes({ accountId, connecting }: { accountId: string; connecting: Connecting }) {
  const t = useText()
  const { orgSlug, wsSlug, mayConnect } = useMailPlace()
  const mailbox = useMailbox()
  const words = useWords()
  const { accounts } = mailbox
  // Kept apart from the account list, so the cards are there before the health arrives. If the
  // query fails, the error is shown below them and the cards remain.
  const health = useQuery({
    queryKey: ['mail', orgSlug, wsSlug, 'health'],
    queryFn: () => getMailHealth(orgSlug, wsSlug),
  })
  // A single mailbox starts open, whichever account the settings were opened for. With two or
  // more, `accountId` decides. Closing the open card sets an empty string, which matches no
  // account.
  const [openId, setOpenId] = useState(accounts.length === 1 ? accounts[0]!.id : accountId)
  // The account awaiting confirmation. It also opens the dialog: null means closed.
  const [removed, setRemoved] = useState<MailAccount | null>(null)
  // Runs the removal and holds its error, which is shown inside the dialog. When `remove` throws,
  // `removed` is still set and the dialog stays open for another try.
  const { error, submit } = useSubmission(removed !== null, 'mail.accountRemoveError', t('mail.disconnectAccount'), {
    announces: true,
  })

  // The steps below `changeOnce` run only when the removal is known to have gone through.
  // Otherwise the error leaves here for `submit`, and the list and settings stay untouched.
  const remove = async (account: MailAccount) => {
    // `changeOnce` gets a way to look at the accounts besides the call itself, so that a removal
    // whose answer was lost can still be recognized as done.
    const done = await changeOnce(() => removeMailAccount(orgSlug, wsSlug, account.id), {
      read: () => listMailAccounts(orgSlug, wsSlug),
      // Absence from a fresh list is the proof that the account is gone.
      isDone: (all) => !all.some(({ id }) => id === account.id),
    })
    // Closes the dialog only if it still asks about this account. If somebody cancelled meanwhile
    // and picked another one, that question stays.
    setRemoved((now) => (now === account ? null : now))
    // The same call as the back button of the settings page. The rest works on shared state, so it
    // doesn't depend on this component staying on screen.
    connecting.setSettings(null)
    // Earlier messages go first. Done after the notice below, this would clear that one as well.
    words.clear()
    // The account leaves the shared list before the reload is awaited, so it disappears even when
    // the reload is slow or fails.
    mailbox.accountList.change((all) => all.filter(({ id }) => id !== account.id))
    // It is gone, whether or not the others can be read again.
    await mailbox.accountList.reload().catch(() => {})
    words.setNotice(t('mail.accountRemoved'))
    // Not every outcome of `changeOnce` has this field, hence the `in` check. The warning needs an
    // explicit false: a field that is undefined says nothing about the access.
    if ('providerAccessRevoked' in done && done.providerAccessRevoked === false)
      words.warn(t('mail.accountRemovedGoogleWarning'))
  }
  return (
    <MailSettingsSection
      title={t('mail.settings.mailboxes')}
      end={
        <IconButton
          size="sm"
          icon={<RefreshCw className={health.isFetching ? 'animate-spin' : ''} />}
          label={t('mail.settings.refreshState')}
          disabled={health.isFetching}
          onClick={() => void health.refetch()}
        />
      }
    >
      <div className="grid gap-2">
        {accounts.map((account) => (
          <MailAccountHealthCard
            key={account.id}
            account={account}
            health={health.data?.find(({ id }) => id === account.id)}
            isOpen={openId === account.id}
            onToggle={() => setOpenId(openId === account.id ? '' : account.id)}
            onReconnect={() => void connecting.reconnect(account)}
            onRemove={() => setRemoved(account)}
          />
        ))}
        {health.error && (
          <RetryCallout onRetry={health.refetch}>
            {safeErrorMessage(health.error, t('mail.healthLoadError'))}
          </RetryCallout>
        )}
        {mayConnect && (
          <Button variant="ghost" size="sm" className="-ml-3 justify-self-start" onClick={connecting.openDialog}>
            <MailPlus size={14} aria-hidden />
            {t('mail.addMailbox')}
          </Button>
        )}
      </div>
      <ConfirmDialog
        isOpen={removed !== null}
        danger
        title={t('mail.disconnectAccountTitle')}
        message={t('mail.disconnectAccountHint', { email: removed?.email ?? '' })}
        confirmLabel={t('mail.disconnectAccount')}
        onConfirm={() =>
          removed &&
          submit(
            () => remove(removed),
            () => {},
          )
        }
        onCancel={() => setRemoved(null)}
      >
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
      </ConfirmDialog>
    </MailSettingsSection>
  )
}
