const texts = {
  'auth.login.email': 'E-mail',
  'auth.login.failed': 'E-mail or password is wrong.',
  'auth.login.password': 'Password',
  'auth.login.submit': 'Sign in',
  'auth.login.title': 'Sign in',
  'auth.logout': 'Sign out',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
