/*
 * Renders the second step of a sign-in, switching between a six-digit code and a backup code. The
 * parent holds the code, the error and the submitting state; only the choice of the kind of code
 * lives here. Each keystroke is filtered before it reaches onCodeChange, and the filtered value
 * decides whether the submit button is enabled.
 */
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { CardTitle } from './Card.tsx'
import { FormError } from './FormError.tsx'
import { Mark } from './Mark.tsx'
import { SubmitButton } from './SubmitButton.tsx'

interface Props {
  email: string
  /**
   * One value serves both kinds of code, which is why switching between them has to clear it.
   */
  code: string
  submitting: boolean
  error: string
  onCodeChange(code: string): void
  onSubmit(): void
  /**
   * Without it the button for going back is left out.
   */
  onBack?: () => void
}

const LINK =
  'w-fit rounded-xs text-muted underline-offset-4 transition hover:text-ink hover:underline disabled:opacity-40'

/** Asks for the code of the authenticator application, or for one of the backup codes. */
export function AuthTwoFactorForm({ email, code, submitting, error, onCodeChange, onSubmit, onBack }: Props) {
  const t = useText()
  const [useBackupCode, setUseBackupCode] = useState(false)
  // A backup code counts without spaces and dashes: 'ABCDE-12345' has 11 characters, 10 after the
  // replacement, and passes. The field's limit of 11 leaves room for that one dash. An
  // authenticator code needs no such step, as its field drops everything but digits: '123 456'
  // arrives as '123456'.
  const isValid = useBackupCode ? code.replace(/[\s-]/g, '').length === 10 : code.length === 6
  // Shared by both inputs. Their different keys make React mount a new input on a switch, so
  // autoFocus takes effect again.
  const field = { value: code, autoFocus: true, 'data-voice-dictation-exclude': 'true' }

  return (
    <form
      className="grid gap-5"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself and reloading the page.
        event.preventDefault()
        onSubmit()
      }}
    >
      <Mark icon={<ShieldCheck />} />
      <CardTitle title={t('auth.login.2fa.title')}>
        {t(useBackupCode ? 'auth.login.2fa.backupDescription' : 'auth.login.2fa.description')}{' '}
        <strong className="font-semibold wrap-anywhere text-ink">{email}</strong>.
      </CardTitle>
      {useBackupCode ? (
        <Input
          {...field}
          key="backup"
          label={t('auth.login.2fa.backupCodeLabel')}
          placeholder="XXXXX-XXXXX"
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
          className="text-center font-mono text-lg tracking-widest"
          onChange={({ target }) =>
            onCodeChange(
              target.value
                .toUpperCase()
                .replace(/[^0-9A-Z-]/g, '')
                .slice(0, 11),
            )
          }
        />
      ) : (
        <Input
          {...field}
          key="authenticator"
          label={t('auth.login.2fa.codeLabel')}
          placeholder={t('auth.login.2fa.codePlaceholder')}
          autoComplete="one-time-code"
          inputMode="numeric"
          className="text-center font-mono text-lg tracking-widest"
          onChange={({ target }) => onCodeChange(target.value.replace(/\D/g, '').slice(0, 6))}
        />
      )}
      <FormError error={error} />
      <SubmitButton
        label={t('auth.login.2fa.submit')}
        busyLabel={t('auth.login.2fa.submitting')}
        busy={submitting}
        disabled={!isValid}
      />
      <div className="flex flex-wrap justify-between gap-x-6 gap-y-2">
        {onBack && (
          <button type="button" className={LINK} onClick={onBack}>
            {t('auth.login.2fa.back')}
          </button>
        )}
        <button
          type="button"
          className={LINK}
          disabled={submitting}
          onClick={() => {
            // Flips the kind and empties the code in the same handler, so that six digits typed
            // for the authenticator do not turn up in the backup field.
            setUseBackupCode(!useBackupCode)
            onCodeChange('')
          }}
        >
          {t(useBackupCode ? 'auth.login.2fa.useAuthenticator' : 'auth.login.2fa.useBackupCode')}
        </button>
      </div>
    </form>
  )
}
