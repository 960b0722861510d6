/*
 * Lets a signed-in person accept a workspace invitation, or change to the account it was meant
 * for. The token from the route goes to acceptInvitation, whose answer lands in either joined or
 * refusal, and the render picks its card from these two and the user. Someone without an account
 * is sent to login or registration with the invitation as the way back. After joining, a timer or
 * a button opens the workspace.
 */
import { CircleCheck, MailOpen, MailX, Repeat } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { acceptInvitation, type CodedError, type JoinedWorkspace } from '../../../api/account.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { RichText } from '../../../ui/RichText.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Card, CardTitle } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import { SubmitButton } from '../components/SubmitButton.tsx'
import { TextLink } from '../components/TextLink.tsx'
import type { PageProps } from '../frame/shown-address.ts'
import { backToInvitation, tellRefusal, type InvitationRefusal } from '../logic/invitation.ts'

/**
 * Milliseconds the success card stays before the page moves on by itself.
 */
const MOVE_ON_MS = 2500

function Accepted({ orgSlug, slug, name, alreadyMember }: JoinedWorkspace) {
  const t = useText()
  const navigate = useNavigate()
  // The workspace path needs both slugs. If either is missing or empty, the start page is the
  // target for the timer as well as the button.
  const target = orgSlug && slug ? workspacePath({ orgSlug, wsSlug: slug }) : '/'
  // The cleanup stops the timer when the card goes away, so pressing the button early does not
  // lead to a second navigation later.
  useEffect(() => {
    const timer = setTimeout(() => void navigate(target, { replace: true }), MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [navigate, target])
  return (
    <Card role="status">
      <Mark icon={<CircleCheck />} hue="success" />
      <CardTitle title={t(alreadyMember ? 'invite.alreadyMemberTitle' : 'invite.acceptedTitle')}>
        <RichText text={alreadyMember ? 'invite.alreadyMemberMessage' : 'invite.acceptedMessage'} values={{ name }} />
        <br />
        {t('invite.redirecting')}
      </CardTitle>
      <Button size="lg" className="w-full" onClick={() => void navigate(target, { replace: true })}>
        {t('invite.openWorkspace')}
      </Button>
    </Card>
  )
}

/** Only for the signed-in: who they are, since the invitation is for one address. */
function SignedInAs({ email }: { email: string | undefined }) {
  // With an undefined or empty email the expression gives that value itself, for which React draws
  // nothing, so callers need not check first.
  return (
    email && (
      <p className="rounded-lg border border-line bg-elevated px-3.5 py-2.5 text-muted wrap-anywhere [&_strong]:font-medium [&_strong]:text-ink">
        <RichText text="invite.signedInAs" values={{ email }} />
      </p>
    )
  )
}

/**
 * Both links carry the token, so that the visitor can return to this invitation after signing in
 * or creating an account.
 */
function Newcomer({ token }: { token: string }) {
  const t = useText()
  return (
    <Card data-pell-ecran="invite">
      <Mark icon={<MailOpen />} />
      <CardTitle title={t('invite.receivedTitle')}>{t('invite.receivedMessage')}</CardTitle>
      <div className="grid gap-2">
        <ButtonLink to={backToInvitation('/login', token)} size="lg" className="w-full">
          {t('invite.signIn')}
        </ButtonLink>
        <ButtonLink to={backToInvitation('/register', token)} variant="secondary" size="lg" className="w-full">
          {t('invite.createAccount')}
        </ButtonLink>
      </div>
    </Card>
  )
}

export function InviteAcceptPage({ params: { token = '' } }: PageProps) {
  const t = useText()
  const navigate = useNavigate()
  const { user, logout, refreshUser } = useAuth()
  // Holds only the action under way. The results live in joined and refusal, so going back to
  // 'asking' does not hide a refusal.
  const [status, setStatus] = useState<'asking' | 'accepting' | 'switching'>('asking')
  const [joined, setJoined] = useState<JoinedWorkspace | null>(null)
  const [refusal, setRefusal] = useState<InvitationRefusal | null>(null)
  const isSwitching = status === 'switching'

  // Both endings are stored as state and nothing is thrown to the caller, which is why the button
  // can start it with void.
  const accept = async () => {
    setRefusal(null)
    setStatus('accepting')
    try {
      // The refresh starts only after the join succeeded and is not awaited. It has its own catch,
      // so a failed refresh gives a warning and cannot turn a successful join into a refusal.
      setJoined(await acceptInvitation(token))
      // The link came by e-mail, which has confirmed the address.
      void refreshUser().catch(warnOnFailure('account refresh after an invitation'))
    } catch (error) {
      // The code and the inviter's name are kept beside the message, because tellRefusal chooses
      // the wording from the refusal and the hint may name the inviter.
      const { code, inviterName } = error as CodedError
      setRefusal({ code, inviterName, message: safeErrorMessage(error, t('invite.cannotAccept')) })
    }
    // The check on the current value matters because the switch button stays usable while
    // accepting. If 'switching' was set meanwhile, it must remain, or the buttons would be enabled
    // again and the newcomer card could appear during the sign-out.
    setStatus((now) => (now === 'accepting' ? 'asking' : now))
  }
  // The login page gets the invitation as its way back, so the other account lands here again.
  // Replacing the history entry keeps the back button from returning to the page of the old
  // account.
  const switchAccount = async () => {
    setStatus('switching')
    await logout()
    await navigate(backToInvitation('/login', token), { replace: true })
  }

  // joined comes first, so the success card stays whatever the account refresh does to user.
  if (joined) return <Accepted {...joined} />
  // Signing out takes the account away before the page is left.
  if (!user && !isSwitching) return <Newcomer token={token} />
  if (refusal) {
    // otherAccount has two roles: when set, it makes the switch button appear and also names its
    // variant. Without a hint for this refusal, the card falls back to the message stored by
    // accept.
    const { title, hint, otherAccount } = tellRefusal(refusal)
    return (
      <Card>
        <Mark icon={<MailX />} hue="failure" />
        <CardTitle title={t(title)}>
          {hint ? t(hint, { name: refusal.inviterName ?? '' }) : <span className="text-error">{refusal.message}</span>}
        </CardTitle>
        <SignedInAs email={user?.email} />
        {otherAccount && (
          <Button
            variant={otherAccount}
            size="lg"
            className="w-full"
            disabled={isSwitching}
            onClick={() => void switchAccount()}
          >
            {isSwitching ? <Spinner /> : <Repeat size={16} aria-hidden />}
            {t('invite.switchAccount')}
          </Button>
        )}
        <p className="text-center">
          <TextLink to="/">{t('invite.backToDashboard')}</TextLink>
        </p>
      </Card>
    )
  }
  // Reached only with no result yet and with a user, or while switching. During a switch both
  // buttons are disabled, so the invitation cannot be accepted with an account that is being
  // signed out.
  return (
    <Card data-pell-ecran="invite">
      <Mark icon={<MailOpen />} />
      <CardTitle title={t('invite.youAreInvited')}>{t('invite.clickToAccept')}</CardTitle>
      <SignedInAs email={user?.email} />
      <div className="grid justify-items-center gap-2">
        <SubmitButton
          type="button"
          variant="primary"
          label={t('invite.joinWorkspace')}
          busyLabel={t('invite.accepting')}
          busy={status === 'accepting'}
          disabled={isSwitching}
          onClick={() => void accept()}
        />
        <Button variant="ghost" size="sm" disabled={isSwitching} onClick={() => void switchAccount()}>
          {t('invite.switchAccount')}
        </Button>
      </div>
    </Card>
  )
}
