const texts = {
  'appChat.addMenuCommand': 'Choose by kind',
  'appChat.addMenuMentionMember': 'Mention somebody',
  'appChat.addMenuOpen': 'Add to the message',
  'appChat.addMenuReference': 'Name a card, project or document',
  'appChat.cancelReply': 'Don’t reply to this message',
  'appChat.commandSelectDocument': 'Document',
  'appChat.commandSelectDocumentDetail': 'Name a document or folder',
  'appChat.commandSelectMember': 'Member',
  'appChat.commandSelectMemberDetail': 'Mention a person or an agent',
  'appChat.commandSelectProject': 'Project',
  'appChat.commandSelectProjectDetail': 'Name a project',
  'appChat.commandSelectScope': 'Board',
  'appChat.commandSelectScopeDetail': 'Name a board of a project',
  'appChat.commandSelectTask': 'Card',
  'appChat.commandSelectTaskDetail': 'Name a card',
  'appChat.emojiPicker': 'Add an emoji',
  'appChat.insertEmoji': 'Insert {{emoji}}',
  'appChat.onlyPictures': 'Only pictures can be pasted into a message.',
  'appChat.removeAttachment': 'Remove {{name}}',
  'appChat.replyingTo': 'Reply to {{name}}',
  'appChat.unknownDocument': 'Document {{id}}',
  'appChat.unknownFolder': 'Folder {{id}}',
  'appChat.unknownProject': 'Project {{id}}',
  'appChat.unknownScope': 'Board {{id}}',
  'appChat.unknownTask': '#{{id}}',
  'appChat.voiceRecording': 'Listening',
  'appChat.voiceSendNow': 'Send what you say to the agent',
  'appChat.voiceSending': 'Sending what you said…',
  'appChat.voiceStart': 'Dictate',
  'appChat.voiceStop': 'Stop dictating',
  'appChat.voiceTranscribing': 'Writing down what you said…',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
