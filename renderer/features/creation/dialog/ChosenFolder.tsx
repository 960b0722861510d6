/*
 * Shows the local folder picked for a project, together with the notes that follow from its state:
 * whether it is a Git repository, whether another project already uses it, and whether the
 * workspace reaches its GitHub origin. Nothing is looked up here; the folder's facts and the
 * result of the remote check arrive as props. The notes are independent of each other, so several
 * can appear at once.
 */
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { GithubConnection } from '../data/github-connection.ts'
import type { GithubRemoteCheck } from '../data/repositories.ts'
import type { LocalFolderChoice } from '../logic/form.ts'
import { shortenPath } from '../logic/paths.ts'
import { GithubConnect } from './GithubConnect.tsx'

interface LinkedProps {
  links: readonly { workspaceId: string; projectName: string }[] | undefined
  workspaceId: string | null
}

/** A folder serves one project of a workspace: says from which one it would be taken. */
export function LinkedElsewhere({ links, workspaceId }: LinkedProps) {
  const t = useText()
  // A folder may be linked in several workspaces, and only a link in the given one matters.
  // Missing links or a null workspaceId match nothing, and then nothing is rendered.
  const link = links?.find((known) => known.workspaceId === workspaceId)
  return (
    link && <Callout tone="warning">{t('project.create.local.alreadyLinked', { project: link.projectName })}</Callout>
  )
}

interface RemoteProps {
  remote: GithubRemoteCheck
  connection: GithubConnection
  isSubmitting: boolean
}

/**
 * Each case narrows the union: only the accessible state carries a repository, while the others,
 * except none, carry the name alone. A state added to the union needs a case here, or it shows
 * nothing.
 */
function RemoteNote({ remote, connection, isSubmitting }: RemoteProps) {
  const t = useText()
  switch (remote.is) {
    case 'none':
      return null
    case 'checking':
      return (
        <Callout role="status">{t('project.create.local.remoteChecking', { repository: remote.fullName })}</Callout>
      )
    // Uses the name as GitHub's list spells it. The check ignores case, so a folder that says
    // "team/app" can be shown here as "Team/App".
    case 'accessible':
      return (
        <Callout tone="success">
          {t('project.create.local.remoteAccessible', { repository: remote.repository.fullName })}
        </Callout>
      )
    case 'inaccessible':
      return <Callout>{t('project.create.local.remoteInaccessible', { repository: remote.fullName })}</Callout>
    case 'notConnected':
      return (
        <GithubConnect connection={connection} disabled={isSubmitting}>
          {t('project.create.local.remoteNotConnected', { repository: remote.fullName })}
        </GithubConnect>
      )
  }
}

/**
 * Two locks with different reach: disabled blocks the button that gives the folder up,
 * isSubmitting blocks the offer to connect GitHub.
 */
interface Props extends RemoteProps {
  choice: LocalFolderChoice
  workspaceId: string | null
  disabled: boolean
  onClear(): void
}

/** The folder that the project begins from, and what its choice means. */
export function ChosenFolder({ choice, workspaceId, disabled, onClear, ...remote }: Props) {
  const t = useText()
  // Only the first of the GitHub names gets a badge, and an empty list gives none. A folder
  // without Git is announced as one that will be initialized if canInitializeGit holds, and
  // otherwise as an error.
  const { name, path, isGitRepository, canInitializeGit, githubFullNames, projectLinks } = choice.folder
  return (
    <>
      <div className="flex items-start gap-3 rounded-lg border border-line bg-surface p-3">
        <div className="min-w-0 flex-1">
          <p className="truncate leading-5 font-medium">{name}</p>
          <Tooltip text={path} className="flex min-w-0">
            <span className="truncate text-xs leading-4 text-muted">{shortenPath(path, 3)}</span>
          </Tooltip>
          <div className="mt-2 flex flex-wrap gap-1.5">
            <Badge variant={isGitRepository ? 'success' : 'default'}>
              {t(isGitRepository ? 'project.create.local.gitBadge' : 'project.create.local.noGitBadge')}
            </Badge>
            {githubFullNames[0] && <Badge>{githubFullNames[0]}</Badge>}
          </div>
        </div>
        <Button variant="ghost" size="sm" disabled={disabled} onClick={onClear}>
          {t('project.create.local.change')}
        </Button>
      </div>
      {!isGitRepository && (
        <Callout tone={canInitializeGit ? 'accent' : 'error'}>
          {t(canInitializeGit ? 'project.create.local.willInitGit' : 'project.create.local.initRefused')}
        </Callout>
      )}
      <LinkedElsewhere links={projectLinks} workspaceId={workspaceId} />
      <RemoteNote {...remote} />
    </>
  )
}
