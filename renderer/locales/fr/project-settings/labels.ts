import type en from '../../en/project-settings/labels.ts'

const texts: Record<keyof typeof en, string> = {
  'projectModals.cardsLoseLabel_one': '{{count}} carte la perd, sans compter les sous-tâches et les cartes archivées.',
  'projectModals.cardsLoseLabel_other':
    '{{count}} cartes la perdent, sans compter les sous-tâches et les cartes archivées.',
  'projectModals.color.amber': 'Ambre',
  'projectModals.color.blue': 'Bleu',
  'projectModals.color.cyan': 'Cyan',
  'projectModals.color.green': 'Vert',
  'projectModals.color.grey': 'Gris',
  'projectModals.color.indigo': 'Indigo',
  'projectModals.color.orange': 'Orange',
  'projectModals.color.pink': 'Rose',
  'projectModals.color.red': 'Rouge',
  'projectModals.color.teal': 'Sarcelle',
  'projectModals.color.violet': 'Violet',
  'projectModals.colorOf': 'Couleur de « {{name}} »',
  'projectModals.deleteLabelTitle': 'Supprimer l’étiquette « {{name}} » ?',
  'projectModals.newLabel': 'Nouvelle étiquette',
  'projectModals.nextColor': 'Couleur suivante',
  'projectModals.noCardHasLabel': 'Aucune carte des tableaux ne la porte.',
  'projectModals.noLabels': 'Aucune étiquette',
  'projectModals.noLabelsHint':
    'Les étiquettes classent les cartes par sujet. Elles filtrent les tableaux et les listes.',
}
export default texts
