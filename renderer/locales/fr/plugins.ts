import type en from '../en/plugins.ts'

const texts: Record<keyof typeof en, string> = {
  'plugins.emptySearch': 'Aucun résultat. Essaie un autre mot.',
}
export default texts
