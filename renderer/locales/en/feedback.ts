const texts = {
  'feedback.bellAdmin_one': '{{count}} new comment to answer',
  'feedback.bellAdmin_other': '{{count}} new comments to answer',
  'feedback.bellUser_one': '{{count}} new answer to your feedback',
  'feedback.bellUser_other': '{{count}} new answers to your feedback',
  'feedback.conflict': 'Someone changed this in the meantime. Take another look.',
  'feedback.imageError': "This picture can't be sent. Choose a smaller one.",
  'feedback.newComment': 'New feedback has arrived.',
  'feedback.newReply': 'The Quillon team answered you.',
  'feedback.notFound': 'This feedback no longer exists.',
  'feedback.rateLimited': 'That was a lot at once. Wait a moment and try again.',
  'feedback.requestError': 'Your feedback could not be loaded.',
  'feedback.view': 'Show',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
