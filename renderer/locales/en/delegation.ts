const texts = {
  'delegation.badge': 'Delegation, {{count}} waiting',
  'delegation.deliveryReady': 'delivered work for you to review',
  'delegation.fileError': 'The file could not be downloaded.',
  'delegation.requestError': 'The cloud didn’t accept this. Try again.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
