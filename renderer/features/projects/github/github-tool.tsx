import { GitBranch, Link2, TriangleAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { useProjectPlace } from '../page-context.ts'
import type { ProjectTool } from '../toolbar/ProjectTools.tsx'
import { useGithubStatus } from './github-status.ts'

/** Leads to the project's repository, in workspaces that are connected to GitHub. */
export function useGithubTool(): ProjectTool[] {
  const t = useText()
  const { openPanel } = useProjectPlace()
  const { status, error } = useGithubStatus()
  if (!error && !status?.workspaceConnected) return []
  const look = error
    ? { icon: <TriangleAlert className="text-warning" />, tooltip: t('github.projectPanel.statusUnavailable') }
    : status?.repoAccessible === false
      ? { icon: <TriangleAlert className="text-warning" />, tooltip: t('github.projectPanel.badge.needsAttention') }
      : status?.repo
        ? { icon: <Link2 className="text-success" />, tooltip: status.repo.fullName }
        : { icon: <GitBranch />, tooltip: t('github.toolbar.chooseRepoShort') }
  return [{ id: 'github', ...look, label: t('github.toolbar.ariaOpenConnection'), onSelect: () => openPanel('github') }]
}
