import type en from '../en/cockpit.ts'

const texts: Record<keyof typeof en, string> = {
  'cockpit.views.doneEditing': 'Terminé',
  'cockpit.views.editLayout': 'Organiser',
}
export default texts
