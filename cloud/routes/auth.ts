import { accounts, hashPassword, openSession, publicAccount, sessionCookie, sessionOf, sessions } from '../accounts.ts'
import { Refusal, requiredText, type Routes } from '../api.ts'

const routes: Routes = (api) => {
  api.public.post('/auth/login', ({ cloud, body, response }) => {
    const email = requiredText(body, 'email').toLowerCase()
    const account = accounts(cloud).find((row) => row.email === email)
    if (!account || account.passwordHash !== hashPassword(String(body['password'])))
      throw new Refusal(401, 'AUTH_INVALID_CREDENTIALS', 'E-mail or password is wrong.')
    const reply = openSession(cloud, account)
    response.append('Set-Cookie', sessionCookie(reply.access_token))
    return reply
  })

  api.public.post('/auth/logout', ({ cloud, request }) => {
    const session = sessionOf(cloud, request)
    if (session) sessions(cloud).remove(session.id)
  })

  api.account.get('/auth/me', ({ cloud, user, request }) => ({
    user: publicAccount(user),
    csrfToken: sessionOf(cloud, request)?.csrfToken,
  }))

  api.account.patch('/auth/me', ({ cloud, user, body }) => {
    const { name, jobTitle, language } = body
    return {
      user: publicAccount(
        accounts(cloud).change(user.id, {
          ...(typeof name === 'string' ? { name: requiredText(body, 'name', 'PROFILE_NAME_REQUIRED') } : {}),
          ...(typeof jobTitle === 'string' ? { jobTitle } : {}),
          ...(language === 'fr' || language === 'en' ? { language } : {}),
        }),
      ),
    }
  })

  api.account.get('/auth/socket-token', ({ cloud, user }) => cloud.realtime.issueToken(user.id))
}
export default routes
