import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { DocumentRole, DocumentShare } from '../../../api/documents.ts'
import { listWorkspaceMembers, type WorkspaceMember } from '../../../api/workspaces.ts'
import { membersKey } from '../../../contexts/workspace-members.ts'

const NOBODY: readonly WorkspaceMember[] = []

/** Names people, and says whom something can be shared with. */
export function usePeople(orgSlug: string, wsSlug: string, isWanted = true) {
  const { data: members = NOBODY, ...query } = useQuery({
    queryKey: membersKey(orgSlug, wsSlug),
    queryFn: () => listWorkspaceMembers(orgSlug, wsSlug, true),
    enabled: isWanted,
  })
  const labelOf = ({ name, email }: WorkspaceMember) => (name && email ? `${name} (${email})` : name || email)
  const find = (userId: string) => members.find((member) => member.userId === userId)
  return {
    ...query,
    find,
    labelOf: (userId: string) => {
      const member = find(userId)
      return member ? labelOf(member) : userId
    },
    others: (ownerId: string | null | undefined) =>
      members
        .filter(({ userId }) => userId !== ownerId)
        .map(({ userId, name, email }) => ({ value: userId, label: name || email })),
  }
}

interface Shares {
  /** Says with whom it is shared now. */
  read(): Promise<DocumentShare[]>
  /** Stores the whole list, and answers it. */
  write(shares: DocumentShare[]): Promise<DocumentShare[]>
  /** Puts the list into what the cache has. */
  keep(shares: DocumentShare[]): void
}

/**
 * Changes the role of one person. The cloud takes whole lists: it is read right before, so that what others have changed
 * since the panel was opened stays.
 */
export async function changeShare({ read, write, keep }: Shares, userId: string, role: DocumentRole | null) {
  const now = (await read()).map(({ granteeUserId, role: held }) => ({ granteeUserId, role: held }))
  const others = now.filter(({ granteeUserId }) => granteeUserId !== userId)
  const isKnown = others.length < now.length
  // Whoever is there already keeps their place.
  const next = !role
    ? others
    : isKnown
      ? now.map((share) => (share.granteeUserId === userId ? { ...share, role } : share))
      : [...now, { granteeUserId: userId, role }]
  keep(await write(next))
}

export const useKept = <Data>(queryKey: readonly unknown[]) => {
  const queries = useQueryClient()
  return (change: (data: Data) => Data) =>
    queries.setQueryData<Data>(queryKey, (data) => (data === undefined ? data : change(data)))
}
