import { Link2, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import {
  linkProjectGithubRepository,
  unlinkProjectGithubRepository,
  type GithubConnectionStatus,
} from '../../../api/github.ts'
import type { Project } from '../../../api/projects.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useProjectData, useProjectOperations, useProjectPlace } from '../page-context.ts'
import { useGithubConnection } from './connect.ts'
import { useGithubStatus } from './github-status.ts'
import { useRepositorySearch } from './repositories.ts'
import { RepositoryChoice } from './RepositoryChoice.tsx'

const WIDTH = 560

function Panel({ status }: { status: GithubConnectionStatus }) {
  const t = useText()
  const { can } = usePermissions()
  const { orgSlug, wsSlug, projectId, project, isOwner } = useProjectData()
  const { panel, closePanel } = useProjectPlace()
  const { projectUpdated } = useProjectOperations()
  const { reload } = useGithubStatus()
  const [problem, setProblem] = useState('')
  const [isChoosing, setChoosing] = useState(false)
  const [sent, setSent] = useState<string | true>(true)

  const isOpen = panel === 'github'
  const submission = useSubmission(isOpen, 'common.error', t('github.projectPanel.title'))
  const saving = submission.isBusy && sent
  const error = submission.error || problem
  const { repo, installationAccountLogin } = status
  const isUnreachable = status.repoAccessible === false
  const showsChoice = isChoosing || !repo
  const search = useRepositorySearch(isOpen && showsChoice && isOwner)
  const connection = useGithubConnection({
    onError: setProblem,
    async onReturn(isDone) {
      if (isDone) {
        setChoosing(true)
        search.setWords('')
      }
      await Promise.all([reload(), isOwner && search.search()])
    },
  })
  const canManageAccess = isOwner && can('plugin.install')

  /** Links that repository, or none. */
  const save = (wantedId: string | null, change: () => Promise<Project>) => {
    setSent(wantedId ?? true)
    setProblem('')
    return submission.submit(
      async () => {
        try {
          projectUpdated(await change())
          await reload()
        } catch (error) {
          // Only the answer may have got lost: then the project is linked as it should be.
          const now = await lookBriefly(reload())
          if (!now || (now.repo?.id ?? null) !== wantedId) throw error
          projectUpdated({ ...project, githubRepoFullName: now.repo?.fullName ?? null })
        }
      },
      () => {
        setChoosing(false)
        search.setWords('')
      },
    )
  }
  const close = () => {
    closePanel()
    setProblem('')
    setChoosing(false)
  }

  const Icon = isUnreachable ? TriangleAlert : Link2
  const description = isUnreachable
    ? t('github.projectPanel.desc.repoUnreachable')
    : repo
      ? t('github.projectPanel.desc.linkedReady')
      : t(isOwner ? 'github.projectPanel.desc.pickRepoOwner' : 'github.projectPanel.desc.pickRepoNonOwner')
  return (
    <SlidePanel
      open={isOpen}
      onClose={close}
      title={t('github.projectPanel.title')}
      width={WIDTH}
      headerActions={
        <Badge variant={isUnreachable ? 'warning' : 'success'}>
          {t(isUnreachable ? 'github.projectPanel.badge.needsAttention' : 'github.projectPanel.badge.connected')}
        </Badge>
      }
    >
      <div aria-live="polite">
        <section className="flex gap-3 rounded-lg border border-line bg-elevated p-4">
          <Icon
            size={18}
            aria-hidden
            className={`mt-0.5 shrink-0 ${isUnreachable ? 'text-warning' : repo ? 'text-success' : 'text-muted'}`}
          />
          <div className="min-w-0 flex-1">
            <h3 className="text-md leading-5 font-semibold wrap-anywhere">
              {repo?.fullName ?? t('github.projectPanel.heading.chooseRepo')}
            </h3>
            <p className="mt-1 text-muted">{description}</p>
            {installationAccountLogin && (
              <p className="mt-1 text-xs text-faint">
                {t('github.projectPanel.workspaceAccess')} {installationAccountLogin}
              </p>
            )}
            <div className="mt-3 flex flex-wrap gap-2 empty:hidden">
              {repo && isOwner && !showsChoice && (
                <Button variant="secondary" size="sm" onClick={() => setChoosing(true)}>
                  {t('github.projectPanel.changeRepository')}
                </Button>
              )}
              {canManageAccess && (
                <Button variant="secondary" size="sm" disabled={connection.isPending} onClick={connection.open}>
                  {connection.isPending && <Spinner />}
                  {t('github.projectPanel.manageAccess')}
                </Button>
              )}
              {repo && isOwner && (
                <Button
                  variant="ghost"
                  size="sm"
                  disabled={saving !== false}
                  onClick={() => void save(null, () => unlinkProjectGithubRepository(orgSlug, wsSlug, projectId))}
                >
                  {saving === true && <Spinner />}
                  {t('github.projectPanel.unlink')}
                </Button>
              )}
            </div>
          </div>
        </section>
        {error && (
          <Callout
            tone="error"
            role="alert"
            className="mt-3"
            action={
              canManageAccess &&
              !connection.isPending && (
                <Button variant="secondary" size="sm" onClick={connection.open}>
                  {t('github.projectPanel.tryAgain')}
                </Button>
              )
            }
          >
            {error}
          </Callout>
        )}
        {connection.isPending && (
          <Callout
            className="mt-3"
            action={
              <Button variant="secondary" size="sm" onClick={connection.open}>
                {t('github.projectPanel.openGitHubAgain')}
              </Button>
            }
          >
            <b className="font-semibold">{t('github.projectPanel.waitingTitle')}</b>
            <p className="text-muted">{t('github.projectPanel.waitingDesc')}</p>
          </Callout>
        )}
        {repo && isUnreachable && (
          <Callout tone="warning" className="mt-3">
            {t('github.projectPanel.repoUnreachableBanner')}
          </Callout>
        )}
        {repo && !isUnreachable && !showsChoice && (
          <section className="mt-3 rounded-lg border border-line p-4">
            <p className="text-xs font-semibold text-muted">{t('github.projectPanel.linkedRepoLabel')}</p>
            <p className="mt-1 font-medium wrap-anywhere select-text">{repo.fullName}</p>
            <p className="mt-1 text-muted">{t('github.projectPanel.linkedRepoDesc')}</p>
          </section>
        )}
        {showsChoice &&
          (isOwner ? (
            <RepositoryChoice
              search={search}
              linkedId={repo?.id}
              saving={saving}
              onPick={(repository) =>
                void save(repository.id, () => linkProjectGithubRepository(orgSlug, wsSlug, projectId, repository))
              }
              onKeep={repo ? () => setChoosing(false) : undefined}
              onManageAccess={canManageAccess ? connection.open : undefined}
            />
          ) : (
            <EmptyState
              className="mt-6"
              title={t('github.projectPanel.ownerOnlyTitle')}
              description={t('github.projectPanel.ownerOnlyDesc')}
            />
          ))}
      </div>
    </SlidePanel>
  )
}

/** Links the project with one of the repositories that the workspace may use. */
export default function ProjectGithubPanel() {
  const t = useText()
  const { projectId } = useProjectData()
  const { panel, closePanel } = useProjectPlace()
  const { status, error, reload } = useGithubStatus()
  if (error)
    return (
      <SlidePanel open={panel === 'github'} onClose={closePanel} title={t('github.projectPanel.title')} width={WIDTH}>
        <PaneFailed
          title={t('github.projectPanel.statusUnavailable')}
          description={safeErrorMessage(error, t('common.loadingError'))}
          onRetry={reload}
        />
      </SlidePanel>
    )
  return status?.workspaceConnected ? <Panel key={projectId} status={status} /> : null
}
