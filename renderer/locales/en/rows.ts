const texts = {
  'rows.chooseAll': 'Choose all',
  'rows.unread': 'Unread',
}
export default texts

declare module '../../core/texts.ts' {
  interface TextTable extends Record<keyof typeof texts, string> {}
}
