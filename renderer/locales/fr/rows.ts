import type en from '../en/rows.ts'

const texts: Record<keyof typeof en, string> = {
  'rows.chooseAll': 'Tout choisir',
  'rows.unread': 'Non lu',
}
export default texts
