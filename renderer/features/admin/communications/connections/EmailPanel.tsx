/*
 * Sets up or changes the mailbox from which campaigns are sent. The fields are held by
 * `useMailAccountForm`, the password apart from them in the component's own state. Saving and
 * taking over the platform's mail both go through `send`, which does the work, forgets the held
 * form and has the parent reload, then reports success and closes. A new mailbox is made through
 * `connectOnce`; a known one is first merged with its newest stored state.
 */
import { useRef, useState } from 'react'
import {
  createCommsEmailConnection,
  createEmailConnectionFromPlatform,
  listCommsConnections,
  updateCommsEmailConnection,
  type CommsConnection,
} from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { NumberField } from '../../../../ui/fields/NumberField.tsx'
import { TextDifferences } from '../../../../ui/compare/TextDifferences.tsx'
import { makeOnce } from '../../../../ui/forms/made-once.ts'
import { useSubmission } from '../../../../ui/forms/useSubmission.ts'
import { Input } from '../../../../ui/Input.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { SlidePanel } from '../../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { Toggle } from '../../../../ui/Toggle.tsx'
import { useMailAccountForm } from '../data/use-mail-account-form.ts'
import {
  changedMailAccount,
  choosePreset,
  mailAccountInput,
  mergeMailAccount,
  needsPassword,
  typeAddress,
  type MailAccountForm,
} from '../logic/mail-account.ts'
import { PresetPicker } from './PresetPicker.tsx'

/** An answer that got lost may have made it already. */
const connectOnce = (what: readonly unknown[], make: () => Promise<CommsConnection>, address?: string) =>
  makeOnce(['mailbox for campaigns', ...what], make, {
    list: listCommsConnections,
    // With an address, only a mailbox sending from exactly that address is a match, so an existing
    // one with another address doesn't pass for the new one. Without an address, as when the
    // platform's mail is taken over, any email connection matches.
    isIt: ({ provider, fromEmail }) => provider === 'email' && (!address || fromEmail === address),
  })

interface Props {
  isOpen: boolean
  connection: CommsConnection | undefined
  onClose(): void
  onSaved(): Promise<unknown>
}

/**
 * Kept apart from the panel so that its state can be thrown away by a change of key.
 */
function EmailForm({ connection, onClose, onSaved }: Omit<Props, 'isOpen'>) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { form, begun, change, forget } = useMailAccountForm(connection)
  /** Stays in this form, and nowhere else on this computer. */
  const [password, setPassword] = useState('')
  /** Another password is another attempt; the password itself names none. */
  const passwords = useRef(0)
  // Set only by trying to save, so a form just opened shows no error. Typing in the password field
  // clears it again.
  const [isMissing, setMissing] = useState(false)
  const title = t('admin.communications.connections.emailTitle')
  // `contested` holds the differences shown under the fields. While there are any, the next save
  // counts as a decision to go ahead with them.
  const { isBusy, error, contested, submit } = useSubmission(true, 'api.admin.communicationsRequestError', title)
  // Follows the form at each render, so for a known mailbox it can turn true while the fields are
  // being changed. A line under the password then asks for it again.
  const needsNew = needsPassword(form, connection)
  // Builds on the form of this render. Two calls in one event would both start from the same form,
  // and the second would undo the first: `set({ port })` and then `set({ secure })` would lose the
  // port. Such changes belong in one call.
  const set = (changes: Partial<MailAccountForm>) => change({ ...form, ...changes })
  // Gives the props that the plain text fields share. Where a field is null or undefined the
  // sender's address stands in for it; a field emptied by hand is still a text, so it stays empty.
  const text = (field: 'host' | 'user' | 'fromName' | 'replyTo' | 'label') => ({
    label: t(`admin.communications.connections.${field}`),
    value: form[field] ?? form.fromEmail,
    spellCheck: false,
    onChange: ({ currentTarget }: { currentTarget: HTMLInputElement }) => set({ [field]: currentTarget.value }),
  })

  // The held form is forgotten only after the work has succeeded, so a failure leaves everything
  // typed in place. The reload isn't awaited, so the panel doesn't wait for the list before it
  // closes.
  const send = (work: () => Promise<CommsConnection>) =>
    submit(
      async () => {
        await work()
        forget()
        void onSaved()
      },
      () => {
        addNotification({ type: 'success', message: t('admin.communications.connections.saved') })
        onClose()
      },
    )
  const save = () => {
    // Checked here because the password field isn't marked as required: for a known mailbox it may
    // stay empty to keep the stored one. Spaces alone count as empty.
    setMissing(needsNew && !password.trim())
    if (needsNew && !password.trim()) return
    // Serves the making of a new mailbox; an update builds its own input from the merged form.
    const input = mailAccountInput(form, password)
    const update = async (known: CommsConnection) => {
      // Another administrator may have changed it since it was opened.
      const newest = (await listCommsConnections()).find(({ id }) => id === known.id) ?? known
      // `isSure` is true when differences were already on show before this save, so pressing save
      // a second time is the answer to them.
      const how = { hasPassword: password.trim() !== '', isSure: contested.length > 0 }
      // The merge and the comparison after it use the same connection just read, not the one the
      // panel was opened with. If it is no longer in the list, `known` takes its place and the
      // update is still sent to its id.
      const merged = mergeMailAccount(form, begun, newest, how)
      return updateCommsEmailConnection(known.id, changedMailAccount(merged, password, newest))
    }
    // For a new mailbox the form and the count name the attempt. Saving again unchanged gives the
    // same key, such as the form with 0; one change to the password makes that 1 and so a new
    // attempt.
    void send(() =>
      connection
        ? update(connection)
        : connectOnce([form, passwords.current], () => createCommsEmailConnection(input), input.fromEmail),
    )
  }
  return (
    <form
      className="grid gap-5"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        save()
      }}
    >
      <Callout
        action={
          <Button
            variant="secondary"
            size="sm"
            disabled={isBusy}
            onClick={() => void send(() => connectOnce(['platform'], createEmailConnectionFromPlatform))}
          >
            {t('admin.communications.connections.usePlatformEmail')}
          </Button>
        }
      >
        {t('admin.communications.connections.platformEmailHint')}
      </Callout>
      <Input
        type="email"
        autoFocus
        required
        autoComplete="off"
        label={t('admin.communications.connections.fromEmail')}
        placeholder="news@example.com"
        value={form.fromEmail}
        onChange={({ currentTarget }) => change(typeAddress(form, currentTarget.value, !connection))}
      />
      <PresetPicker value={form.choice} onChange={(choice) => change(choosePreset(form, choice))} />
      <div className="grid grid-cols-[minmax(0,1fr)_6rem] items-start gap-3">
        <Input {...text('host')} required placeholder="smtp.example.com" />
        <NumberField
          isWhole
          min={1}
          max={65_535}
          label={t('admin.communications.connections.port')}
          value={form.port}
          onChange={(port) => set({ port })}
        />
      </div>
      <Toggle
        label={t('admin.communications.connections.secure')}
        checked={form.secure}
        onChange={(secure) => set({ secure })}
      />
      <Input {...text('user')} required autoComplete="off" />
      <div className="grid gap-1.5">
        <Input
          type="password"
          autoComplete="new-password"
          spellCheck={false}
          data-voice-dictation-exclude="true"
          label={t('admin.communications.connections.password')}
          placeholder={needsNew ? '' : t('admin.communications.connections.passwordKeep')}
          value={password}
          onChange={({ currentTarget }) => {
            setPassword(currentTarget.value)
            // Counts changes, not finished passwords: typing three letters one by one raises it by
            // three. It is a ref because nothing on the screen depends on it.
            passwords.current++
            setMissing(false)
          }}
          {...(isMissing && { error: t('admin.communications.connections.passwordRequired') })}
        />
        {connection && needsNew && !isMissing && (
          <p role="status" className="text-xs leading-4.5 text-warning">
            {t('admin.communications.connections.passwordAgain')}
          </p>
        )}
      </div>
      <Input {...text('fromName')} />
      <Input {...text('replyTo')} type="email" />
      <Input {...text('label')} />
      {connection && (
        <p className="text-xs leading-4.5 text-muted">{t('admin.communications.connections.testStored')}</p>
      )}
      {error && (
        <p role="alert" className="text-error">
          {error}
        </p>
      )}
      {contested.length > 0 && <TextDifferences texts={contested} />}
      <div className="flex justify-end gap-2">
        <Button
          variant="ghost"
          onClick={() => {
            // What is on its way may still fail.
            if (!isBusy) forget()
            // Closing doesn't stop a save under way: `send` goes on and forgets the held form
            // itself once the work has succeeded.
            onClose()
          }}
        >
          {t(isBusy ? 'common.close' : 'common.cancel')}
        </Button>
        <Button type="submit" disabled={isBusy}>
          {isBusy && <Spinner />}
          {t('common.save')}
        </Button>
      </div>
    </form>
  )
}

/** The mailbox from which campaigns are sent. */
export function EmailPanel({ isOpen, connection, onClose, onSaved }: Props) {
  // The form is keyed by the connection's id, which is undefined before the first mailbox exists.
  // When a mailbox is first connected or another takes its place, the form starts anew with an
  // empty password.
  const t = useText()
  return (
    <SlidePanel open={isOpen} onClose={onClose} title={t('admin.communications.connections.emailTitle')}>
      <EmailForm key={connection?.id} connection={connection} onClose={onClose} onSaved={onSaved} />
    </SlidePanel>
  )
}
