/*
 * Shows one folder with its path, whether it still exists, and a select that links it to a
 * project. The link shown is the one for the workspace being edited. A choice goes to
 * `panel.linkRepository`, which stores the repositories it gets back, so the select follows the
 * store and not the click.
 */
import type { LocalRepository } from '../../../../../shared/bridge/repos.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { projectLinkOptions } from '../../rules/texts.ts'
import type { RunnerPanel } from '../runner-panel.ts'
import { editedWorkspace, type RunnerPanelState } from '../state.ts'

interface Props {
  repository: LocalRepository
  panel: RunnerPanel
  state: RunnerPanelState
}

/** A folder in which missions may run, and the project whose missions do. */
export function LocalRunnerRepositoryCard({ repository, panel, state }: Props) {
  const t = useText()
  // A folder may come without `projectLinks`; the empty default lets it count as unlinked.
  const { id, name, path, exists, projectLinks = [] } = repository
  const { projects, busyKey } = state
  const workspace = editedWorkspace(state)
  // A folder can have links in several workspaces, so the one of this workspace is picked out.
  // With none, the empty string is the select's value.
  const linkedId = projectLinks.find(({ workspaceId }) => workspaceId === workspace?.id)?.projectId ?? ''
  // Can be undefined although `linkedId` is set, for instance while the projects are not loaded;
  // the text beside the label then says that no project is selected.
  const linked = projects.find((project) => project.id === linkedId)
  // The missing workspace is told first, since projects cannot be chosen without one. When both
  // are there this is `false`, and no hint is drawn.
  const hint = !workspace
    ? t('desktop.localRunners.repos.selectWorkspaceFirst')
    : projects.length === 0 && t('desktop.localRunners.repos.noProjects')
  return (
    <li className="grid gap-2.5 px-3 py-3">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <p className="truncate leading-4.5 font-medium">{name}</p>
          <Tooltip text={path} position="bottom" onlyWhenTruncated className="flex min-w-0">
            <span className="truncate font-mono text-2xs leading-4 text-faint select-text">{path}</span>
          </Tooltip>
        </div>
        <Badge variant={exists ? 'success' : 'warning'}>
          {exists ? t('desktop.localRunners.repos.ready') : t('desktop.localRunners.repos.missing')}
        </Badge>
      </div>
      <div className="grid gap-1.5">
        <div className="flex justify-between gap-3 text-xs leading-4">
          <span className="font-semibold text-muted">{t('desktop.localRunners.repos.projectLink')}</span>
          <span className="truncate text-faint">
            {linked?.name ?? t('desktop.localRunners.repos.noProjectSelected')}
          </span>
        </div>
        <SelectField
          ariaLabel={`${t('desktop.localRunners.repos.projectLink')} ${name}`}
          value={linkedId}
          options={projectLinkOptions(projects, t)}
          placeholder={t('desktop.localRunners.repos.linkProject')}
          emptyMessage={t('desktop.localRunners.repos.noProjectAvailable')}
          dropdownMinWidth={300}
          disabled={!workspace || projects.length === 0 || busyKey === `repo-link-${id}`}
          onChange={(projectId) => panel.linkRepository(id, projectId)}
        />
        {hint && <p className="text-xs leading-4 text-muted">{hint}</p>}
      </div>
    </li>
  )
}
