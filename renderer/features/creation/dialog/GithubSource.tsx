/*
 * Chooses between the repository picker and the prompt to connect, depending on whether the
 * workspace is connected to GitHub. When the status in the connection object changes, the next
 * render swaps one for the other.
 */
import type { GithubRepository } from '../../../api/github.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import type { GithubConnection } from '../data/github-connection.ts'
import { GithubConnect } from './GithubConnect.tsx'
import { GithubRepositoryPicker } from './GithubRepositoryPicker.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  connection: GithubConnection
  selected: GithubRepository | null
  isLocked: boolean
  isSubmitting: boolean
  onSelect(repository: GithubRepository | null): void
}

/** Which repository the project begins from. */
export function GithubSource({ connection, isLocked, isSubmitting, ...picker }: Props) {
  const t = useText()
  const { can } = usePermissions()
  // Here the error stands below the picker, where connect serves to manage access. In the other
  // branch GithubConnect shows it, so it appears once.
  const { status, connect, error } = connection
  // One permission decides two things: whether the picker offers to manage access, and whether the
  // prompt invites the person to connect or says that an admin is needed.
  const mayConnect = can('plugin.install')
  return (
    <section aria-label={t('project.create.source.github')} className="grid gap-2">
      {status?.workspaceConnected ? (
        <>
          <GithubRepositoryPicker {...picker} disabled={isLocked} onManageAccess={mayConnect ? connect : undefined} />
          {error && (
            <p role="alert" className="text-xs leading-4 text-error">
              {error}
            </p>
          )}
        </>
      ) : (
        <GithubConnect connection={connection} disabled={isSubmitting}>
          {t(mayConnect ? 'project.create.github.connectPrompt' : 'project.create.github.connectAdminRequired')}
        </GithubConnect>
      )}
    </section>
  )
}
