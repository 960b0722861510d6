/*
 * Lists the workspaces of an organization with links to each one and to its settings. Creating and
 * deleting are only requested here, through onCreate and onDelete; the dialogs for them live
 * elsewhere. mayDeleteWorkspace decides whether a row gets a delete button, and the organization's
 * panel check uses the same rule, so button and dialog agree on who may delete.
 */
import { Plus, Settings, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import type { Organization } from '../../../api/organizations.ts'
import type { Workspace } from '../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useOrganizationWorkspaces } from './data.ts'
import { isManager } from './roles.tsx'

/** Managers delete the workspaces that are also theirs. */
export const mayDeleteWorkspace = (organization: Organization, { isPersonal, myRoleSlug }: Workspace) =>
  isManager(organization) && myRoleSlug === 'owner' && !isPersonal

interface Props {
  organization: Organization
  onCreate(): void
  onDelete(workspace: Workspace): void
}

/** The workspaces of an organization that the person belongs to. */
export function OrgWorkspacesSection({ organization, onCreate, onDelete }: Props) {
  const t = useText()
  // The same hook serves the dialogs of the organization, which reload the workspaces through it
  // after a deletion.
  const { data, error, isFetching, refetch } = useOrganizationWorkspaces(organization)
  const failure = error ? safeErrorMessage(error, t('api.workspaces.fetchError')) : ''
  // No data means that either the first load failed or it is still running. An empty array is
  // truthy, so an organization without workspaces passes on to the empty state below.
  if (!data)
    return failure ? (
      <PaneFailed description={failure} onRetry={refetch} />
    ) : (
      <PaneLoading label={t('orgSettings.loading.workspaces')} />
    )
  // Built once for two places: inside the empty state and under the list. For somebody who is not
  // a manager it is false, which React renders as nothing.
  const createButton = isManager(organization) && (
    <Button onClick={onCreate}>
      <Plus size={14} aria-hidden />
      {t('orgSettings.action.createWorkspace')}
    </Button>
  )
  // A failure at this point belongs to a later fetch, since data is there. The callout goes above
  // the rows, which stay usable, and shows whether a retry is running.
  return (
    <div className="grid gap-4">
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      {data.length === 0 ? (
        <EmptyState
          title={t('orgSettings.empty.noWorkspaces')}
          description={t('orgSettings.empty.createWs')}
          action={createButton}
        />
      ) : (
        <>
          <ul className="divide-y divide-line rounded-lg border border-line">
            {data.map((workspace) => {
              // The id serves as the key of the row and the slug makes up its address, so a
              // changed slug does not make it a new row.
              const { id, name, slug, isPersonal } = workspace
              // Both links start from this path: "acme" with "docs" gives /o/acme/w/docs for the
              // workspace and the same with /settings for its settings.
              const base = `/o/${organization.slug}/w/${slug}`
              // The settings link is shown in every row, whatever the role. The delete button
              // needs a manager of the organization who also owns the workspace, and a personal
              // workspace never gets one. Its click passes the whole workspace up, from which the
              // page takes the slug to name the panel.
              return (
                <li key={id} className="flex min-h-13 items-center gap-1 py-2 pr-2.5 pl-3.5">
                  <div className="min-w-0 flex-1">
                    <p className="flex flex-wrap items-center gap-2">
                      <Link to={base} className="rounded-xs font-medium wrap-anywhere hover:underline">
                        {name}
                      </Link>
                      {isPersonal && <Badge>{t('orgSettings.badge.personal')}</Badge>}
                    </p>
                    <p className="font-mono text-2xs leading-4.5 wrap-anywhere text-muted">{slug}</p>
                  </div>
                  <Tooltip text={t('orgSettings.tooltip.wsSettings')}>
                    <Link
                      to={`${base}/settings`}
                      aria-label={t('orgSettings.tooltip.wsSettingsOf', { name })}
                      className="grid size-8 place-items-center rounded-md text-muted transition hover:bg-hover hover:text-ink"
                    >
                      <Settings size={16} aria-hidden />
                    </Link>
                  </Tooltip>
                  {mayDeleteWorkspace(organization, workspace) && (
                    <IconButton
                      icon={<Trash2 />}
                      label={t('orgSettings.tooltip.deleteWs', { name })}
                      tooltip={t('common.delete')}
                      className="hover:text-error"
                      onClick={() => onDelete(workspace)}
                    />
                  )}
                </li>
              )
            })}
          </ul>
          <div className="flex justify-end">{createButton}</div>
        </>
      )}
    </div>
  )
}
