const texts = {
  'forms.changedElsewhere': 'Somebody has changed this meanwhile. Trying again stores your version over theirs.',
  'forms.endedBadly': '“{{title}}” did not work. {{message}}',
  'forms.endedWell': '“{{title}}”: done.',
  'forms.endedWellUntitled': 'What you sent from the closed dialog is done.',
  'forms.keptHere': 'Your last changes could not be saved. They wait on this computer until you come back to them.',
  'forms.notSaved': 'Your last changes could not be saved.',
  'forms.savedLater': 'Your changes are saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
