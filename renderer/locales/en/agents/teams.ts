const texts = {
  'team.memberDetail.noTeams': 'In no team',
  'team.memberDetail.teams': 'Teams',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
