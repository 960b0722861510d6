import type en from '../../en/project-settings/panels.ts'

const texts: Record<keyof typeof en, string> = {
  'column.settings': 'Paramètres de la colonne',
  'column.settingsOf': 'Paramètres de la colonne {{name}}',
  'projectModals.archivedCardsTitle': 'Cartes archivées',
  'projectModals.automationsTitle': 'Automatisations',
  'projectModals.customFieldsTitle': 'Champs personnalisés',
  'projectModals.labelsTitle': 'Étiquettes',
  'projectModals.membersTitle': 'Membres',
}
export default texts
