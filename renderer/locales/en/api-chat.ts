const texts = {
  'api.chat.createConversationError': 'The conversation could not be created.',
  'api.chat.fetchConversationsError': 'The conversations could not be loaded.',
  'api.chat.fetchMessagesError': 'The messages could not be loaded.',
  'api.chat.fetchParticipantsError': 'The participants could not be loaded.',
  'api.chat.markReadError': 'The conversation could not be marked as read.',
  'api.chat.openDmError': 'The direct conversation could not be opened.',
  'api.chat.pellGuideError': 'Pell could not answer.',
  'api.chat.reactionError': 'The reaction could not be saved.',
  'api.chat.removeAttachmentError': 'The file could not be removed.',
  'api.chat.sendMessageError': 'The message could not be sent.',
  'api.chat.stopAgentAttentionError': 'The agent could not be stopped.',
  'api.chat.transcribeAudioError': 'The recording could not be transcribed.',
  'api.chat.updateConversationError': 'The conversation could not be changed.',
  'api.chat.updateParticipantsError': 'The participants could not be changed.',
  'api.chat.uploadAttachmentError': 'The file could not be uploaded.',
  'api.notifications.fetchError': 'The notifications could not be loaded.',
  'api.notifications.markAllReadError': 'The notifications could not all be marked as read.',
  'api.notifications.markReadError': 'The notification could not be marked as read.',
  'api.notifications.markUnreadError': 'The notification could not be marked as unread.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
