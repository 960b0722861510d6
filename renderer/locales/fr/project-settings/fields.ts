import type en from '../../en/project-settings/fields.ts'

const texts: Record<keyof typeof en, string> = {
  'customFields.add': 'Ajouter un champ',
  'customFields.addOption': 'Ajouter une option',
  'customFields.cardsLoseIt_one':
    '{{count}} carte perd ce qui y est saisi, sans compter les sous-tâches et les cartes archivées.',
  'customFields.cardsLoseIt_other':
    '{{count}} cartes perdent ce qui y est saisi, sans compter les sous-tâches et les cartes archivées.',
  'customFields.count_one': '{{count}} champ',
  'customFields.count_other': '{{count}} champs',
  'customFields.deleteTitle': 'Supprimer le champ « {{name}} » ?',
  'customFields.empty': 'Aucun champ',
  'customFields.emptyHint': 'Les champs personnalisés gardent sur chaque carte ce que seul ce projet doit savoir.',
  'customFields.fieldName': 'Nom du champ',
  'customFields.fieldType.date': 'Date',
  'customFields.fieldType.number': 'Nombre',
  'customFields.fieldType.select': 'Choix',
  'customFields.fieldType.text': 'Texte',
  'customFields.makeRequired': 'Rendre obligatoire',
  'customFields.noCardHasIt': 'Ce champ est vide sur toutes les cartes des tableaux.',
  'customFields.optional': 'Rendre facultatif',
  'customFields.options': 'Options',
  'customFields.required': 'Obligatoire',
  'customFields.requiredCount_one': 'dont {{count}} obligatoire',
  'customFields.requiredCount_other': 'dont {{count}} obligatoires',
  'customFields.requiredField': 'Toutes les cartes en ont besoin',
  'customFields.type': 'Type',
}
export default texts
