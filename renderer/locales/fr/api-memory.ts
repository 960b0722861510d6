import type en from '../en/api-memory.ts'

const texts: Record<keyof typeof en, string> = {
  'api.memory.confirmFailed': 'Impossible de confirmer le souvenir',
  'api.memory.consolidateFailed': 'Impossible de ranger la mémoire',
  'api.memory.deprecateFailed': 'Impossible de rejeter le souvenir',
  'api.memory.fetchDetailFailed': 'Impossible de charger ce souvenir',
  'api.memory.fetchFailed': 'Impossible de charger les souvenirs',
  'api.memory.pinFailed': 'Impossible d’épingler le souvenir',
  'api.memory.resolveConflictFailed': 'Impossible de résoudre la contradiction',
  'api.memory.updateFailed': 'Impossible de modifier le souvenir',
}
export default texts
