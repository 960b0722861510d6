import type en from '../../en/projects/overview.ts'

const texts: Record<keyof typeof en, string> = {
  'board.labels': 'Étiquettes',
  'overview.addDescription': 'Décrire ce projet',
  'overview.addView': 'Ajouter une vue',
  'overview.automations': 'Automatisations',
  'overview.columns': 'Colonnes',
  'overview.descriptionPlaceholder': 'De quoi parle ce projet, et quand est-il terminé ?',
  'overview.descriptionSaveError': 'La description n’a pas pu être enregistrée.',
  'overview.editDescription': 'Modifier la description',
  'overview.headerCards_one': 'carte',
  'overview.headerCards_other': 'cartes',
  'overview.headerMembers_one': '{{count}} membre',
  'overview.headerMembers_other': '{{count}} membres',
  'overview.meetingMode': 'Enregistrer une réunion',
  'overview.meetingModeTooltip': 'Enregistre ce qui se dit et en fait un document',
  'overview.members_one': '{{count}} membre',
  'overview.members_other': '{{count}} membres',
  'overview.noViews': 'Ce projet n’a pas encore de vue.',
  'overview.scopes': 'Tableaux',
  'overview.viewDefaultBadge': 'Par défaut',
  'overview.views': 'Vues',
  'overview.viewTileDoneLabel': 'terminé',
  'overview.viewTileSummary': '{{cards}} dans {{columns}}',
  'overview.viewTileSummaryCards_one': '{{count}} carte',
  'overview.viewTileSummaryCards_other': '{{count}} cartes',
}
export default texts
