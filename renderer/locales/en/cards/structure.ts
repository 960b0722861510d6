const texts = {
  'cardModal.structureApplied': 'The card is structured.',
  'cardModal.structureError': 'Not everything could be written into the card.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
