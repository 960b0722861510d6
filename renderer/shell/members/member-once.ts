import { addWorkspaceMember, listWorkspaceMembers, type MemberRole } from '../../api/workspaces.ts'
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
