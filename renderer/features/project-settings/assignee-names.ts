import type { Card } from '../../api/cards.ts'
import type { ProjectMember } from '../../api/projects.ts'

type Assigned = Pick<Card, 'assignees' | 'assigneeId'>

/** Who is to do a card; older cards name a single person by the id alone. */
export function assigneeNames({ assignees, assigneeId }: Assigned, members: readonly ProjectMember[]): string[] {
  const single = assigneeId && !assignees.length ? members.find(({ userId }) => userId === assigneeId) : undefined
  return (single ? [single] : assignees).map(({ name, email }) => name || email)
}
