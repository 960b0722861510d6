import type en from '../../en/missions/comments.ts'

const texts: Record<keyof typeof en, string> = {
  'comments.actions': 'Actions sur le commentaire de {{name}}',
  'comments.collapseReportSection': 'Masquer {{title}}',
  'comments.emojiPicker': 'Plus de réactions',
  'comments.expandReportSection': 'Afficher {{title}}',
  'comments.missionStatus': 'À propos de la mission',
  'comments.openAttachment': 'Ouvrir {{name}}',
  'comments.outcomeFail': 'Échec',
  'comments.outcomePass': 'Réussi',
  'comments.reactWithEmoji': 'Réagir avec {{emoji}}',
  'comments.reactionBy': '{{names}}',
  'comments.reactionByMore_one': '{{names}} et {{count}} autre',
  'comments.reactionByMore_other': '{{names}} et {{count}} autres',
  'comments.reactionCount_one': '{{count}} personne',
  'comments.reactionCount_other': '{{count}} personnes',
  'comments.reply': 'Répondre',
  'comments.reportSectionCount': '{{title}} ({{count}})',
}
export default texts
