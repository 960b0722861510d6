const texts = {
  'api.admin.communicationsRequestError': 'The message service did not accept this. Try again.',
  'api.ai.translationFailed': 'The text could not be translated.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
