import type en from '../../en/project-settings/columns.ts'

const texts: Record<keyof typeof en, string> = {
  'column.activeStatus': 'Correspond à',
  'column.cardLimitEmptyHint': 'Autant de cartes que tu veux peuvent s’y trouver.',
  'column.cardsCount': 'Cartes',
  'column.cardsOfLimit': '{{count}} sur {{limit}} cartes',
  'column.cardsUnit_one': 'carte',
  'column.cardsUnit_other': 'cartes',
  'column.cards_one': '{{count}} carte',
  'column.cards_other': '{{count}} cartes',
  'column.clearCardLimit': 'Aucune limite',
  'column.color': 'Couleur',
  'column.configureProgress': 'Modifier les étapes de progression',
  'column.decreaseCardLimit': 'Une carte de moins',
  'column.exactProgress': 'Pourcentage',
  'column.exactProgressOwnerOnly':
    'Seul le propriétaire du projet peut ajouter un pourcentage qui n’existe pas encore.',
  'column.finalStatus': 'Finale',
  'column.increaseCardLimit': 'Une carte de plus',
  'column.name': 'Nom',
  'column.noWipLimitShort': 'Aucune limite',
  'column.progressAuto': 'Auto',
  'column.progressOther': 'Autre',
  'column.progressPresets': 'Pourcentages usuels',
  'column.progressStatus': 'Étape',
  'column.resetColor': 'Reprendre la couleur de l’étape',
  'column.setCardLimit': 'Fixer une limite',
  'column.wipLimit': 'Limite de cartes',
  'column.wipLimitHint':
    'Combien de cartes devraient s’y trouver au plus. Les suivantes entrent quand même, et s’affichent en ambre.',
  'column.wipLimitReached': 'La limite est atteinte : termine d’abord quelque chose.',
  'column.wipLimitRemaining_one': 'Il reste de la place pour {{count}} carte.',
  'column.wipLimitRemaining_other': 'Il reste de la place pour {{count}} cartes.',
  'overview.addColumn': 'Ajouter une colonne',
  'overview.columnNamePlaceholder': 'Nom de la colonne',
  'overview.columnsHelperProject':
    'Les cartes traversent ces colonnes de haut en bas. Chacune correspond à une étape de progression, qui dit où elles en sont.',
  'overview.columnsHelperScopes':
    'Chaque tableau a ses propres colonnes. Chacune correspond à une étape de progression, qui dit où en sont ses cartes.',
  'overview.columnsLoadError': 'Les colonnes n’ont pas pu être chargées.',
  'overview.noColumns': 'Aucune colonne',
  'overview.noScopes': 'Ce projet n’a pas encore de tableau.',
  'overview.openColumnProperties': 'Ouvrir les paramètres de « {{name}} »',
}
export default texts
