import type en from '../../en/tool-access/presets.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.toolAccess.countAllowed_one': 'outil sans demander',
  'agent.toolAccess.countAllowed_other': 'outils sans demander',
  'agent.toolAccess.countApproval_one': 'après approbation',
  'agent.toolAccess.countApproval_other': 'après approbation',
  'agent.toolAccess.easyAutonomyGate':
    'L’autonomie de l’agent est « {{mode}} » : il peut donc encore attendre une personne.',
  'agent.toolAccess.openExpert': 'Voir le détail',
  'agent.toolAccess.recommendedBadge': 'Conseillé',
  'agent.toolAccess.refine': 'Affiner',
  'agent.toolAccess.refineByCategory': 'Affiner par usage',
  'agent.toolAccess.simpleCustomHint': 'Un choix ci-dessous remplace ces décisions.',
  'agent.toolAccess.simpleCustomTitle': 'Certains outils sont décidés un par un.',
  'agent.toolAccess.simplePreset.all': 'Tous les outils',
  'agent.toolAccess.simplePreset.none': 'Aucun outil',
  'agent.toolAccess.simplePreset.read': 'Lecture seule',
  'agent.toolAccess.simplePreset.supervised': 'Demande avant d’agir',
  'agent.toolAccess.simplePresetHint': 'Pars d’un de ces choix. Tu peux l’affiner à tout moment.',
  'agent.toolAccess.simplePresetHint.all': 'Travaille seul, sans demander.',
  'agent.toolAccess.simplePresetHint.none': 'Répond, et ne touche à rien.',
  'agent.toolAccess.simplePresetHint.read': 'Voit tout, ne change rien.',
  'agent.toolAccess.simplePresetHint.supervised': 'Lit librement. Les changements attendent une personne.',
  'agent.toolAccess.simplePresetTitle': 'Ce qu’il peut faire',
  'agent.toolAccess.simplePresetTooltip':
    'Un choix remplace les décisions outil par outil. Les applications de code acceptées le restent.',
  'agent.toolAccess.simplePresetTooltip.all':
    'Tous les outils présents sont autorisés d’un coup. Les nouveaux qui modifient quelque chose demandent d’abord.',
  'agent.toolAccess.simplePresetTooltip.none': 'Les nouveaux outils restent coupés aussi.',
  'agent.toolAccess.simplePresetTooltip.read': 'Les nouveaux outils de lecture attendent ta vérification.',
  'agent.toolAccess.simplePresetTooltip.supervised':
    'Les e-mails, les fichiers et les commandes d’un ordinateur restent coupés : ils ne peuvent pas demander en route.',
  'agent.toolAccess.templateRecommendation': 'Conseillé pour « {{name}} ».',
  'agent.toolAccess.viewDetail': 'Voir le détail',
  'team.detail.config.autonomy.approval': 'Demande d’abord',
  'team.detail.config.autonomy.autonomous': 'Autonome',
  'team.detail.config.autonomy.supervised': 'Supervisé',
}
export default texts
