const texts = {
  'docView.approve': 'Approve',
  'documents.reviewFailed': 'The review could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
