const texts = {
  'mail.addToDocuments': 'Add to documents',
  'mail.attachmentImported': '“{{name}}” is now a document of the project',
  'mail.backToList': 'Back to the list',
  'mail.closeDraftBeforeNavigation': 'Close the answer first',
  'mail.createTask': 'Create a card',
  'mail.createTaskHint': 'The card goes to this project’s board.',
  'mail.createTaskTitle': 'Card from this e-mail',
  'mail.downloadAttachment': 'Download {{name}}',
  'mail.firstConversation': 'This is the first conversation',
  'mail.forward': 'Forward',
  'mail.hideQuotedMessage': 'Hide the quoted message',
  'mail.importingAttachment': 'Adding…',
  'mail.inDocuments': 'In the documents',
  'mail.lastConversation': 'This is the last conversation',
  'mail.linkBeforeImport': 'File the conversation here to add its files to the documents.',
  'mail.loadingAttachments': 'Loading the files…',
  'mail.messageBodyTitle': 'Message from {{sender}}',
  'mail.nextConversation': 'Next conversation',
  'mail.openAttachment': 'Open {{name}}',
  'mail.previousConversation': 'Previous conversation',
  'mail.remoteImagesBlocked': 'Pictures from elsewhere are held back: they tell the sender that you read this.',
  'mail.remoteImagesBlockedNever': 'Pictures from elsewhere are held back, as your settings say.',
  'mail.reply': 'Reply',
  'mail.replyAll': 'Reply to all',
  'mail.showQuotedMessage': 'Show the quoted message',
  'mail.showRemoteImages': 'Show pictures',
  'mail.taskCreateError': 'The card could not be created.',
  'mail.taskCreated': 'The card was created',
  'mail.taskDate': 'Date: {{date}}',
  'mail.taskDescription': 'Description',
  'mail.taskSource': 'From: {{sender}}',
  'mail.taskTitle': 'Title',
  'mail.threadActions': 'Actions for this conversation',
  'mail.threadNavigation': 'Other conversations',
  'mail.trustImageSender': 'Always from this sender',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
