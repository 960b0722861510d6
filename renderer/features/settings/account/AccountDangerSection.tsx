/*
 * Renders the cards that concern an account as a whole: another verification mail while the
 * address is unverified, a data export, and the deletion of the account. The first two share a
 * small hook that runs their work, keeps a busy flag and turns a failure into a notification.
 * Deletion shows a notice, a button or a password form, depending on whether the account has a
 * password and which panel is open. A failed deletion stays in its form, with a list of what
 * blocks it if that is the cause. A completed one goes on to the logout, even if its answer got
 * lost.
 */
import { Download, MailWarning, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { Link } from 'react-router'
import {
  AccountDeletionBlockedError,
  deleteAccount,
  requestGdprExport,
  resendVerificationEmail,
  type AccountDeletionBlockers,
} from '../../../api/account.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { forgetLeftWords } from '../../../core/left-words.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { isSessionAlive } from '../../../core/session-probe.ts'
import type { TextKey } from '../../../core/texts.ts'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { saveFile } from '../../../ui/preview/file.ts'
import { RichText } from '../../../ui/RichText.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { SettingsSectionCard } from '../frame/SettingsSectionCard.tsx'
import { useFocusBack } from '../frame/useFocusBack.ts'
import type { AccountPanel } from './account-panel.ts'
import { FormActions } from './FormActions.tsx'
import { PasswordRequiredNotice } from './PasswordRequiredNotice.tsx'

/** A button whose work says how it went in a message. */
function useTelling(fallback: TextKey) {
  const t = useText()
  const { addNotification } = useNotifications()
  // The flag lives in the component that calls the hook, so an export under way doesn't hold up a
  // resend.
  const [isBusy, setBusy] = useState(false)
  // A failure of the work is caught here and told as an error message, which is why callers can
  // drop the promise with `void`. Success is left to the work: resending announces it, the export
  // just saves its file.
  const run = async (work: () => Promise<unknown>) => {
    // The buttons aren't disabled during the work, only marked with aria-busy, so this check turns
    // away a further run.
    if (isBusy) return
    dropSecondClick()
    setBusy(true)
    try {
      await work()
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
    }
    // Reached after success and failure alike, because the catch doesn't rethrow.
    setBusy(false)
  }
  // Without `as const` this would be an array of "boolean or function", and callers couldn't use
  // either item by its own type.
  return [isBusy, run] as const
}

function Verification({ email }: { email: string }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isBusy, run] = useTelling('api.auth.resendEmailFailed')
  const resend = async () => {
    // The success message has to follow the await: when the request rejects, it is skipped and
    // `run` reports the failure instead.
    await resendVerificationEmail()
    addNotification({ type: 'success', message: t('settings.verificationSent') })
  }
  return (
    <SettingsSectionCard title={t('settings.emailVerification')} icon={<MailWarning />} iconColor="amber">
      <p className="mb-3 max-w-prose leading-5 text-muted">
        <RichText text="settings.emailNotVerified" values={{ email }} />
      </p>
      <Button variant="secondary" aria-busy={isBusy} onClick={() => void run(resend)}>
        {isBusy && <Spinner />}
        {t(isBusy ? 'settings.resending' : 'settings.resendVerification')}
      </Button>
    </SettingsSectionCard>
  )
}

function DataExport() {
  const t = useText()
  // Requesting the data and saving the file run as one piece of work, so a failure of either is
  // reported with this fallback.
  const [isBusy, run] = useTelling('api.auth.gdprExportFailed')
  return (
    <SettingsSectionCard title={t('settings.gdpr.title')} icon={<Download />}>
      <p className="mb-3 max-w-prose leading-5 text-muted">{t('settings.gdpr.description')}</p>
      <Button
        variant="secondary"
        aria-busy={isBusy}
        onClick={() => void run(async () => saveFile(await requestGdprExport(), 'quillon-data-export.json'))}
      >
        {isBusy && <Spinner />}
        {t('settings.gdpr.download')}
      </Button>
    </SettingsSectionCard>
  )
}

const LINK = 'rounded-xs text-accent-text underline underline-offset-2'

/** What keeps an account from being deleted, each with the way to it. */
function Blockers({ organizations = [], workspaces = [], projects = [] }: AccountDeletionBlockers) {
  const t = useText()
  // The letter in front keeps keys of different kinds apart, and a workspace's key holds its
  // organization too: `w acme/web` and `w labs/web` are two lines. A project lacking either slug
  // gets no path, so its tuple has two items and it shows as plain words instead of a link.
  const lines: [key: string, words: string, to?: string][] = [
    ...organizations.map(({ slug, name }): [string, string, string] => [
      `o ${slug}`,
      t('settings.deleteBlocker.organization', { name }),
      `/o/${slug}/settings`,
    ]),
    ...workspaces.map(({ organizationSlug, slug, name }): [string, string, string] => [
      `w ${organizationSlug}/${slug}`,
      t('settings.deleteBlocker.workspace', { name }),
      `/o/${organizationSlug}/w/${slug}/settings`,
    ]),
    ...projects.map(({ id, name, organizationSlug: org, workspaceSlug: ws }): [string, string, string?] => [
      `p ${id}`,
      t('settings.deleteBlocker.project', { name }),
      ...(org && ws ? ([`/o/${org}/w/${ws}/projects/${id}`] as const) : ([] as const)),
    ]),
  ]
  return (
    <ul className="list-disc pl-5 leading-6">
      {lines.map(([key, words, to]) => (
        <li key={key} className="wrap-anywhere">
          {to ? (
            <Link to={to} className={LINK}>
              {words}
            </Link>
          ) : (
            words
          )}
        </li>
      ))}
    </ul>
  )
}

/**
 * Mounted only while the panel is open, so cancelling also drops the typed password and an earlier
 * failure.
 */
function DeletionForm({ onCancel }: { onCancel(): void }) {
  const t = useText()
  const { user, logout } = useAuth()
  const [password, setPassword] = useState('')
  const [failure, setFailure] = useState<unknown>(null)
  // Here the form itself says why.
  const tellElsewhere = useFailureNews(() => {}, t('settings.deleteAccount'))
  const [isBusy, setBusy] = useState(false)
  // Leads to the logout in two cases: the request succeeded, or it failed without a 401 and the
  // probe then says that the session is gone. Any other failure is shown in the form, which
  // becomes usable again.
  const remove = async () => {
    if (isBusy) return
    setBusy(true)
    // Takes the old message and its blockers off the screen while the new attempt runs.
    setFailure(null)
    try {
      await deleteAccount(password)
    } catch (error) {
      // Where only the answer got lost, the session has gone with the account. A 401 says that it had ended before.
      const hasAnswered = (error as { status?: number }).status === 401
      // Only a plain `false` from the probe counts as proof of the deletion; any other result
      // keeps the person in the form. Say the connection drops after the account was deleted: the
      // error has no 401, the probe gives `false`, and the code falls through to the logout. With
      // a 401 the probe isn't even started.
      if (hasAnswered || (await lookBriefly(isSessionAlive())) !== false) {
        setFailure(error)
        tellElsewhere(safeErrorMessage(error, t('api.auth.deleteAccountFailed')))
        // Returning here keeps a failed attempt from reaching the logout below.
        return setBusy(false)
      }
    }
    // The busy flag stays set from here on, so the form can't be sent again while the logout runs.
    await logout()
    // `user` is the one captured when the form was sent, so its id is still at hand after the
    // logout.
    if (user) forgetLeftWords(user.id)
  }
  const isBlocked = failure instanceof AccountDeletionBlockedError
  // Worked out even without a failure; the form passes it on only when `failure` is set.
  const message = isBlocked ? failure.message : safeErrorMessage(failure, t('api.auth.deleteAccountFailed'))
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and reload the page.
        event.preventDefault()
        void remove()
      }}
    >
      <Input
        autoFocus
        type="password"
        autoComplete="current-password"
        label={t('settings.deleteConfirmPassword')}
        className="max-w-80"
        data-voice-dictation-exclude="true"
        value={password}
        onChange={(event) => setPassword(event.target.value)}
      />
      {isBlocked && <Blockers {...failure.blockers} />}
      <FormActions
        isBusy={isBusy}
        onCancel={onCancel}
        error={failure ? message : ''}
        isDangerous
        label={t('settings.confirmDeletion')}
        busyLabel={t('settings.deleting')}
        canSubmit={password !== ''}
      />
    </form>
  )
}

function Deletion({ user, panel }: Props) {
  const t = useText()
  const button = useFocusBack(panel.panel === 'delete-account')
  let action: ReactNode = (
    <Button ref={button} variant="danger" onClick={() => panel.open('delete-account')}>
      {t('settings.deleteMyAccount')}
    </Button>
  )
  // The missing password is checked first: such an account gets the notice even if the panel
  // already names the deletion.
  if (!user.hasPassword) action = <PasswordRequiredNotice messageKey="settings.deleteNeedsPassword" />
  else if (panel.panel === 'delete-account') action = <DeletionForm onCancel={() => panel.close()} />
  return (
    <SettingsSectionCard title={t('settings.deleteAccount')} icon={<Trash2 />} isDangerous>
      <p className="mb-3 max-w-prose leading-5 text-muted">
        <RichText text="settings.deleteAccountWarning" />
      </p>
      {action}
    </SettingsSectionCard>
  )
}

interface Props {
  user: SessionUser
  panel: AccountPanel
}

/** What concerns the account as a whole. */
export const AccountDangerSection = (props: Props) => (
  <>
    {!props.user.emailVerified && <Verification email={props.user.email} />}
    <DataExport />
    <Deletion {...props} />
  </>
)
