const texts = {
  'forms.changedElsewhere': 'Somebody has changed this meanwhile. Trying again stores your version over theirs.',
  'forms.changedMeanwhile': 'Somebody has changed this meanwhile. Your changes are not saved until you choose.',
  'forms.dropUnsent': 'Discard “{{name}}”',
  'forms.endedBadly': '“{{title}}” did not work. {{message}}',
  'forms.endedWell': '“{{title}}”: done.',
  'forms.endedWellUntitled': 'What you sent from the closed dialog is done.',
  'forms.gone': 'What you were changing is not there any more. Copy your words if you still need them.',
  'forms.keptHere': 'Your last changes could not be saved. They wait on this computer until you come back to them.',
  'forms.notAdded': '“{{title}}” was not added. {{message}}',
  'forms.notSaved': 'Your last changes could not be saved.',
  'forms.notSavedCopied': 'What you were writing could not be saved. It is on the clipboard.',
  'forms.notStoredYet': 'Not stored yet',
  'forms.notStoredYetCount_one': '{{count}} not stored yet',
  'forms.notStoredYetCount_other': '{{count}} not stored yet',
  'forms.open': 'Open',
  'forms.overtaken': 'Somebody else changed this first. What you were writing could not be kept.',
  'forms.overtakenCopied': 'Somebody else changed this first. What you were writing is on the clipboard.',
  'forms.refusedWords':
    'You can’t change “{{title}}” any more, and what you wrote last is not in it. Copy it if you need it.',
  'forms.savedLater': 'Your changes are saved.',
  'forms.sendAgain': 'Send “{{name}}” again',
  'forms.sendFailedAgain_one': '{{count}} not added. Try again',
  'forms.sendFailedAgain_other': '{{count}} not added. Try again',
  'forms.seeBoth': 'See both',
  'forms.unsent': 'Not stored yet',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
