/*
 * Holds the rules for choosing assignees, apart from any component: who is listed for a search, in
 * which order, and what a toggle does to the chosen ids. Ordering first drops duplicates and the
 * wrong kind, then either ranks by score or puts the selected ones on top. The functions return
 * new arrays or the one they were given, and change none in place.
 */
import type { WorkspaceMember } from '../../api/workspaces.ts'

/** What the assignee controls read of a member. */
export type Assignable = Pick<WorkspaceMember, 'userId' | 'name' | 'email' | 'isAgent'>
export type AssigneeKind = 'all' | 'people' | 'agents'

export const MAX_ASSIGNEES = 20

const localPart = (email: string | null) => email?.split('@')[0] ?? ''

export const displayName = ({ name, email }: Pick<Assignable, 'name' | 'email'>) => name || localPart(email)

/**
 * Removing is tried before the limit is looked at, so a full list can still shrink. Adding to a
 * full list returns the very same array.
 */
export function toggleAssignee(ids: string[], id: string, max = MAX_ASSIGNEES): string[] {
  if (ids.includes(id)) return ids.filter((other) => other !== id)
  return ids.length >= max ? ids : [...ids, id]
}

export function uniqueMembers<Member extends Assignable>(members: Member[]): Member[] {
  const seen = new Set<string>()
  // `add` returns the set, which is truthy, so the first member with an id stays and later ones
  // go.
  return members.filter(({ userId }) => !seen.has(userId) && seen.add(userId))
}

export const isOfKind = ({ isAgent }: Assignable, kind: AssigneeKind) =>
  kind === 'all' || isAgent === (kind === 'agents')

/**
 * The query is not trimmed here, and an empty one scores 300 for everybody, since every string
 * starts with it.
 */
export function assigneeSearchScore(member: Pick<Assignable, 'name' | 'email'>, query: string): number {
  const wanted = query.toLowerCase()
  const [name, email] = [(member.name || '').toLowerCase(), (member.email || '').toLowerCase()]
  const local = localPart(email)
  if (name.startsWith(wanted) || local.startsWith(wanted)) return 300
  if (email.startsWith(wanted)) return 200
  if (name.includes(wanted)) return 100
  return email.includes(wanted) ? 50 : 0
}

const byName = new Intl.Collator(undefined, { sensitivity: 'base' })

interface Search {
  query: string
  kind: AssigneeKind
  selectedIds: string[]
}

/** The members to list: the best matches of a search, else the selected ones and then the others by name. */
export function orderAssigneeCandidates<Member extends Assignable>(members: Member[], search: Search): Member[] {
  const candidates = uniqueMembers(members).filter((member) => isOfKind(member, search.kind))
  const query = search.query.trim()
  // Sorting is stable, so equal scores keep the order of `members`. The selection plays no part
  // here.
  if (query)
    return candidates
      .map((member) => ({ member, score: assigneeSearchScore(member, query) }))
      .filter(({ score }) => score > 0)
      .toSorted((a, b) => b.score - a.score)
      .map(({ member }) => member)

  const known = new Map(candidates.map((member) => [member.userId, member]))
  // An id without a candidate becomes an empty array, which `flatMap` flattens away.
  const selected = search.selectedIds.flatMap((id) => known.get(id) ?? [])
  const rest = candidates.filter(({ userId }) => !search.selectedIds.includes(userId))
  return [...selected, ...rest.toSorted((a, b) => byName.compare(a.name || a.email, b.name || b.email))]
}

const cut = (text: string, longest: number, kept: number) => (text.length > longest ? `${text.slice(0, kept)}…` : text)

export function shortenEmailForDisplay(email: string): string {
  const at = email.indexOf('@')
  const [local, domain] = [email.slice(0, at), email.slice(at + 1)]
  // 22 and 14 make 36, so past this check at least one part is long enough to be cut. With 26 and
  // 18 characters both are, to 20 and 12 and an ellipsis each.
  if (at < 0 || !domain || local.length + domain.length <= 36) return email
  return `${cut(local, 22, 20)}@${cut(domain, 14, 12)}`
}
