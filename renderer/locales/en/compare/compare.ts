const texts = {
  'compare.changedMeanwhile': 'Somebody else has changed this meanwhile.',
  'compare.differences': 'Where the two versions differ',
  'compare.mine': 'Your version',
  'compare.nothing': 'Nothing here',
  'compare.onlyHere': 'Only here: {{words}}',
  'compare.question': 'Which version stays?',
  'compare.theirs': 'The other version',
  'docView.conflict.keepMine': 'Keep mine',
  'docView.conflict.reloaded': 'The other version is here.',
  'docView.conflict.reloadedCopied': 'The other version is here. Your text is on the clipboard.',
  'docView.conflict.saveFailed': 'Your version could not be saved.',
  'docView.conflict.takeTheirs': 'Take theirs',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
