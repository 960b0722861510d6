const texts = {
  'compare.differences': 'Where the two versions differ',
  'compare.mine': 'Your version',
  'compare.nothing': 'Nothing stands here',
  'compare.onlyHere': 'Only here: {{words}}',
  'compare.theirs': 'The other version',
  'docView.conflict.keepMine': 'Keep mine',
  'docView.conflict.takeTheirs': 'Take theirs',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
