const texts = {
  'layout.chosen_one': '{{count}} chosen',
  'layout.chosen_other': '{{count}} chosen',
  'layout.clearChoice': 'Clear the choice',
  'layout.down': 'Down by',
  'layout.stepDone': 'Done:',
  'layout.up': 'Up by',
}
export default texts

declare module '../../core/texts.ts' {
  interface TextTable extends Record<keyof typeof texts, string> {}
}
