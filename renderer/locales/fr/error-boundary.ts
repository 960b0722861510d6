import type en from '../en/error-boundary.ts'

const texts: Record<keyof typeof en, string> = {
  'errorBoundary.newVersionHint':
    'Le programme a été mis à jour pendant qu’il était ouvert. Recharge-le pour continuer.',
  'errorBoundary.newVersionTitle': 'Une nouvelle version est prête',
  'errorBoundary.partFailed': 'Cette partie a rencontré un problème. Réessayer',
  'errorBoundary.recoveryHint': 'Ton travail dans le cloud est intact. Réessaie, ou recharge la page.',
  'errorBoundary.reloadPage': 'Recharger la page',
  'errorBoundary.retry': 'Réessayer',
  'errorBoundary.unexpectedError': 'Cet écran a rencontré un problème',
}
export default texts
