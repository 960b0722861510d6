import type en from '../en/common.ts'

const texts: Record<keyof typeof en, string> = {
  'common.loading': 'Chargement…',
  'common.retry': 'Réessayer',
  'notBuilt.body': 'Cet écran ne fait pas encore partie du programme.',
  'notBuilt.title': 'Pas encore construit',
}
export default texts
