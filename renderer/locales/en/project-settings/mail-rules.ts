const texts = {
  'automation.mail.accountsError': 'The mailboxes could not be loaded.',
  'automation.mail.addRule': 'Add a sender',
  'automation.mail.autoImportAttachments': 'File attachments in the documents',
  'automation.mail.checking': 'Looking for earlier mail…',
  'automation.mail.createHint': 'From now on their mail belongs to this project.',
  'automation.mail.createRule': 'Create the rule',
  'automation.mail.createSuccess': 'Mail from {{email}} now belongs to this project.',
  'automation.mail.deleteTitle': 'Delete this rule?',
  'automation.mail.empty': 'No sender’s mail is filed here yet.',
  'automation.mail.followUpActions': 'What else to do with it',
  'automation.mail.followUpActionsHint': 'Cards and deadlines are proposed, never created by themselves.',
  'automation.mail.hint': 'Mail from chosen senders is filed in this project.',
  'automation.mail.historyDone_one': '{{count}} earlier conversation filed',
  'automation.mail.historyDone_other': '{{count}} earlier conversations filed',
  'automation.mail.historyRunning_one': 'filing earlier mail, {{count}} so far',
  'automation.mail.historyRunning_other': 'filing earlier mail, {{count}} so far',
  'automation.mail.includeHistory': 'Earlier mail too',
  'automation.mail.includeHistoryHint': 'What belongs to another project stays there.',
  'automation.mail.invalidEmail': 'Enter a whole address, like name@company.com.',
  'automation.mail.mailbox': 'Mailbox',
  'automation.mail.newRule': 'Add a sender',
  'automation.mail.noMailbox': 'Connect a mailbox first, in the workspace’s plugins.',
  'automation.mail.previewCount_one': '{{count}} earlier conversation would be filed',
  'automation.mail.previewCount_other': '{{count}} earlier conversations would be filed',
  'automation.mail.sender': 'Sender',
  'automation.mail.senderHint': 'One address. Case doesn’t matter.',
  'automation.mail.senderPlaceholder': 'name@company.com',
  'automation.mail.suggestDeadline': 'Suggest deadlines',
  'automation.mail.suggestTask': 'Suggest cards',
  'automation.mail.title': 'Mail of this project',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
