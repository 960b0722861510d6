import type en from '../en/fields.ts'

const texts: Record<keyof typeof en, string> = {
  'fields.atLeast': 'Au moins {{min}}.',
  'fields.atMost': 'Au plus {{max}}.',
  'fields.between': 'De {{min}} à {{max}}.',
  'fields.notNumber': 'Écris un nombre, par exemple 1,5.',
  'fields.notWhole': 'Écris un nombre entier.',
  'fields.numberNeeded': 'Il faut un nombre ici.',
  'fields.removeEntry': 'Retirer {{name}}',
}
export default texts
