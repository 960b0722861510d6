import type en from '../../en/tool-access/effective.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.toolAccess.acceptPartial': 'L’accepter telle quelle',
  'agent.toolAccess.allowed': 'Autorisés',
  'agent.toolAccess.ask': 'À approuver',
  'agent.toolAccess.denied': 'Coupés',
  'agent.toolAccess.effective': 'Ce que cela donne',
  'agent.toolAccess.effectiveTooltip': 'Calculé avec les outils et les applications de code présents maintenant.',
  'agent.toolAccess.fidelity.exact': 'Entièrement',
  'agent.toolAccess.fidelity.partial': 'En partie',
  'agent.toolAccess.fidelity.unsupported': 'Pas du tout',
  'agent.toolAccess.fidelityHint.exact': 'Respecte chaque décision.',
  'agent.toolAccess.fidelityHint.partial':
    'Ne peut pas respecter chaque décision. Ses propres outils restent coupés tant que tu ne l’acceptes pas.',
  'agent.toolAccess.fidelityHint.unsupported': 'Ne peut pas être contrôlée, donc reste coupée.',
  'agent.toolAccess.impact_one': '{{count}} agent suit ce profil',
  'agent.toolAccess.impact_other': '{{count}} agents suivent ce profil',
  'agent.toolAccess.impactPending': 'Calcul en cours.',
  'agent.toolAccess.impactSummary': 'Sans demander : {{allow}}, après approbation : {{ask}}, coupés : {{deny}}',
  'agent.toolAccess.partialBlocked':
    'Certains outils restent coupés tant que l’application de code n’est pas acceptée.',
  'agent.toolAccess.partialRunnerDetails': 'Détails',
  'agent.toolAccess.partialRunnerNotice':
    '{{runner}} ne peut pas respecter chaque décision. Ses propres outils restent coupés tant que tu ne l’acceptes pas.',
  'agent.toolAccess.practicalRunnerUpdates': 'Accepter aussi ses mises à jour',
  'agent.toolAccess.practicalRunnerUpdatesHint': 'Tant qu’elle se comporte de la même façon sur cet ordinateur.',
  'agent.toolAccess.profileImpact': 'Agents concernés',
  'agent.toolAccess.profileImpactTooltip':
    'Les agents qui suivent ce profil, avec leurs outils sans demander et après approbation.',
  'agent.toolAccess.review': 'À revoir',
  'agent.toolAccess.runnerContextPending': 'Aucune application de code n’est encore connue.',
  'agent.toolAccess.runnerFidelity': 'Applications de code',
  'agent.toolAccess.runnerFidelityTooltip':
    'Les applications qui réalisent les missions sur les ordinateurs, et jusqu’où chacune respecte ces règles.',
  'agent.toolAccess.runnerOnHost': '{{runner}} sur {{host}}',
  'agent.toolAccess.runnerRefuses': 'Avec ces règles, {{runner}} refusera toutes les missions.',
  'agent.toolAccess.runnerRefusesHint':
    'Elle ne prend ses propres outils (fichiers, commandes, web) que tous ensemble, et ne peut pas demander en route. Autorise les cinq, ou utilise une autre application de code.',
  'agent.toolAccess.runnerWholeOnly':
    'Ne prend ses outils que tous ensemble : avec ces règles, elle refuse les missions.',
  'agent.toolAccess.showLessImpact': 'En montrer moins',
  'agent.toolAccess.showMoreImpact_one': '{{count}} de plus',
  'agent.toolAccess.showMoreImpact_other': '{{count}} de plus',
  'agent.toolAccess.summaryHint.allowed': 'Utilisés sans demander.',
  'agent.toolAccess.summaryHint.ask': 'Chaque usage attend une personne.',
  'agent.toolAccess.summaryHint.denied': 'Non autorisés, ou indisponibles ici.',
  'agent.toolAccess.summaryHint.review': 'Outils nouveaux ou modifiés, et outils qui ne pourraient joindre personne.',
  'agent.toolAccess.unsupportedRunner': 'Impossible à contrôler ici, donc coupée.',
}
export default texts
