/*
 * Collects the fields of a new account and registers it through the auth context. The submission
 * passed in runs create and supplies the submitting and error states shown here. If the address is
 * already taken, the form first tries to sign in with the same password, and only when that fails
 * does the error appear, with links to the login and the password reset.
 */
import { useState } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { useText } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { Input } from '../../../ui/Input.tsx'
import { lookAway } from '../logic/persona-looks.ts'
import { readSiteAttribution, withAuthLinkParams } from '../logic/site-attribution.ts'
import type { Submission } from '../logic/submission.ts'
import { useWebsitePages } from '../logic/website.ts'
import { EmailField } from './EmailField.tsx'
import { FormError } from './FormError.tsx'
import { SubmitButton } from './SubmitButton.tsx'
import { OutsideLink, TextLink } from './TextLink.tsx'

interface Props {
  redirect: string
  query: URLSearchParams
  /**
   * Owned by the parent, so its state can be shared with other ways in on the same page.
   */
  submission: Submission
}

export function NewAccountForm({ redirect, query, submission: { submitting, error, submit } }: Props) {
  const t = useText()
  const pages = useWebsitePages()
  const { register, login } = useAuth()
  // All fields share one state object, so each change has to keep the others.
  const [{ email, name, password, acceptTerms }, setFields] = useState({
    email: '',
    name: '',
    password: '',
    acceptTerms: false,
  })
  // Merges into the latest fields rather than those of the last render, so two changes in a row do
  // not undo each other.
  const change = (changed: object) => setFields((fields) => ({ ...fields, ...changed }))
  // The translated text is what identifies this failure, both here and in create. It works only as
  // long as the error's message is the translation of this same key.
  const taken = t('api.auth.emailAlreadyRegistered')
  const isKnown = error === taken

  /** Whether what was typed opens an account. */
  const canEnter = (address: string) =>
    login(address, password, redirect).then(
      (challenge) => challenge === null,
      () => false,
    )
  // Registers, and on the taken message tries canEnter before giving up. A null from login means
  // signed in, and the failure is dropped; a further challenge or a rejection counts as no, and
  // the original failure is thrown on to submit. Any other failure is thrown on without that
  // attempt.
  const create = async () => {
    const siteAttribution = readSiteAttribution(query)
    // Trimmed once, so that the registration and the sign-in after it use the same address. The
    // password is sent exactly as typed, and a name of spaces alone becomes undefined.
    const address = email.trim()
    try {
      await register(
        { email: address, password, name: name.trim() || undefined, acceptTerms, siteAttribution },
        redirect,
      )
    } catch (failure) {
      // An attempt whose answer got lost may have made this very account; browsers send such a call again by themselves.
      if ((failure as Error).message !== taken || !(await canEnter(address))) throw failure
    }
    // Reached both by a fresh registration and by the sign-in that stands in for one, but not
    // after a failure thrown on.
    emitPellEvent('cheer')
  }
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        // The browser checks the required fields, the minimum of 8 characters and the ticked terms
        // before this handler runs.
        event.preventDefault()
        void submit(create, 'auth.register.errorDefault')
      }}
    >
      <EmailField of="register" value={email} onChange={(address) => change({ email: address })} />
      <Input
        label={t('auth.register.name')}
        autoComplete="name"
        placeholder={t('auth.register.namePlaceholder')}
        required
        value={name}
        onChange={({ target }) => change({ name: target.value })}
      />
      <Input
        label={t('auth.register.password')}
        type="password"
        autoComplete="new-password"
        placeholder={t('auth.register.passwordPlaceholder')}
        required
        minLength={8}
        value={password}
        onFocus={lookAway}
        onChange={({ target }) => change({ password: target.value })}
      />
      <label className="flex w-fit gap-2.5 text-muted">
        <input
          type="checkbox"
          required
          checked={acceptTerms}
          onChange={({ target }) => change({ acceptTerms: target.checked })}
          className="quillon-checkbox mt-0.5"
        />
        <span>
          {t('auth.register.acceptTermsPrefix')}{' '}
          <OutsideLink href={pages.terms}>{t('auth.register.termsLink')}</OutsideLink> {t('auth.register.and')}{' '}
          <OutsideLink href={pages.privacy}>{t('auth.register.privacyLink')}</OutsideLink>
        </span>
      </label>
      <FormError error={error}>
        {isKnown && (
          <p className="flex flex-wrap gap-x-4 gap-y-1">
            <TextLink to={withAuthLinkParams('/login', query)}>{t('auth.register.signInInstead')}</TextLink>
            <TextLink to={withAuthLinkParams('/forgot-password', query)}>{t('auth.login.forgotPassword')}</TextLink>
          </p>
        )}
      </FormError>
      <SubmitButton label={t('auth.register.submit')} busyLabel={t('auth.register.submitting')} busy={submitting} />
    </form>
  )
}
