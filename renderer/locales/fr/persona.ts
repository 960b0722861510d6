import type en from '../en/persona.ts'

const texts: Record<keyof typeof en, string> = {
  'pell.fairy.menu.tryLogin': 'Se connecter plutôt',
  'pell.fairy.menu.tryRegister': 'Créer un compte',
}
export default texts
