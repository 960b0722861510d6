import type en from '../en/auth.ts'

const texts: Record<keyof typeof en, string> = {
  'auth.login.email': 'E-mail',
  'auth.login.failed': 'E-mail ou mot de passe incorrect.',
  'auth.login.password': 'Mot de passe',
  'auth.login.submit': 'Se connecter',
  'auth.login.title': 'Connexion',
  'auth.logout': 'Se déconnecter',
}
export default texts
