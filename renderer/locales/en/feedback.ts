const texts = {
  'feedback.bellAdmin_one': '{{count}} new comment to answer',
  'feedback.bellAdmin_other': '{{count}} new comments to answer',
  'feedback.bellUser_one': '{{count}} new answer to your comments',
  'feedback.bellUser_other': '{{count}} new answers to your comments',
  'feedback.conflict': 'This comment was changed. Refresh it before you try again.',
  'feedback.imageError': 'Choose a PNG, JPEG or WebP picture of less than 4 MB.',
  'feedback.newComment': 'A new comment has arrived.',
  'feedback.newReply': 'The Quillon team answered you.',
  'feedback.notFound': 'This comment is no longer available, or you have no access to it.',
  'feedback.rateLimited': 'You sent several comments just now. Wait a minute before you try again.',
  'feedback.requestError': 'The comment could not be loaded or saved. Check your connection and try again.',
  'feedback.view': 'Show',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
