/*
 * Drives the sign-in pages as a person would, through labels, buttons and addresses, with fetch
 * replaced by answers set per path. Every test opens an address in a memory router, and a small
 * component inside it reports the current address and offers a way to move on. Assertions look at
 * what is on the screen, where the router stands and which bodies were posted. Answers are looked
 * up at the moment of each request, so a test can change them halfway and play a cloud whose state
 * has moved on.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../contexts/auth.tsx'
import { clearCsrfToken, storeCsrfToken } from '../../core/csrf.ts'
import { text } from '../../core/i18n.ts'
import AuthPages from './AuthPages.tsx'

/**
 * The address is unconfirmed here; the test about the expired link overrides that halfway.
 */
const ada = { id: 'ada', name: 'Ada', email: 'ada@acme.test', emailVerified: false, preferences: {} }

/** What the cloud answers, by path; what it does not know succeeds with nothing. */
let answers: Record<string, () => Response>
/**
 * Holds POST requests alone, in the order they were sent.
 */
let asked: [path: string, body: string][]
let address: string
let go: (to: string) => void

/**
 * Draws nothing. It passes the router's address and its navigate function out to the tests, which
 * stand outside the React tree.
 */
function Watch() {
  const { pathname, search, hash } = useLocation()
  const navigate = useNavigate()
  // Without a dependency list this runs after every render of the component. As a layout effect it
  // has run by the time a click handled inside act returns, so the address can be checked straight
  // away.
  useLayoutEffect(() => {
    address = pathname + search + hash
    go = (to) => act(() => void navigate(to))
  })
  return null
}
/**
 * Each call makes a new query client and a new router, while sessionStorage and the stored CSRF
 * token stay. Unmounting and opening again therefore behaves like a reload of the page.
 */
const open = (at: string) =>
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MemoryRouter initialEntries={[at]}>
        <AuthProvider>
          <Watch />
          <AuthPages />
        </AuthProvider>
      </MemoryRouter>
    </QueryClientProvider>,
  )
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
/**
 * Gives the bodies as raw strings, so the checks also cover the order of the fields and stray
 * spaces.
 */
const posted = (path: string) => asked.filter(([to]) => to === path).map(([, body]) => body)

beforeEach(() => {
  answers = {}
  asked = []
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    const request = new Request(input, init)
    const { pathname } = new URL(request.url)
    if (request.method === 'POST') asked.push([pathname, await request.text()])
    // A path without an answer gets a 200 with an empty object.
    return answers[pathname]?.() ?? Response.json({})
  })
})
afterEach(() => {
  // The spy, the token, the storage, the meta tag and the Google object all live outside the
  // rendered tree, and would carry over into the next test.
  vi.restoreAllMocks()
  clearCsrfToken()
  sessionStorage.clear()
  document.querySelector('meta[name="quillon-google-client"]')?.remove()
  delete (window as { google?: unknown }).google
})

it('changes pages inside one frame, and carries the way on along', async () => {
  open('/login?redirect=%2Fo%2Facme&utm_source=news&other=x')
  const signUp = await screen.findByRole('link', { name: text('auth.login.signupLink') })
  const frame = screen.getByRole('main')
  fireEvent.click(signUp)
  // The way back and the utm_source go along to the next page; the parameter "other" is dropped.
  expect(address).toBe('/register?redirect=%2Fo%2Facme&utm_source=news')
  // The address has changed already, but the old page stands until the new one is ready.
  expect(screen.getByRole('heading', { level: 1 }).textContent).toBe(text('auth.login.title'))
  await screen.findByRole('heading', { name: text('auth.register.title') })
  // The check is for the same DOM node, so a frame that was removed and drawn again would fail it.
  expect(screen.getByRole('main')).toBe(frame)
})

it('takes the code of the second step in either form, and keeps what was typed for the way back', async () => {
  answers['/auth/login'] = () => Response.json({ requiresTwoFactor: true, twoFactorToken: 't', user: ada })
  open('/login')
  await screen.findByRole('main')
  type(text('auth.login.email'), ' ada@acme.test ')
  type(text('auth.login.password'), ' secret ')
  press(text('auth.login.submit'))
  const code = await screen.findByLabelText<HTMLInputElement>(text('auth.login.2fa.codeLabel'))
  // The spaces around the email are cut off, while those in the password are sent as typed.
  expect(posted('/auth/login')).toEqual(['{"email":"ada@acme.test","password":" secret "}'])
  const submit = screen.getByRole<HTMLButtonElement>('button', { name: text('auth.login.2fa.submit') })
  // Letters and dashes fall out, which leaves the five digits 12345, one too few to submit.
  fireEvent.change(code, { target: { value: '12a3-45' } })
  expect([code.value, submit.disabled]).toEqual(['12345', true])
  // Seven digits are cut down to the first six, and the button becomes available.
  fireEvent.change(code, { target: { value: '1234567' } })
  expect([code.value, submit.disabled]).toEqual(['123456', false])

  press(text('auth.login.2fa.useBackupCode'))
  const backup = screen.getByLabelText<HTMLInputElement>(text('auth.login.2fa.backupCodeLabel'))
  expect(backup.value).toBe('')
  // The underscore is dropped and the letters become capitals. What remains is five characters, a
  // dash and four more, so one is still missing; the next value has five on both sides.
  fireEvent.change(backup, { target: { value: 'ab_cde-1234' } })
  expect([backup.value, submit.disabled]).toEqual(['ABCDE-1234', true])
  fireEvent.change(backup, { target: { value: 'abcde-12345' } })
  expect(submit.disabled).toBe(false)
  press(text('auth.login.2fa.back'))
  // Going back from the second step brings the password again with its spaces, so nothing has to
  // be typed twice.
  expect(screen.getByLabelText<HTMLInputElement>(text('auth.login.password')).value).toBe(' secret ')
})

it('asks for the second step after Google, where a deployment has it, and keeps the new account’s fields', async () => {
  // This tag tells the pages that the deployment offers Google; it has to be there before they
  // open.
  document.head.append(Object.assign(document.createElement('meta'), { name: 'quillon-google-client', content: 'c' }))
  const id = { initialize: vi.fn<(options: { callback(answer: object): void }) => void>(), renderButton: vi.fn() }
  // Takes the place of Google's own script. Since initialize is a mock, the callback that the page
  // hands over can be read from its first call.
  Object.assign(window, { google: { accounts: { id } } })
  answers['/auth/google/verify'] = () => Response.json({ requiresTwoFactor: true, twoFactorToken: 't', user: ada })
  open('/register')
  await screen.findByRole('main')
  type(text('auth.register.name'), 'Ada')
  // Plays the moment when Google returns a credential. The cloud then asks for the second step,
  // just as after a password.
  act(() => id.initialize.mock.calls[0]![0].callback({ credential: 'g' }))
  await screen.findByText('ada@acme.test')
  press(text('auth.login.2fa.back'))
  // The name typed before the detour through Google is still in the form.
  expect(screen.getByLabelText<HTMLInputElement>(text('auth.register.name')).value).toBe('Ada')
})

it('sends the token of a mail once, and the next one too', async () => {
  open('/verify-email?token=one')
  await screen.findByText(text('auth.verifyEmail.successTitle'))
  // Set after the first token has succeeded, so it affects the second one alone.
  answers['/auth/verify-email'] = () => Response.json({ code: 'EMAIL_VERIFICATION_TOKEN_EXPIRED' }, { status: 400 })
  // Moves within the mounted page, which has to notice the new token without being opened anew.
  go('/verify-email?token=two')
  await screen.findByText(text('api.auth.invalidOrExpiredLink'))
  // One request for each token: no repeat of the first, and the second not taken for already done.
  expect(posted('/auth/verify-email')).toEqual(['{"token":"one"}', '{"token":"two"}'])
  fireEvent.click(screen.getByRole('link', { name: text('auth.verifyEmail.signIn') }))
  // The whole address goes along as the way back, with its own question mark and equals sign
  // encoded so that they don't mix with the outer query.
  expect(address).toBe('/login?redirect=%2Fverify-email%3Ftoken%3Dtwo')
})

it('takes an expired link for no failure once the address is confirmed', async () => {
  storeCsrfToken('t')
  answers['/auth/me'] = () => Response.json({ user: ada })
  answers['/auth/verify-email'] = () => Response.json({}, { status: 400 })
  // The request for a new mail is refused because the address is confirmed already, for example
  // through another mail.
  answers['/auth/resend-verification'] = () => Response.json({ code: 'EMAIL_ALREADY_VERIFIED' }, { status: 409 })
  open('/verify-email?token=old')
  await screen.findByText(text('auth.verifyEmail.errorTitle'))
  // From here on the cloud reports the account as confirmed. The page should then show that state
  // and not the earlier error.
  answers['/auth/me'] = () => Response.json({ user: { ...ada, emailVerified: true } })
  press(text('auth.verifyEmail.resend'))
  await screen.findByText(text('auth.verifyEmail.alreadyTitle'))
})

it('compares the two new passwords before their length, and sends neither', async () => {
  open('/reset-password?token=t')
  const fill = (first: string, second: string) => {
    type(text('auth.resetPassword.newPassword'), first)
    type(text('auth.resetPassword.confirmPassword'), second)
    press(text('auth.resetPassword.submit'))
    return screen.getByRole('alert').textContent
  }
  // These two are both unequal and too short, so the message shows which check comes first.
  expect(fill('abc', 'abd')).toBe(text('auth.resetPassword.mismatch'))
  // Equal now, but seven characters are one below the limit; the eight used further down pass.
  expect(fill('1234567', '1234567')).toBe(text('auth.resetPassword.tooShort'))
  expect(posted('/auth/reset-password')).toEqual([])
  // An expired token with no earlier attempt in doubt gets the plain message about an invalid
  // link. A later test has the other case.
  answers['/auth/reset-password'] = () => Response.json({ code: 'PASSWORD_RESET_TOKEN_EXPIRED' }, { status: 400 })
  type(text('auth.resetPassword.newPassword'), '12345678')
  type(text('auth.resetPassword.confirmPassword'), '12345678')
  press(text('auth.resetPassword.submit'))
  await screen.findByText(text('auth.resetPassword.invalidLink'))
})

it('takes an account as made where only the answer got lost, and says what may be so of a new password', async () => {
  answers['/auth/register'] = () => Response.json({ code: 'AUTH_EMAIL_ALREADY_REGISTERED' }, { status: 409 })
  // The email is taken and the typed password doesn't open the account, so it counts as somebody's
  // existing account and the message says so.
  answers['/auth/login'] = () => Response.json({}, { status: 401 })
  const page = open('/register?redirect=%2Fsettings')
  await screen.findByRole('main')
  type(text('auth.register.email'), 'ada@acme.test')
  type(text('auth.register.name'), 'Ada')
  type(text('auth.register.password'), '12345678')
  fireEvent.click(screen.getByRole('checkbox'))
  press(text('auth.register.submit'))
  await screen.findByText(text('api.auth.emailAlreadyRegistered'))
  // The registration is still refused, but now the same email and password sign in. That is how it
  // looks when the account was made and the answer got lost, and the person is taken on to the
  // redirect.
  answers['/auth/login'] = () => Response.json({ user: ada })
  press(text('auth.register.submit'))
  await waitFor(() => expect(address).toBe('/settings'))
  // Without this the second page would be drawn beside the first, and lookups by label or role
  // could find the fields of both.
  page.unmount()

  open('/reset-password?token=t')
  type(text('auth.resetPassword.newPassword'), '12345678')
  type(text('auth.resetPassword.confirmPassword'), '12345678')
  answers['/auth/reset-password'] = () => {
    // Fetch rejects with a TypeError when the network fails, so the page can't know whether the
    // password was changed.
    throw new TypeError('Failed to fetch')
  }
  press(text('auth.resetPassword.submit'))
  await screen.findByRole('alert')
  answers['/auth/reset-password'] = () => Response.json({ code: 'PASSWORD_RESET_TOKEN_INVALID' }, { status: 400 })
  press(text('auth.resetPassword.submit'))
  // Nothing says that it was the attempt without an answer that has used the link.
  await screen.findByText(text('auth.resetPassword.mayBeDone'), { exact: false })
})

it('keeps the second step of GitHub over a reload, and its token out of the address', async () => {
  // The result of the GitHub sign-in arrives in the fragment, the part of an address that browsers
  // don't send to the server.
  const first = open('/auth/github/complete#status=2fa&twoFactorToken=t&email=ada@acme.test')
  await screen.findByText('ada@acme.test')
  // Waits until the fragment is gone, because the second opening has to work without it.
  await waitFor(() => expect(address).toBe('/auth/github/complete'))
  first.unmount()
  // No fragment this time: the email can come from nowhere but what was kept in sessionStorage.
  open('/auth/github/complete')
  await screen.findByText('ada@acme.test')
  press(text('auth.login.2fa.back'))
  await screen.findByRole('heading', { name: text('auth.login.title') })
  // Giving up the second step must also remove the kept token, or a later reload would bring the
  // step back.
  expect(sessionStorage).toHaveLength(0)
})

it('names who could send a new invitation, and signs out once to change accounts', async () => {
  storeCsrfToken('t')
  answers['/auth/me'] = () => Response.json({ user: ada })
  answers['/invitations/abc/accept'] = () =>
    Response.json({ code: 'INVITATION_EXPIRED', inviterName: 'Léa' }, { status: 410 })
  open('/invite/abc')
  await screen.findByText(text('invite.youAreInvited'))
  press(text('invite.joinWorkspace'))
  await screen.findByText(text('invite.expiredHintFrom', { name: 'Léa' }))
  // Another account would not help with an expired invitation, so the change isn't offered here.
  expect(screen.queryByRole('button', { name: text('invite.switchAccount') })).toBeNull()

  answers['/invitations/def/accept'] = () => Response.json({ code: 'INVITATION_EMAIL_MISMATCH' }, { status: 403 })
  go('/invite/def')
  // The button is awaited first, because press looks once and fails if the new page isn't there
  // yet.
  press((await screen.findByRole('button', { name: text('invite.joinWorkspace') })).textContent)
  await screen.findByText(text('invite.otherAddressTitle'))
  const change = screen.getByRole('button', { name: text('invite.switchAccount') })
  // Two clicks in a row, as from an impatient person; the check at the end expects a single
  // sign-out.
  fireEvent.click(change)
  fireEvent.click(change)
  // The login page gets the invitation as its way back, so the other account lands on it after
  // signing in.
  await waitFor(() => expect(address).toBe('/login?redirect=/invite/def'))
  expect(posted('/auth/logout')).toHaveLength(1)
})
