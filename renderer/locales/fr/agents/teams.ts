import type en from '../../en/agents/teams.ts'

const texts: Record<keyof typeof en, string> = {
  'team.memberDetail.noTeams': 'Dans aucune équipe',
  'team.memberDetail.teams': 'Équipes',
}
export default texts
