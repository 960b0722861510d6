/*
 * Lists the projects somebody takes part in, each with a badge for their role there; undefined
 * shows the loading pane, an empty list a message.
 */
import type { WorkspaceMemberProfile } from '../../../../api/workspaces.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { PaneEmpty, PaneLoading } from '../../../../ui/layout/PaneState.tsx'

/**
 * Only the roles that should stand out are listed. Any other falls back to the 'default' variant,
 * so that a role unknown here still gets its badge.
 */
const LOOKS: Record<string, 'warning' | 'ai'> = { owner: 'warning', agent: 'ai' }

/** Where somebody takes part. */
export function MemberProjectsTab({ projects }: { projects: WorkspaceMemberProfile['projects'] | undefined }) {
  const t = useText()
  if (!projects) return <PaneLoading />
  if (projects.length === 0) return <PaneEmpty title={t('team.memberDetail.noProjects')} />
  return (
    <ul className="divide-y divide-line">
      {projects.map(({ id, name, role }) => (
        <li key={id} className="flex min-h-10 items-center gap-3">
          <span className="min-w-0 flex-1 truncate">{name}</span>
          <Badge variant={LOOKS[role] ?? 'default'}>{textFor(`team.members.role.${role}`, role)}</Badge>
        </li>
      ))}
    </ul>
  )
}
