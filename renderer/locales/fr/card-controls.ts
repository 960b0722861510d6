import type en from '../en/card-controls.ts'

const texts: Record<keyof typeof en, string> = {
  'card.labelSearchPlaceholder': 'Chercher une étiquette',
  'card.priority': 'Priorité',
  'orchestration.waitsFor': 'Attend {{titles}}',
  'taskCard.labels': 'Étiquettes',
}
export default texts
