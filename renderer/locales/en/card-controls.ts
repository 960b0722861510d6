const texts = {
  'card.labelSearchPlaceholder': 'Find a label',
  'card.priority': 'Priority',
  'orchestration.waitsFor': 'Waits for {{titles}}',
  'taskCard.labels': 'Labels',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
