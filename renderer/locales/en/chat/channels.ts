const texts = {
  'appChat.archiveChannelMessage': 'It leaves the list of everybody who takes part. Its messages are kept.',
  'appChat.archiveChannelTitle': 'Archive #{{name}}?',
  'appChat.attachmentActions': 'Actions for the picture',
  'appChat.channelAudience': 'Who takes part',
  'appChat.channelAudienceHelp': 'Only those who are ticked can read and write here.',
  'appChat.channelCategory': 'Category',
  'appChat.channelCopySuffix': 'copy',
  'appChat.channelDescription': 'Description',
  'appChat.channelName': 'Name',
  'appChat.channelNameRequired': 'A channel needs a name.',
  'appChat.closeSettings': 'Close the settings',
  'appChat.contextAddToChannel': 'Add to the channel',
  'appChat.contextArchiveChannel': 'Archive',
  'appChat.contextChannelSettings': 'Channel settings',
  'appChat.contextChannelSettingsHint': 'Name, category, who takes part',
  'appChat.contextCopyMention': 'Copy the mention',
  'appChat.contextCopyMessage': 'Copy the text',
  'appChat.contextCopyName': 'Copy the name',
  'appChat.contextDuplicateChannel': 'Duplicate',
  'appChat.contextEmptySpaceHint': 'Conversations of this workspace',
  'appChat.contextManageAccessHint': 'Needs an open channel that you manage',
  'appChat.contextMarkRead': 'Mark as read',
  'appChat.contextMembersEmptyHint': 'Who takes part in this conversation',
  'appChat.contextMenuAria': 'Actions in the chat',
  'appChat.contextOpenChannel': 'Open the channel',
  'appChat.contextOpenDm': 'Open the direct conversation',
  'appChat.contextRemoveFromChannel': 'Remove from the channel',
  'appChat.contextShowMembers': 'Show members',
  'appChat.contextToolOnlyHint': 'Takes no direct messages',
  'appChat.leaveChannel': 'Leave the channel',
  'appChat.leaveChannelMessage': 'You will no longer see what is said there. Somebody else has to add you again.',
  'appChat.leaveChannelTitle': 'Leave #{{name}}?',
  'appChat.resetAudience': 'Everybody',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
