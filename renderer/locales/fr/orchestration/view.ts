import type en from '../../en/orchestration/view.ts'

const texts: Record<keyof typeof en, string> = {
  'orchestration.acceptanceCriteria': 'Critères d’acceptation',
  'orchestration.loadError': 'L’exécution n’a pas pu être chargée. Réessaie.',
  'orchestration.loadUnavailable': 'L’orchestration n’est pas disponible',
  'orchestration.milestone': 'Jalon',
  'orchestration.newRun': 'Nouvelle exécution',
  'orchestration.objective': 'Objectif',
  'orchestration.orchestrator': 'Pilote',
  'orchestration.pause': 'Mettre en pause',
  'orchestration.pauseHelp': 'Rien de nouveau ne commence tant que l’exécution n’a pas repris.',
  'orchestration.questionsBlocking': 'L’exécution reprend dès que tu as répondu à ces questions.',
  'orchestration.resume': 'Reprendre',
  'orchestration.start': 'Lancer l’exécution',
  'orchestration.status.cancelled': 'Arrêtée',
  'orchestration.status.completed': 'Terminée',
  'orchestration.status.paused': 'En pause',
  'orchestration.status.running': 'En cours',
  'orchestration.status.waiting_input': 'Attend une réponse',
  'orchestration.status.waiting_runner': 'Attend un ordinateur',
  'orchestration.stop': 'Arrêter l’exécution',
  'orchestration.stopConfirmMessage':
    'Le pilote ne distribue plus de cartes. Ce qui est fait reste, et l’exécution ne pourra pas reprendre.',
  'orchestration.stopConfirmTitle': 'Arrêter cette exécution ?',
  'orchestration.stopping': 'Arrêt en cours…',
  'orchestration.targetUnavailable': 'Ce que tu cherches ne fait plus partie de cette exécution.',
  'orchestration.title': 'Orchestration',
  'orchestration.unassigned': 'Encore personne',
  'orchestration.unavailableTeamMember': 'N’est plus dans le projet',
  'orchestration.waitingRunnerHelp':
    'Le pilote travaille sur un ordinateur éteint ou sans son application de code. L’exécution reprend d’elle-même dès qu’il y en a un.',
}
export default texts
