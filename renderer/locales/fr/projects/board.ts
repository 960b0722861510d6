import type en from '../../en/projects/board.ts'

const texts: Record<keyof typeof en, string> = {
  'board.cardKeys': 'Les flèches mènent à la carte suivante, Entrée l’ouvre, Tab mène à ses actions.',
  'board.dnd.cancel': '{{item}} est de retour à sa place.',
  'board.dnd.end': '{{item}} est maintenant dans {{column}}.',
  'board.dnd.instructions':
    'Espace la prend : les flèches la déplacent alors, Espace la pose, et Échap la remet à sa place.',
  'board.dnd.over': '{{item}} est au-dessus de {{column}}.',
  'board.dnd.place': '{{item}} est au-dessus de {{column}}, {{place}} sur {{total}}.',
  'board.dnd.role': 'carte à déplacer',
  'board.dnd.start': '{{item}} est saisi.',
  'board.movedByOthers_one': '{{count}} carte a changé de colonne.',
  'board.movedByOthers_other': '{{count}} cartes ont changé de colonne.',
  'boardColumn.dropHere': 'Dépose des cartes ici',
  'boardColumn.progress': '{{percent}} %',
  'card.addCard': 'Ajouter une carte',
  'card.added': 'Carte ajoutée : {{title}}',
  'card.descriptionPlaceholder': 'Description',
  'column.deleteEmpty': 'Supprimer la colonne « {{name}} » ? Elle ne contient aucune carte.',
  'column.deleteLastWithCards':
    '« {{name}} » est la seule colonne de ce tableau : ses cartes quittent le tableau et restent dans le projet (celles qui ne sont sur aucun autre tableau vont sur le principal).',
  'column.deleteMoveAndDelete_one': 'Déplacer la carte et supprimer',
  'column.deleteMoveAndDelete_other': 'Déplacer {{count}} cartes et supprimer',
  'column.deleteMoveTo': 'Déplacer les cartes vers',
  'column.deleteTitle': 'Supprimer la colonne',
  'column.deleteWithCards_one': '« {{name}} » contient {{count}} carte. Où doit-elle aller ?',
  'column.deleteWithCards_other': '« {{name}} » contient {{count}} cartes. Où doivent-elles aller ?',
  'column.properties': 'Propriétés',
  'project.moveStatus': 'Déplacer la colonne {{name}}',
  'project.statusNamePlaceholder': 'Nom de la colonne',
}
export default texts
