import type en from '../en/api-chat.ts'

const texts: Record<keyof typeof en, string> = {
  'api.chat.createConversationError': 'Impossible de créer la conversation',
  'api.chat.fetchConversationsError': 'Impossible de charger les conversations',
  'api.chat.fetchMessagesError': 'Impossible de charger les messages',
  'api.chat.fetchParticipantsError': 'Impossible de charger les participants',
  'api.chat.markReadError': 'Impossible de marquer la conversation comme lue',
  'api.chat.openDmError': 'Impossible d’ouvrir la conversation directe',
  'api.chat.pellGuideError': 'Pell n’a pas pu répondre',
  'api.chat.reactionError': 'Impossible d’enregistrer la réaction',
  'api.chat.removeAttachmentError': 'Impossible de retirer le fichier',
  'api.chat.sendMessageError': 'Impossible d’envoyer le message',
  'api.chat.stopAgentAttentionError': 'Impossible d’arrêter l’agent',
  'api.chat.transcribeAudioError': 'Impossible de transcrire l’enregistrement',
  'api.chat.updateConversationError': 'Impossible de modifier la conversation',
  'api.chat.updateParticipantsError': 'Impossible de modifier les participants',
  'api.chat.uploadAttachmentError': 'Impossible d’envoyer le fichier',
  'api.notifications.fetchError': 'Impossible de charger les notifications',
  'api.notifications.markAllReadError': 'Impossible de marquer toutes les notifications comme lues',
  'api.notifications.markReadError': 'Impossible de marquer la notification comme lue',
  'api.notifications.markUnreadError': 'Impossible de marquer la notification comme non lue',
}
export default texts
