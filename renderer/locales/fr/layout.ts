import type en from '../en/layout.ts'

const texts: Record<keyof typeof en, string> = {
  'layout.chosen_one': '{{count}} choisi',
  'layout.chosen_other': '{{count}} choisis',
  'layout.clearChoice': 'Annuler le choix',
  'layout.down': 'En baisse de',
  'layout.stepDone': 'Terminé :',
  'layout.up': 'En hausse de',
}
export default texts
