import { ChevronDown, ExternalLink, ShieldCheck } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import type { MailAccount } from '../../../api/mail-records.ts'
import { connectMailImapSmtp } from '../../../api/mail.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useMailPlace } from '../place.ts'
import { useMailbox } from '../view/mailbox.tsx'
import { BackLine } from './BackLine.tsx'
import {
  findMailProviderPreset,
  isMicrosoftConsumerAddress,
  isSecureImap,
  isSecureSmtp,
  mailProviderPresetById,
  serversFor,
  type MailServerSettings,
} from './servers.ts'

interface Props {
  isGmail: boolean
  /** Given where a known mailbox is connected again. */
  email?: string | undefined
  onBack(): void
  onConnected(account: MailAccount): Promise<unknown>
  onUseMicrosoft(): void
}

const portOf = (text: string) => Math.trunc(Number(text)) || 0

/** Connects any mailbox by its servers. What is typed outlives it, but for the password. */
export function ImapSmtpConnectForm({ isGmail, email = '', onBack, onConnected, onUseMicrosoft }: Props) {
  const t = useText()
  const serversId = useId()
  const { orgSlug, wsSlug } = useMailPlace()
  const mailbox = useMailbox()
  const first = { address: email, displayName: '', typed: {} as Partial<MailServerSettings> }
  const { form, change, taken } = useFormDraft(`mailbox.${orgSlug}/${wsSlug}/${email}`, first)
  const { address, displayName, typed } = form
  const [password, setPassword] = useState('')
  const [isOpen, setOpen] = useState(false)
  const chosen = isGmail ? mailProviderPresetById('gmail') : undefined
  const known = findMailProviderPreset(address) ?? chosen
  const { isBusy, error, submit } = useSubmission(true, 'mail.imap.connectError', t('mail.connect.title'), {
    onError: () => {
      if (!known) setOpen(true)
    },
  })
  const foot = useRef<HTMLDivElement>(null)
  // The servers that unfold take the room of why it failed, and of the next try.
  useEffect(() => {
    if (error) foot.current?.scrollIntoView({ block: 'nearest' })
  }, [error])
  const servers = serversFor(address, chosen, typed)
  const { imapHost, imapPort, smtpHost, smtpPort, smtpSecure } = servers
  const isMicrosoft = isMicrosoftConsumerAddress(address)
  const canSend =
    address.includes('@') &&
    password !== '' &&
    [imapHost, smtpHost].every((host) => host.trim()) &&
    imapPort > 0 &&
    smtpPort > 0 &&
    !isMicrosoft
  const edit = (changes: Partial<MailServerSettings>) => change({ typed: { ...typed, ...changes } })

  const connect = () => {
    if (!canSend) return
    const name = displayName.trim()
    void submit(
      async () => {
        const account = await connectMailImapSmtp(orgSlug, wsSlug, {
          ...servers,
          email: address.trim(),
          ...(name && { displayName: name }),
          password,
          imapHost: imapHost.trim(),
          smtpHost: smtpHost.trim(),
          smtpStartTls: !smtpSecure,
        })
        taken()
        // Whoever has closed the dialog is not led to the new mailbox, but finds it.
        void mailbox.accountList.reload()
        return account
      },
      (account) => void onConnected(account),
    )
  }
  const summary =
    imapHost && smtpHost
      ? t('mail.imap.serversDetected', { servers: known?.label ?? `${imapHost} · ${smtpHost}` })
      : t('mail.imap.serversPending')
  return (
    <form
      noValidate
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        connect()
      }}
    >
      <BackLine
        title={chosen ? t('mail.imap.titleFor', { provider: chosen.label }) : t('mail.imap.title')}
        hint={t(isGmail ? 'mail.imap.gmailHint' : 'mail.imap.hint')}
        onBack={onBack}
      />
      <Input
        type="email"
        autoComplete="username"
        required
        autoFocus={!email}
        data-voice-dictation-exclude="true"
        label={t('mail.imap.email')}
        placeholder={isGmail ? 'ada@gmail.com' : t('mail.imap.emailPlaceholder')}
        value={address}
        onChange={({ currentTarget }) => change({ address: currentTarget.value })}
      />
      {isMicrosoft && (
        <Callout
          role="status"
          action={
            <Button size="sm" variant="secondary" onClick={onUseMicrosoft}>
              {t('mail.connect.microsoftAction')}
            </Button>
          }
        >
          {t('mail.imap.outlookHint')}
        </Callout>
      )}
      <div className="grid gap-1.5">
        <Input
          type="password"
          autoComplete="current-password"
          required
          autoFocus={Boolean(email)}
          data-voice-dictation-exclude="true"
          label={t('mail.imap.password')}
          value={password}
          onChange={({ currentTarget }) => setPassword(currentTarget.value)}
        />
        {!isGmail && <p className="text-xs text-muted">{t('mail.imap.passwordHint')}</p>}
        {known?.appPasswordUrl && (
          <a
            href={known.appPasswordUrl}
            target="_blank"
            rel="noopener noreferrer"
            className="inline-flex w-fit items-center gap-1.5 text-xs text-accent-text hover:underline"
          >
            {t('mail.imap.createAppPassword', { provider: known.label })}
            <ExternalLink size={12} aria-hidden />
          </a>
        )}
      </div>
      <div className="rounded-lg border border-line">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? serversId : undefined}
          onClick={() => setOpen(!isOpen)}
          className="flex min-h-11 w-full items-center gap-3 rounded-lg px-3 py-2 text-left hover:bg-hover"
        >
          <span className="min-w-0 flex-1">
            <span className="block font-medium">{t('mail.imap.servers')}</span>
            <span className="block truncate text-xs text-muted">{summary}</span>
          </span>
          <ChevronDown size={14} aria-hidden className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />
        </button>
        {isOpen && (
          <div id={serversId} className="grid grid-cols-[minmax(0,1fr)_6rem] gap-3 p-3 pt-1">
            <Input
              data-voice-dictation-exclude="true"
              label={t('mail.imap.imapServer')}
              placeholder="imap.company.com"
              value={imapHost}
              onChange={({ currentTarget }) => edit({ imapHost: currentTarget.value })}
            />
            <Input
              inputMode="numeric"
              label={t('mail.imap.port')}
              value={imapPort || ''}
              onChange={({ currentTarget }) => {
                const port = portOf(currentTarget.value)
                edit({ imapPort: port, imapSecure: isSecureImap(port) })
              }}
            />
            <Input
              data-voice-dictation-exclude="true"
              label={t('mail.imap.smtpServer')}
              placeholder="smtp.company.com"
              value={smtpHost}
              onChange={({ currentTarget }) => edit({ smtpHost: currentTarget.value })}
            />
            <Input
              inputMode="numeric"
              label={t('mail.imap.port')}
              value={smtpPort || ''}
              onChange={({ currentTarget }) => {
                const port = portOf(currentTarget.value)
                edit({ smtpPort: port, smtpSecure: isSecureSmtp(port) })
              }}
            />
            <SelectField
              className="col-span-2"
              label={t('mail.imap.smtpSecurity')}
              value={smtpSecure ? 'tls' : 'starttls'}
              options={[
                { value: 'tls', label: t('mail.imap.securityTls') },
                { value: 'starttls', label: t('mail.imap.securityStartTls') },
              ]}
              onChange={(security) => edit({ smtpSecure: security === 'tls' })}
            />
            <div className="col-span-2">
              <Input
                label={t('mail.imap.displayName')}
                placeholder={t('mail.imap.displayNamePlaceholder')}
                value={displayName}
                onChange={({ currentTarget }) => change({ displayName: currentTarget.value })}
              />
            </div>
          </div>
        )}
      </div>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div ref={foot} className="flex scroll-mb-5 flex-wrap items-center justify-between gap-3">
        <p className="flex min-w-0 flex-1 basis-40 items-center gap-2 text-xs text-muted">
          <ShieldCheck size={14} aria-hidden className="shrink-0" />
          {t('mail.imap.security')}
        </p>
        <Button type="submit" disabled={!canSend} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {t(isBusy ? 'mail.imap.testing' : 'mail.imap.connect')}
        </Button>
      </div>
    </form>
  )
}
