/*
 * Turns signing in with a second factor on and off, and shows the backup codes that come with it.
 * `user.twoFactorEnabled` chooses between the two halves, while `freshCodes` belongs to the parent
 * and puts the codes panel above them. Turning it on takes two steps: `setup2fa` brings the QR
 * code and key, then a code from the person's app confirms them. Turning it off needs the password
 * and a code, and ends in a sign-out. Where a request fails, the account is looked up again,
 * because the change may have gone through without its answer.
 */
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { disable2fa, enable2fa, regenerate2faBackupCodes, setup2fa, type TwoFactorSetup } from '../../../api/account.ts'
import { fetchMe } from '../../../api/auth.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { AccountPanel } from './account-panel.ts'
import { useFocusBack } from '../frame/useFocusBack.ts'
import { CodeField, DIGITS } from './CodeField.tsx'
import { FormActions } from './FormActions.tsx'
import { PasswordRequiredNotice } from './PasswordRequiredNotice.tsx'
import { TwoFactorBackupCodesGenerator, TwoFactorBackupCodesPanel } from './TwoFactorBackupCodes.tsx'
import { useAttempt } from './use-attempt.ts'

interface Props {
  user: SessionUser
  panel: AccountPanel
  /** Shown until the person says that they have them. */
  freshCodes: readonly string[] | null
  onFreshCodes(codes: readonly string[] | null): void
}

/** An answer that got lost may have turned it off already. */
const disableOnce = (password: string, code: string) =>
  disable2fa(password, code).catch(async (failure: unknown) => {
    // The lookup may bring nothing, hence the optional access on the next line.
    const account = await lookBriefly(fetchMe())
    // Only a clear `false` turns the failure into a success. With no account to look at, the state
    // is unknown and the first error is thrown on.
    if (account?.twoFactorEnabled !== false) throw failure
  })

/** An answer that got lost may have turned it on already. Its backup codes went with it: new ones take their place. */
const enableOnce = (code: string) =>
  enable2fa(code).catch(async (failure: unknown) => {
    const account = await lookBriefly(fetchMe())
    // The reverse check: the account must be seen to have it on, otherwise the first error goes to
    // the form.
    if (!account?.twoFactorEnabled) throw failure
    // Uses the same code a second time. If that fails, the empty list still counts as a success,
    // because the second factor is on; `Disabled` then warns that there are no codes instead of
    // reporting a failed activation.
    return regenerate2faBackupCodes(code).catch(() => ({ backupCodes: [] }))
  })

/**
 * Open only while the panel is 'disable-2fa', so password and code are gone from state once it
 * closes.
 */
function DisableForm({ onCancel }: { onCancel(): void }) {
  const t = useText()
  const { logout } = useAuth()
  const { addNotification } = useNotifications()
  const [password, setPassword] = useState('')
  // This field takes a backup code too, so the form accepts `DIGITS` characters or more, where the
  // setup form wants exactly `DIGITS`.
  const [code, setCode] = useState('')
  const { isBusy, error, attempt } = useAttempt('api.auth.disable2faFailed')
  return (
    <form
      className="grid gap-4 rounded-lg border border-line-strong bg-elevated p-4"
      onSubmit={(event) => {
        event.preventDefault()
        void attempt(
          () => disableOnce(password, code),
          () => {
            // Announced before the sign-out, which is the last step of a successful attempt.
            addNotification({ type: 'success', message: t('settings.twoFaDisabled') })
            return logout()
          },
        )
      }}
    >
      <p className="leading-5">{t('settings.twoFaDisableConfirm')}</p>
      <Input
        autoFocus
        type="password"
        autoComplete="current-password"
        label={t('settings.password')}
        className="max-w-80"
        data-voice-dictation-exclude="true"
        value={password}
        onChange={(event) => setPassword(event.target.value)}
      />
      <CodeField label={t('settings.twoFaDisableCodeLabel')} takesBackup value={code} onChange={setCode} />
      <FormActions
        error={error}
        isBusy={isBusy}
        onCancel={onCancel}
        isDangerous
        label={t('common.confirm')}
        busyLabel={t('settings.twoFaDisabling')}
        canSubmit={password !== '' && code.length >= DIGITS}
      />
    </form>
  )
}

/**
 * An account without a password gets a notice in place of the button, since `DisableForm` can't be
 * sent with an empty password. The generator is left out while fresh codes are on screen, so one
 * set can't be replaced before it was put away.
 */
function Enabled({ user, panel, freshCodes, onFreshCodes }: Props) {
  const t = useText()
  // Told whether the form stands in the button's place, so that focus can return to the button
  // afterwards.
  const button = useFocusBack(panel.panel === 'disable-2fa')
  return (
    <>
      <Callout tone="success">
        <p className="font-semibold">{t('settings.twoFaEnabled')}</p>
        <p className="text-muted">{t('settings.twoFaProtected')}</p>
      </Callout>
      {!freshCodes && <TwoFactorBackupCodesGenerator onCodes={onFreshCodes} />}
      {!user.hasPassword ? (
        <PasswordRequiredNotice messageKey="settings.twoFaDisableNeedsPassword" />
      ) : panel.panel === 'disable-2fa' ? (
        <DisableForm onCancel={() => panel.close()} />
      ) : (
        <div>
          <Button ref={button} variant="danger" onClick={() => panel.open('disable-2fa')}>
            {t('settings.twoFaDisable')}
          </Button>
        </div>
      )}
    </>
  )
}

/**
 * The key is also given as text, for those who can't scan the image. A wrong code leaves the form
 * and its `setup` in place, so the person can try another without scanning again.
 */
function SetupForm({ setup, onDone, onCancel }: { setup: TwoFactorSetup; onDone: DoneWithSetup; onCancel(): void }) {
  const t = useText()
  const [code, setCode] = useState('')
  const { isBusy, error, attempt } = useAttempt('api.auth.invalidCode')
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        // The result of `enableOnce` goes straight to `onDone`, also when it was pieced together
        // after a lost answer.
        void attempt(() => enableOnce(code), onDone)
      }}
    >
      <p className="leading-5">{t('settings.twoFaScanQr')}</p>
      <img src={setup.qrCodeDataUrl} alt={t('settings.twoFaQrAlt')} className="size-44 rounded-lg bg-white p-2" />
      <p className="text-xs leading-5 text-muted">
        {t('settings.twoFaManualKey')} <code className="font-mono break-all text-ink select-all">{setup.secret}</code>
      </p>
      <CodeField label={t('settings.twoFaCodeLabel')} value={code} onChange={setCode} />
      <FormActions
        error={error}
        isBusy={isBusy}
        onCancel={onCancel}
        label={t('settings.twoFaActivate')}
        busyLabel={t('settings.twoFaActivating')}
        canSubmit={code.length === DIGITS}
      />
    </form>
  )
}
/**
 * An empty list means that it was turned on but no codes could be had.
 */
type DoneWithSetup = (made: { backupCodes: string[] }) => void

function Disabled({ onFreshCodes }: Pick<Props, 'onFreshCodes'>) {
  const t = useText()
  const { refreshUser } = useAuth()
  const { addNotification } = useNotifications()
  // Null shows the introduction with its button; a value shows the form for the code. Cancelling
  // drops the value, and the next start asks for a new setup.
  const [setup, setSetup] = useState<TwoFactorSetup | null>(null)
  // Covers the first step only; `SetupForm` has an attempt and an error of its own.
  const { isBusy, error, attempt } = useAttempt('api.auth.setup2faFailed')
  const button = useFocusBack(setup !== null)
  /** It may be on already, since an answer that got lost: then the page shows that. */
  const begin = () =>
    setup2fa().catch(async (failure: unknown) => {
      // If the refreshed user has it on, `TwoFactorSection` swaps this component for `Enabled`. If
      // not, the error thrown on below is shown above the button.
      await lookBriefly(refreshUser())
      throw failure
    })
  if (setup)
    return (
      <SetupForm
        setup={setup}
        onCancel={() => setSetup(null)}
        onDone={({ backupCodes }) => {
          const hasCodes = backupCodes.length > 0
          // An empty array is truthy and would open a panel without any codes, so it becomes null.
          // With two codes the panel opens and the notice is a success; with none there is only
          // the warning.
          onFreshCodes(hasCodes ? backupCodes : null)
          addNotification(
            hasCodes
              ? { type: 'success', message: t('settings.twoFaActivated') }
              : { type: 'warning', message: t('settings.twoFaActivatedWithoutCodes') },
          )
          // Comes last because the refreshed user replaces this component. A failure here is only
          // a warning: the second factor is on by now, whatever the refresh does.
          void refreshUser().catch(warnOnFailure('account refresh after two-factor sign-in was turned on'))
        }}
      />
    )
  return (
    <>
      <p className="max-w-prose leading-5 text-muted">{t('settings.twoFaSetupDescription')}</p>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div>
        <Button ref={button} aria-busy={isBusy} onClick={() => void attempt(begin, setSetup)}>
          {isBusy ? <Spinner /> : <ShieldCheck size={14} aria-hidden />}
          {t(isBusy ? 'settings.twoFaGenerating' : 'settings.twoFaSetup')}
        </Button>
      </div>
    </>
  )
}

/** Signing in with a second factor. */
export function TwoFactorSection(props: Props) {
  // Just after activation there are codes while `user` may still say that it is off. Then only the
  // codes panel shows, so the person isn't asked to set up again what they just turned on.
  const { user, freshCodes, onFreshCodes } = props
  return (
    <div className="grid gap-4">
      {freshCodes && (
        <TwoFactorBackupCodesPanel codes={freshCodes} email={user.email} onDone={() => onFreshCodes(null)} />
      )}
      {user.twoFactorEnabled ? <Enabled {...props} /> : !freshCodes && <Disabled onFreshCodes={onFreshCodes} />}
    </div>
  )
}
