/*
 * Shows the form for a new organization. For a signed-in user whose address is unconfirmed and who
 * is no super admin, it puts a notice above the fields and blocks creating. The notice can send
 * the verification mail again; how far that has come is state of the modal and is handed down,
 * while the error text stays in the notice. A submitted form creates the organization through
 * makeOnce and then hands it to the caller.
 */
import { MailWarning } from 'lucide-react'
import { useState } from 'react'
import { resendVerificationEmail } from '../../api/account.ts'
import { createOrganization, listOrganizations, type Organization } from '../../api/organizations.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { text, useText } from '../../core/i18n.ts'
import { makeOnce } from '../../ui/forms/made-once.ts'
import { NewPlaceForm } from './NewPlaceForm.tsx'

/**
 * The button can be pressed only in 'idle', so after 'sent' no further mail can be asked for as
 * long as the modal stays mounted.
 */
const RESEND_LABELS = {
  idle: 'settings.resendVerification',
  sending: 'settings.resending',
  sent: 'settings.verificationSent',
} as const

type Resend = keyof typeof RESEND_LABELS

interface ConfirmProps {
  email: string
  resend: Resend
  onResend(state: Resend): void
}

/** Nobody founds an organization with an address that may not be theirs. */
function ConfirmFirst({ email, resend, onResend: setResend }: ConfirmProps) {
  const t = useText()
  const [error, setError] = useState<string | null>(null)
  const send = async () => {
    setResend('sending')
    setError(null)
    try {
      await resendVerificationEmail()
      setResend('sent')
    } catch (failure) {
      // Back to 'idle' and not on to 'sent', so that the button works again and the mail can be
      // tried once more.
      setResend('idle')
      setError(safeErrorMessage(failure, text('api.auth.resendEmailFailed')))
    }
  }
  return (
    <div className="flex gap-3 rounded-lg bg-warning/12 p-3">
      <MailWarning size={18} aria-hidden className="mt-px shrink-0 text-warning" />
      <div className="min-w-0 wrap-anywhere">
        <p>{t('createOrg.verifyEmailFirst', { email })}</p>
        <button
          type="button"
          disabled={resend !== 'idle'}
          className="mt-1 font-medium text-accent-text hover:underline disabled:text-muted disabled:no-underline"
          onClick={() => void send()}
        >
          {t(RESEND_LABELS[resend])}
        </button>
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
      </div>
    </div>
  )
}

interface Props {
  isOpen: boolean
  onClose(): void
  onCreated(organization: Organization): unknown
}

export function CreateOrganizationModal({ isOpen, onClose, onCreated }: Props) {
  const t = useText()
  const { user } = useAuth()
  // Outlives the closed dialog: one mail is enough.
  const [resend, setResend] = useState<Resend>('idle')
  // Without a user this is false, so neither the notice nor the block appears.
  const isUnconfirmed = user !== null && !user.emailVerified && !user.isSuperAdmin
  return (
    <NewPlaceForm
      draftName="new-organization"
      isOpen={isOpen}
      onClose={onClose}
      title={t('createOrg.title')}
      size="sm"
      namePlaceholder={t('createOrg.namePlaceholder')}
      slugPlaceholder={t('createOrg.slugPlaceholder')}
      slugHint={t('createOrg.slugHint')}
      warning={isUnconfirmed && <ConfirmFirst email={user.email} resend={resend} onResend={setResend} />}
      isBlocked={isUnconfirmed}
      errorFallback="api.organizations.createError"
      create={async ({ name, slug }) => {
        const organization = await makeOnce(['organization', name, slug], () => createOrganization(name, slug), {
          list: listOrganizations,
          // The slug alone decides whether a listed organization is the wanted one; a different
          // name doesn't matter.
          isIt: (one) => one.slug === slug,
        })
        // Returned and not called here, because NewPlaceForm first clears the draft and runs this
        // as the step after it.
        return () => onCreated(organization)
      }}
    />
  )
}
