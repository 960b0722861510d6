import { addTeamMember, listTeams, removeTeamMember, type Team } from '../../api/teams.ts'
import { addWorkspaceMember, listWorkspaceMembers, type MemberRole } from '../../api/workspaces.ts'
import { text } from '../../core/i18n.ts'
import { changeOnce } from '../../ui/forms/change-once.ts'
import { makeOnce } from '../../ui/forms/made-once.ts'

/** `makeOnce` tells people apart as it does everything else. */
export const withId = <Person extends { userId: string }>(person: Person) => ({ ...person, id: person.userId })
export const isAt = (person: { email: string }, email: string) => person.email?.toLowerCase() === email.toLowerCase()

/** Adds somebody to a workspace. Tried again after a lost answer, they aren't refused as a member already. */
export const addMemberOnce = (orgSlug: string, wsSlug: string, email: string, role: MemberRole) =>
  makeOnce(
    ['member', orgSlug, wsSlug, email, role],
    async () => withId(await addWorkspaceMember(orgSlug, wsSlug, email, role)),
    {
      list: async () => (await listWorkspaceMembers(orgSlug, wsSlug, true)).map(withId),
      isIt: (one) => isAt(one, email),
    },
  )

/** Takes somebody into a team, or out of it. */
export const setTeamMember = (orgSlug: string, wsSlug: string, team: Team, userId: string, isWanted: boolean) =>
  changeOnce(() => (isWanted ? addTeamMember : removeTeamMember)(orgSlug, wsSlug, team.id, userId), {
    read: async () => (await listTeams(orgSlug, wsSlug)).find(({ id }) => id === team.id),
    isDone: (now) => now?.members.some((member) => member.userId === userId) === isWanted,
    overtakenBy: (now) => (now ? undefined : text('api.teams.goneMeanwhile', { name: team.name })),
  })
