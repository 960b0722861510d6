import type en from '../../en/missions/composer.ts'

const texts: Record<keyof typeof en, string> = {
  'card.activityFeed.guidanceComposerCheckpoint': 'Ce que tu écris parviendra à {{agent}} à sa prochaine pause.',
  'card.activityFeed.guidanceComposerLive': 'Ce que tu écris parvient tout de suite à {{agent}}.',
  'card.activityFeed.guidancePlaceholder': 'Guider {{agent}}…',
  'comments.addEmoji': 'Ajouter un emoji',
  'comments.addImage': 'Ajouter des images',
  'comments.cancelReply': 'Ne pas répondre à ce commentaire',
  'comments.imageAttachment': 'Image',
  'comments.insertEmoji': 'Insérer {{emoji}}',
  'comments.mentionList': 'Personnes et agents',
  'comments.removeAttachment': 'Retirer {{name}}',
  'comments.replyingTo': 'Réponse à {{name}}',
  'comments.send': 'Envoyer',
  'comments.writePlaceholder': 'Écrire un commentaire…',
}
export default texts
