import type en from '../en/layout.ts'

const texts: Record<keyof typeof en, string> = {
  'layout.chosen_one': 'Sélection : {{count}}',
  'layout.chosen_other': 'Sélection : {{count}}',
  'layout.clearChoice': 'Annuler le choix',
  'layout.down': 'En baisse de',
  'layout.stepDone': 'Terminé :',
  'layout.up': 'En hausse de',
}
export default texts
