const texts = {
  'fields.atLeast': 'At least {{min}}.',
  'fields.atMost': 'At most {{max}}.',
  'fields.between': 'From {{min}} to {{max}}.',
  'fields.notNumber': 'Write a number, such as 1.5.',
  'fields.notWhole': 'Write a whole number.',
  'fields.numberNeeded': 'A number is needed here.',
  'fields.removeEntry': 'Remove {{name}}',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
