const texts = {
  'card.activityFeed.guidanceComposerCheckpoint': 'What you write goes to {{agent}} at its next stop.',
  'card.activityFeed.guidanceComposerLive': 'What you write goes to {{agent}} at once.',
  'card.activityFeed.guidancePlaceholder': 'Guide {{agent}}…',
  'comments.addEmoji': 'Add an emoji',
  'comments.addImage': 'Add pictures',
  'comments.cancelReply': 'Don’t reply to this comment',
  'comments.imageAttachment': 'Picture',
  'comments.insertEmoji': 'Insert {{emoji}}',
  'comments.mentionList': 'People and agents',
  'comments.removeAttachment': 'Remove {{name}}',
  'comments.replyingTo': 'Reply to {{name}}',
  'comments.send': 'Send',
  'comments.writePlaceholder': 'Write a comment…',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
