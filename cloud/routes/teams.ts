/*
 * Manages the teams of a workspace, their members and their memories, which are entries of key and
 * value. A team carries its member ids in its own row, while memories lie in a separate table and
 * point to the team by id. The memory routes go through the team first, so an unknown team is
 * refused before an entry is looked at.
 */
import { TEAM_COLOR_PALETTE, type Team } from '../../renderer/api/teams.ts'
import { teamMemories, teams, toTeam, type TeamRow } from '../people/teams.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, rowOf, rowsOf } from '../server/input.ts'

const MANAGE = 'workspace.manage_members'
/**
 * The palette holds tuples whose first item is the colour itself; these are the values that
 * fieldsIn accepts.
 */
const COLORS = TEAM_COLOR_PALETTE.map(([color]) => color)

const teamOf = (call: WorkspaceCall): TeamRow => rowOf(call, teams(call.cloud), call.params['teamId'], 'TEAM_NOT_FOUND')

/**
 * Reads the fields for a new team, or for a change when own is given. Names are compared without
 * regard to case, and own is skipped by object identity, so it must be the very row from the
 * table. This lets 'Design' be renamed to 'design', while a second team of that name gets a 409.
 */
function fieldsIn(call: WorkspaceCall, own?: TeamRow) {
  const name = requiredText(call.body, 'name', 'TEAM_NAME_REQUIRED')
  const isTaken = rowsOf(call, teams(call.cloud)).some(
    (team) => team !== own && team.name.toLowerCase() === name.toLowerCase(),
  )
  if (isTaken) throw new Refusal(409, 'TEAM_NAME_ALREADY_EXISTS', 'Another team has this name.')
  // What isn't sent stays as it was.
  const { description = own?.description ?? '', color = own?.color ?? null } = fieldsOf<Team>(call.body, {
    description: 'text',
    color: COLORS,
  })
  return { name, description, color }
}

const routes: Routes = (api) => {
  api.workspace.get('/teams', 'workspace.read', (call) =>
    rowsOf(call, teams(call.cloud)).map((team) => toTeam(call.cloud, team)),
  )
  api.workspace.post('/teams', MANAGE, (call) => {
    const { cloud, workspace } = call
    return toTeam(cloud, teams(cloud).add({ ...fieldsIn(call), workspaceId: workspace.id, memberIds: [] }))
  })
  api.workspace.put('/teams/:teamId', MANAGE, (call) => {
    const team = teamOf(call)
    return toTeam(call.cloud, teams(call.cloud).change(team.id, fieldsIn(call, team)))
  })
  api.workspace.delete('/teams/:teamId', MANAGE, (call) => {
    const { id } = teamOf(call)
    // Memories are reached through their team, so entries left behind could no longer be read or
    // removed by these routes.
    for (const memory of teamMemories(call.cloud).filter(({ teamId }) => teamId === id))
      teamMemories(call.cloud).remove(memory.id)
    teams(call.cloud).remove(id)
  })

  api.workspace.post('/teams/:teamId/members', MANAGE, (call) => {
    const team = teamOf(call)
    const userId = requiredText(call.body, 'userId')
    // The id comes from the body and could name anyone, so it is checked against the workspace
    // before it enters the team.
    if (!membershipOf(call.cloud, call.workspace.id, userId))
      throw new Refusal(404, 'MEMBER_NOT_FOUND', 'Only members of the workspace join a team.')
    // Adding somebody twice leaves one entry, and the answer is the same both times.
    if (!team.memberIds.includes(userId)) team.memberIds = [...team.memberIds, userId]
    return { userId }
  })
  api.workspace.delete('/teams/:teamId/members/:userId', MANAGE, (call) => {
    const team = teamOf(call)
    // An id that isn't in the team changes nothing and is no error.
    team.memberIds = team.memberIds.filter((id) => id !== call.params['userId'])
  })

  const memoriesOf = (call: WorkspaceCall) => {
    const { id } = teamOf(call)
    return rowsOf(call, teamMemories(call.cloud)).filter(({ teamId }) => teamId === id)
  }
  api.workspace.get('/teams/:teamId/memories', 'workspace.read', (call) =>
    memoriesOf(call).map(({ id, key, value }) => ({ id, key, value })),
  )
  api.workspace.put('/teams/:teamId/memories', MANAGE, (call) => {
    const key = requiredText(call.body, 'key', 'MEMORY_KEY_REQUIRED')
    const value = requiredText(call.body, 'value', 'MEMORY_VALUE_REQUIRED')
    // Within a team a key stands for one entry. Sending 'tone' a second time changes the value and
    // returns the same id, but 'Tone' makes a new entry, since keys, unlike team names, are
    // compared exactly.
    const known = memoriesOf(call).find((memory) => memory.key === key)
    const table = teamMemories(call.cloud)
    const { id } = known
      ? table.change(known.id, { value })
      : table.add({ workspaceId: call.workspace.id, teamId: teamOf(call).id, key, value })
    return { id, key, value }
  })
  api.workspace.delete('/teams/:teamId/memories/:memoryId', MANAGE, (call) => {
    // The search covers this team's entries alone, so the id of another team's memory gives a 404
    // instead of deleting it.
    const memory = memoriesOf(call).find(({ id }) => id === call.params['memoryId'])
    if (!memory) throw new Refusal(404, 'MEMORY_NOT_FOUND', 'There is no such entry.')
    teamMemories(call.cloud).remove(memory.id)
  })
}
export default routes
