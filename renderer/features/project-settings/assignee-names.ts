import type { Card } from '../../api/cards.ts'
import type { ProjectMember } from '../../api/projects.ts'

type Assigned = Pick<Card, 'assignees' | 'assigneeId'>

/** Who is to do a card; older cards name a single person by the id alone. */
export const assigneeNames = ({ assignees, assigneeId }: Assigned, members: readonly ProjectMember[]): string[] =>
  (assignees.length ? assignees : members.filter(({ userId }) => userId === assigneeId)).map(
    ({ name, email }) => name || email,
  )
