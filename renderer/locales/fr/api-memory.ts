import type en from '../en/api-memory.ts'

const texts: Record<keyof typeof en, string> = {
  'api.memory.confirmFailed': 'Impossible de confirmer la mémoire',
  'api.memory.consolidateFailed': 'Impossible de consolider la mémoire',
  'api.memory.deprecateFailed': 'Impossible d’écarter la mémoire',
  'api.memory.fetchDetailFailed': 'Impossible de charger cette mémoire',
  'api.memory.fetchFailed': 'Impossible de charger les mémoires',
  'api.memory.pinFailed': 'Impossible d’épingler la mémoire',
  'api.memory.resolveConflictFailed': 'Impossible de résoudre la contradiction',
  'api.memory.updateFailed': 'Impossible de modifier la mémoire',
}
export default texts
