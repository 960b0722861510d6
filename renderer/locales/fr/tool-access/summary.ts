import type en from '../../en/tool-access/summary.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.toolAccess.addOrRemove': 'Ajouter ou retirer des outils',
  'agent.toolAccess.exception': 'Exception',
  'agent.toolAccess.invalid': 'Illisible',
  'agent.toolAccess.manage': 'Gérer',
  'agent.toolAccess.presetOverrideHint': 'Un outil décidé à part compte plus que la règle générale.',
  'agent.toolAccess.sharedOverrideHint': 'Ce que tu modifies ne vaut que pour cet agent.',
  'agent.toolAccess.summaryAgentOverride': 'Des règles propres.',
  'agent.toolAccess.summaryApproval': 'après approbation',
  'agent.toolAccess.summaryConfigured_one': 'outil',
  'agent.toolAccess.summaryConfigured_other': 'outils',
  'agent.toolAccess.summaryDirect': 'sans demander',
  'agent.toolAccess.summaryEffectiveRunner_one':
    'L’outil ne fonctionne pas ici : l’application de code ou un plugin absent le retient.',
  'agent.toolAccess.summaryEffectiveRunner_other':
    'Outils qui fonctionnent ici : {{effective}} sur {{configured}}. L’application de code ou un plugin absent retient les autres.',
  'agent.toolAccess.summaryLoading': 'Calcul des outils…',
  'agent.toolAccess.summaryNoTools': 'Aucun outil à montrer.',
  'agent.toolAccess.summaryRunnerBlockedHint': '« {{name}} » est accordé, mais inutilisable ici.',
  'agent.toolAccess.summarySharedProfile': 'Suit le profil partagé « {{name}} ».',
  'agent.toolAccess.summaryToolsLabel': 'Outils',
  'agent.toolAccess.summaryUnavailable': 'Les outils n’ont pas pu être comptés. Ouvre « Gérer » pour les voir.',
}
export default texts
