const texts = {
  'aiReview.analyze': 'Review this run',
  'aiReview.analyzing': 'The AI reads what happened…',
  'aiReview.chat': 'Ask about it',
  'aiReview.chatAi': 'AI',
  'aiReview.chatEmpty': 'Ask why a step went the way it did, or what to change.',
  'aiReview.chatPlaceholder': 'Ask a question',
  'aiReview.chatYou': 'You',
  'aiReview.copyMarkdown': 'Copy the review',
  'aiReview.deleteConfirm': 'Delete this review?',
  'aiReview.deleteReview': 'Delete the review',
  'aiReview.emptyState': 'There is no run to review yet',
  'aiReview.findings': 'What stands out',
  'aiReview.newReview': 'New review',
  'aiReview.readyHint': 'It says what went well, what did not, and what to change.',
  'aiReview.readyState': 'Have an AI review this run',
  'aiReview.recommendations': 'What to change',
  'aiReview.report': 'Report',
  'aiReview.reviewLabel': 'Review {{number}}',
  'aiReview.reviews': 'Reviews',
  'aiReview.send': 'Send',
  'aiReview.stepStatus.fail': 'Wrong',
  'aiReview.stepStatus.pass': 'Fine',
  'aiReview.stepStatus.skipped': 'Skipped',
  'aiReview.stepStatus.warning': 'Worth a look',
  'aiReview.steps': 'Step by step',
  'aiReview.stopStreaming': 'Stop the answer',
  'aiReview.streamError': 'The answer broke off. Ask again.',
  'aiReview.thinking': 'Thinks…',
  'aiReview.verdictFail': 'Does not work yet',
  'aiReview.verdictPass': 'Works',
  'aiReview.verdictWarning': 'Works, with doubts',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
