/*
 * Shows a button that opens the github panel, with icon and tooltip chosen from the repository's
 * status. It renders nothing while there is neither an error nor a connected workspace.
 */
import { GitBranch, Link2, TriangleAlert } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useProjectPlace } from '../page-context.ts'
import { useGithubStatus } from './github-status.ts'

/** Leads to the project's repository, in workspaces that are connected to GitHub. */
export function ProjectGithubButton() {
  const t = useText()
  const { openPanel } = useProjectPlace()
  const { status, error } = useGithubStatus()
  if (!error && !status?.workspaceConnected) return null
  // The first match wins: an error outranks whatever status is present, and an inaccessible
  // repository outranks its name. Access must be exactly false, so an undefined value raises no
  // warning.
  const look = error
    ? { icon: <TriangleAlert className="text-warning" />, tooltip: t('github.projectPanel.statusUnavailable') }
    : status?.repoAccessible === false
      ? { icon: <TriangleAlert className="text-warning" />, tooltip: t('github.projectPanel.badge.needsAttention') }
      : status?.repo
        ? { icon: <Link2 className="text-success" />, tooltip: status.repo.fullName }
        : { icon: <GitBranch />, tooltip: t('github.toolbar.chooseRepoShort') }
  return (
    <IconButton
      {...look}
      label={t('github.toolbar.ariaOpenConnection')}
      tooltipPosition="bottom"
      onClick={() => openPanel('github')}
    />
  )
}
