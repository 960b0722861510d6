import type { ProjectMember } from '../../../api/projects.ts'
import { displayName } from '../../../ui/people/assignees.ts'

export type Mentionable = Pick<ProjectMember, 'userId' | 'name' | 'email' | 'isAgent'>

/** What stands after the `@`: a name in one word. */
export const mentionHandle = (member: Pick<Mentionable, 'name' | 'email'>) => displayName(member).replaceAll(/\s/g, '.')

const isBefore = (before: string) => before === '' || /[\s(]/.test(before)
const GOES_ON = /^[\p{L}\p{N}_]/u

function isMentioned(text: string, member: Mentionable) {
  const name = `@${mentionHandle(member).toLowerCase()}`
  if (name === '@') return false
  for (let at = text.indexOf(name); at >= 0; at = text.indexOf(name, at + 1))
    if (isBefore(text.charAt(at - 1)) && !GOES_ON.test(text.slice(at + name.length, at + name.length + 2))) return true
  return false
}

/** The people and agents whom a text names: those chosen from the list first. */
export function resolveMentionedUserIds(
  text: string,
  members: readonly Mentionable[],
  chosenIds: readonly string[],
): string[] {
  const said = text.toLowerCase()
  const named = members.filter((member) => isMentioned(said, member)).map(({ userId }) => userId)
  return [...new Set([...chosenIds.filter((id) => named.includes(id)), ...named])]
}

export interface OpenMention {
  /** Just after the `@`. */
  start: number
  found: readonly Mentionable[]
}

/** Whom the word before the caret could name; null where it names nobody. */
export function findMention(text: string, caret: number, members: readonly Mentionable[]): OpenMention | null {
  const query = /(?:^|[\s(])@(\w*)$/.exec(text.slice(0, caret))?.[1]?.toLowerCase()
  if (query === undefined) return null
  const fields = ({ name, email }: Mentionable) => [name, email].map((said) => (said ?? '').toLowerCase())
  const found = members.filter((member) => fields(member).some((field) => field.includes(query)))
  if (!found.length) return null
  const begins = (member: Mentionable) => fields(member).some((field) => field.startsWith(query))
  // A sort keeps the order of equals.
  const sorted = query ? found.toSorted((a, b) => Number(begins(b)) - Number(begins(a))) : found
  return { start: caret - query.length, found: sorted }
}
