import { ArrowRight, Mail } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import type { MailAccount } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { BackLine } from './BackLine.tsx'
import { GoogleMark, MicrosoftMark } from './marks.tsx'
import { ImapSmtpConnectForm } from './ImapSmtpConnectForm.tsx'

type Step = { kind: 'choose' } | { kind: 'password'; isGmail: boolean } | { kind: 'shared' }
type OAuthProvider = 'gmail' | 'microsoft365'

interface OptionProps {
  icon: ReactNode
  title: string
  hint: string
  isBusy?: boolean
  isDisabled: boolean
  onClick(): void
}

const MailProviderOption = ({ icon, title, hint, isBusy = false, isDisabled, onClick }: OptionProps) => (
  <button
    type="button"
    disabled={isDisabled}
    aria-busy={isBusy}
    onClick={onClick}
    className="flex min-h-14 w-full items-center gap-3 rounded-lg border border-line px-3 py-2 text-left transition hover:border-line-strong hover:bg-hover disabled:opacity-50"
  >
    <span className="grid size-8 shrink-0 place-items-center text-muted">{icon}</span>
    <span className="min-w-0 flex-1">
      <span className="block font-medium">{title}</span>
      <span className="block text-xs text-muted">{hint}</span>
    </span>
    {isBusy ? <Spinner /> : <ArrowRight size={14} aria-hidden className="shrink-0 text-faint" />}
  </button>
)

interface Props {
  /** The mailbox of this address is connected again, with its password. */
  email?: string | undefined
  error: string
  /** Goes to the provider's page; for a shared mailbox with its address. */
  onOAuth(provider: OAuthProvider, sharedEmail?: string): Promise<unknown>
  onConnected(account: MailAccount): Promise<unknown>
}

/** The ways to connect a mailbox. */
export function MailAccountConnectChooser({ email, error, onOAuth, onConnected }: Props) {
  const t = useText()
  const [step, setStep] = useState<Step>(email ? { kind: 'password', isGmail: false } : { kind: 'choose' })
  const [started, setStarted] = useState<OAuthProvider | 'shared' | null>(null)
  const [sharedEmail, setSharedEmail] = useState('')
  const start = async (what: OAuthProvider | 'shared') => {
    if (started) return
    setStarted(what)
    await (what === 'shared' ? onOAuth('microsoft365', sharedEmail.trim()) : onOAuth(what))
    setStarted(null)
  }
  const back = () => setStep({ kind: 'choose' })

  switch (step.kind) {
    case 'password':
      return (
        <ImapSmtpConnectForm
          isGmail={step.isGmail}
          email={email}
          onBack={back}
          onConnected={onConnected}
          onUseMicrosoft={() => {
            back()
            void start('microsoft365')
          }}
        />
      )
    case 'shared':
      return (
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            event.preventDefault()
            if (sharedEmail.trim()) void start('shared')
          }}
        >
          <BackLine title={t('mail.connectSharedTitle')} hint={t('mail.connectSharedHint')} onBack={back} />
          <Input
            type="email"
            autoFocus
            data-voice-dictation-exclude="true"
            label={t('mail.sharedAddress')}
            placeholder="hello@company.com"
            value={sharedEmail}
            onChange={({ currentTarget }) => setSharedEmail(currentTarget.value)}
          />
          {error && (
            <Callout tone="error" role="alert">
              {error}
            </Callout>
          )}
          <Button type="submit" className="justify-self-end" disabled={!sharedEmail.trim() || started !== null}>
            {started === 'shared' && <Spinner />}
            {t('mail.continueMicrosoft')}
          </Button>
        </form>
      )
    case 'choose':
      return (
        <div className="grid gap-3">
          {error && (
            <Callout tone="error" role="alert">
              {error}
            </Callout>
          )}
          <div role="group" aria-label={t('mail.chooseProvider')} className="grid gap-2">
            <MailProviderOption
              icon={<GoogleMark />}
              title={t('mail.connect.googleTitle')}
              hint={t('mail.connect.googleHint')}
              isBusy={started === 'gmail'}
              isDisabled={started !== null}
              onClick={() => void start('gmail')}
            />
            <MailProviderOption
              icon={<MicrosoftMark />}
              title={t('mail.connect.microsoftTitle')}
              hint={t('mail.connect.microsoftHint')}
              isBusy={started === 'microsoft365'}
              isDisabled={started !== null}
              onClick={() => void start('microsoft365')}
            />
            <MailProviderOption
              icon={<Mail size={18} aria-hidden />}
              title={t('mail.connect.otherTitle')}
              hint={t('mail.connect.otherHint')}
              isDisabled={started !== null}
              onClick={() => setStep({ kind: 'password', isGmail: false })}
            />
          </div>
          <div className="-ml-3 flex flex-wrap gap-x-2">
            <Button variant="ghost" size="sm" onClick={() => setStep({ kind: 'password', isGmail: true })}>
              {t('mail.connect.gmailPassword')}
            </Button>
            <Button variant="ghost" size="sm" onClick={() => setStep({ kind: 'shared' })}>
              {t('mail.connectShared')}
            </Button>
          </div>
        </div>
      )
  }
}
