/*
 * Offers a blank project a repository on this computer and one on GitHub. Both rows edit the same
 * form by handing a changed copy to change, and they share one folder name: the GitHub row shows
 * its own name field only while no local repository is wanted. The GitHub part takes one of three
 * shapes, which are the options, a warning that says why creation is impossible, or the offer to
 * connect.
 */
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { Creation } from '../data/creation.ts'
import { canCreateOnGithub, createsOnGithub } from '../logic/plan.ts'
import { FolderLocationField, FolderNameField } from './FolderLocationField.tsx'
import { GithubConnect } from './GithubConnect.tsx'
import { OptionRow } from './OptionRow.tsx'

/**
 * Only reasons with a text of their own stand here; the others end in the advice to reconnect.
 */
const UNAVAILABLE = {
  missing_administration_permission: 'github.create.administrationRequired',
  permission_check_failed: 'github.create.permissionCheckFailed',
} as const
/**
 * Looks at own keys only, so a reason such as "toString" is not mistaken for an entry. Null,
 * undefined and unlisted reasons give the reconnect text.
 */
const reasonOf = (reason: string | null | undefined) =>
  reason && Object.hasOwn(UNAVAILABLE, reason)
    ? UNAVAILABLE[reason as keyof typeof UNAVAILABLE]
    : 'github.create.reconnectRequired'

type Part = Pick<Creation, 'form' | 'change' | 'around' | 'connection' | 'isSubmitting' | 'isGithubLocked'> & {
  onFolderName(name: string): void
}

/**
 * The order of the checks matters: the warning is reached only when creation is impossible
 * although the workspace is connected. A status that is still undefined falls through to the offer
 * to connect.
 */
function GithubRow({ form, change, around, connection, isSubmitting, isGithubLocked, onFolderName }: Part) {
  const t = useText()
  const { status } = connection
  // The tick comes from createsOnGithub, which weighs the form together with the surroundings,
  // while a click writes the plain createsGithub field.
  if (canCreateOnGithub(around))
    return (
      <OptionRow
        title={t('github.create.withProject')}
        hint={t('project.create.github.createHint', { account: status?.installationAccountLogin || 'GitHub' })}
        checked={createsOnGithub(form, around)}
        disabled={isGithubLocked}
        onChange={(createsGithub) => change({ ...form, createsGithub })}
      >
        {!form.createsLocal && (
          <FolderNameField
            label={t('project.create.github.repositoryName')}
            value={form.folderName}
            disabled={isGithubLocked}
            onChange={onFolderName}
          />
        )}
        <Checkbox
          className="justify-self-start"
          checked={form.isPrivate}
          disabled={isGithubLocked}
          onChange={(isPrivate) => change({ ...form, isPrivate })}
        >
          {t('github.create.private')}
        </Checkbox>
      </OptionRow>
    )
  if (status?.workspaceConnected)
    return <Callout tone="warning">{t(reasonOf(status.repositoryCreationUnavailableReason))}</Callout>
  return (
    <GithubConnect connection={connection} disabled={isSubmitting}>
      {t('github.create.notConnected')}
    </GithubConnect>
  )
}

/** The repositories that a blank project can get at once: on this computer, and on GitHub. */
export function BlankExtras(creation: Creation) {
  const t = useText()
  const { can } = usePermissions()
  const { desktop, form, change, connection } = creation
  // Both name fields go through here, so the name and its mark under own change in the same step.
  // The other marks under own are kept.
  const onFolderName = (folderName: string) => change({ ...form, folderName, own: { ...form.own, folderName: true } })
  const isConnected = connection.status?.workspaceConnected
  // One reason is enough to show the box: a desktop bridge, a connected workspace, or the right to
  // install plugins. With none of them, neither row would have anything to offer.
  if (!desktop && !isConnected && !can('plugin.install')) return null
  // The warning and the connect offer get their padding from the wrapper below; an option row is
  // placed without it, as the local one is.
  const isRow = canCreateOnGithub(creation.around)
  return (
    <div className="rounded-lg border border-line">
      {desktop && (
        <OptionRow
          title={t('project.create.repository.toggle')}
          hint={t('project.create.repository.description')}
          checked={form.createsLocal}
          disabled={creation.isLocalLocked}
          onChange={(createsLocal) => change({ ...form, createsLocal })}
        >
          <FolderLocationField
            parentDirectory={creation.parentDirectory}
            directoryName={form.folderName}
            nameLabel={t('project.create.repository.name')}
            disabled={creation.isLocalLocked}
            onChooseParent={creation.chooseParent}
            onDirectoryNameChange={onFolderName}
          />
        </OptionRow>
      )}
      <div
        className={isRow ? 'not-first:border-t not-first:border-line' : 'p-3 not-first:border-t not-first:border-line'}
      >
        <GithubRow {...creation} onFolderName={onFolderName} />
      </div>
    </div>
  )
}
