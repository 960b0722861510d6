import { useText } from '../../../core/i18n.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { GithubRepository } from '../../../api/github.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { RepositorySearch } from './repositories.ts'

interface Props {
  search: RepositorySearch
  linkedId: string | undefined
  /** The repository that is being linked, or true while another change runs. */
  saving: string | boolean
  onPick(repository: GithubRepository): void
  /** Goes back to the linked repository. */
  onKeep: (() => void) | undefined
  onManageAccess: (() => void) | undefined
}

export function RepositoryChoice({ search, linkedId, saving, onPick, onKeep, onManageAccess }: Props) {
  const t = useText()
  const { words, setWords, found, error, isLoading } = search
  return (
    <section className="mt-6">
      <SectionHeading title={t('github.projectPanel.chooseRepoTitle')} level={3}>
        {onKeep && (
          <Button variant="ghost" size="sm" onClick={onKeep}>
            {t('github.projectPanel.keepCurrentRepo')}
          </Button>
        )}
      </SectionHeading>
      <p className="mb-3 text-xs leading-4.5 text-muted">{t('github.projectPanel.chooseRepoDesc')}</p>
      <Input
        type="search"
        label={t('github.projectPanel.repositoryLabel')}
        placeholder={t('github.projectPanel.searchPlaceholder')}
        value={words}
        onChange={(event) => setWords(event.target.value)}
      />
      <div className="mt-3 flex min-h-56 flex-col overflow-hidden rounded-lg border border-line bg-floor">
        {isLoading ? (
          <PaneLoading rows={4} />
        ) : error ? (
          <PaneFailed
            description={safeErrorMessage(error, t('common.loadingError'))}
            onRetry={() => void search.search()}
          />
        ) : found.length === 0 ? (
          <PaneEmpty
            title={t(words.trim() ? 'github.projectPanel.noRepoMatch' : 'github.projectPanel.noRepoAvailable')}
            action={
              onManageAccess && (
                <Button variant="secondary" size="sm" onClick={onManageAccess}>
                  {t('github.projectPanel.manageAccess')}
                </Button>
              )
            }
          />
        ) : (
          found.map((repository) => (
            <button
              key={repository.id}
              type="button"
              disabled={saving !== false}
              className="flex h-13 shrink-0 items-center gap-3 border-line px-3 text-left -outline-offset-2 hover:bg-hover disabled:opacity-60 not-first:border-t"
              onClick={() => onPick(repository)}
            >
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{repository.fullName}</span>
                <span className="block text-xs leading-4 text-muted">
                  {t(
                    repository.visibility === 'private'
                      ? 'github.projectPanel.visibilityPrivate'
                      : 'github.projectPanel.visibilityPublic',
                  )}
                </span>
              </span>
              {saving === repository.id ? (
                <Spinner />
              ) : (
                repository.id === linkedId && <Badge>{t('github.projectPanel.currentBadge')}</Badge>
              )}
            </button>
          ))
        )}
      </div>
    </section>
  )
}
