import type en from '../../en/projects/calendar.ts'

const texts: Record<keyof typeof en, string> = {
  'calendar.label': 'Cartes par échéance',
  'calendar.noScheduledCards': 'Aucune carte n’a d’échéance',
  'calendar.noScheduledCardsHint': 'Donne une échéance à une carte, et elle apparaîtra ici ce jour-là.',
  'calendar.scheduledCards_one': '{{count}} carte avec échéance',
  'calendar.scheduledCards_other': '{{count}} cartes avec échéance',
  'datePicker.goToToday': 'Aller à aujourd’hui',
}
export default texts
