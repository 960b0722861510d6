const texts = {
  'calendar.label': 'Cards by due date',
  'calendar.noScheduledCards': 'No card has a due date',
  'calendar.noScheduledCardsHint': 'Give a card a due date, and it appears here on that day.',
  'calendar.scheduledCards_one': '{{count}} card with a due date',
  'calendar.scheduledCards_other': '{{count}} cards with a due date',
  'datePicker.goToToday': 'Go to today',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
