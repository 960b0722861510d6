const texts = {
  'appChat.agentAttentionHint': '{{name}} listens here',
  'appChat.agentStatusDone': '{{name}} is done',
  'appChat.agentStatusError': '{{name}} has run into a problem',
  'appChat.agentStatusIdle': '{{name}} is ready',
  'appChat.agentStatusPlanning': '{{name}} plans the next steps',
  'appChat.agentStatusReplying': '{{name}} writes an answer',
  'appChat.agentStatusReviewing': '{{name}} checks the result',
  'appChat.agentStatusThinking': '{{name}} thinks',
  'appChat.agentStatusTool': '{{name}} uses {{tool}}',
  'appChat.agentStatusWaitingConfirmation': '{{name}} waits for your decision',
  'appChat.channelCategoryOther': 'Other channels',
  'appChat.channelMoved': '{{name}} is now number {{place}} in {{group}}',
  'appChat.channelsTab': 'Channels',
  'appChat.channelsTitle': 'Channels',
  'appChat.createChannel': 'Create a channel',
  'appChat.createChannelIn': 'Create a channel in {{group}}',
  'appChat.dmAgentsGroup': 'Agents',
  'appChat.dmHumansGroup': 'People',
  'appChat.dmsEmpty': 'No direct messages yet. Choose somebody among the members.',
  'appChat.dmsTab': 'Direct',
  'appChat.dmsTitle': 'Direct messages',
  'appChat.moveFailed': 'The channel could not be moved.',
  'appChat.openDmWith': 'Write to {{name}}',
  'appChat.participantInfo': '{{name}}, no direct messages',
  'appChat.presenceAgentDetail': 'Agent',
  'appChat.presenceEmpty': 'Nobody is here yet.',
  'appChat.presenceLoading': 'Looking who is here…',
  'appChat.presenceMcpTool': 'Outside tool',
  'appChat.presencePartialUnavailable': 'It is not known which agents are at work.',
  'appChat.presenceTitle': 'Members',
  'appChat.presenceUnavailable': 'The members could not be loaded.',
  'appChat.presenceYou': 'You',
  'appChat.spacesAria': 'Conversations',
  'appChat.stopAgentAttention': 'Stop listening',
  'appChat.unread_one': '{{count}} unread message',
  'appChat.unread_other': '{{count}} unread messages',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
