import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { createRole, listRoles, updateRole, type WorkspaceRole } from '../../../api/roles.ts'
import { rolesKey, useWorkspaceRoles } from '../../../contexts/member-rights.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { Button } from '../../../ui/Button.tsx'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { RoleEditorModal, type RoleEditorMode, type RoleInput } from './RoleEditorModal.tsx'
import { RoleRow } from './RoleRow.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
}

type RoleFields = Omit<RoleInput, 'slug'>
/** As the editor sends them: blanks at the ends are nobody's change. */
const fieldsOf = ({ name, description, permissions }: WorkspaceRole): RoleFields => ({
  name: name?.trim() ?? '',
  description: description?.trim() ?? '',
  permissions,
})

/** What the roles of a workspace let people do; its own ones can be changed. */
export function WorkspaceRolesSection({ orgSlug, wsSlug }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { refreshWorkspaces } = useOrgWorkspace()
  const { can, isOwner } = usePermissions()
  const canManage = can('workspace.manage_roles')
  const { data, error, isFetching, refetch } = useWorkspaceRoles(orgSlug, wsSlug)
  const list = useLiveList<WorkspaceRole[]>(rolesKey(orgSlug, wsSlug))
  const [editor, setEditor] = useState<{ mode: RoleEditorMode; role: WorkspaceRole | null } | null>(null)
  /** The last one, which the dialog still shows while it closes. */
  const [shown, setShown] = useState(editor)
  if (editor && editor !== shown) setShown(editor)

  /** What was sent of an open role without an answer: the cloud may have it, and it is nobody else's. */
  const sent = useRef<readonly RoleFields[]>([])

  /** The person's own role may be among those that changed. */
  const changed = () => {
    list.refresh()
    void refreshWorkspaces()
  }
  const change = async (role: WorkspaceRole, input: RoleFields, begun: RoleFields) => {
    const all = await listRoles(orgSlug, wsSlug)
    const newest = all.find(({ id }) => id === role.id) ?? role
    // What others have changed shows beside what this person changes.
    setEditor((now) => (now && now.role?.id === role.id ? { ...now, role: newest } : now))
    const theirs = fieldsOf(newest)
    // Some permissions are worth nothing without others, and nobody has seen what two people's choices make together.
    const merged = mergeRecord(input, [begun, ...sent.current], theirs, false, ['permissions'])
    try {
      await changeOnce(() => updateRole(orgSlug, wsSlug, role.id, changedRecord(merged, theirs, newest)), {
        read: () => listRoles(orgSlug, wsSlug),
        isDone: (now) => now.some((one) => one.id === role.id && isSame(fieldsOf(one), merged)),
      })
    } catch (failure) {
      if (meaningOf(failure) === 'unanswered') sent.current = [...sent.current, input]
      throw failure
    }
  }
  const save = async ({ slug, ...input }: RoleInput, begun: RoleFields) => {
    if (shown?.role) {
      await change(shown.role, input, begun)
      addNotification({ type: 'success', message: t('roles.notification.updated') })
    } else {
      const role = { ...input, slug }
      await makeOnce(['role', orgSlug, wsSlug, role], () => createRole(orgSlug, wsSlug, role), {
        list: () => listRoles(orgSlug, wsSlug),
        isIt: (made) => isSame(fieldsOf(made), input),
      })
      addNotification({ type: 'success', message: t('roles.notification.created') })
    }
  }

  const failure = error ? safeErrorMessage(error, t('api.roles.fetchError')) : ''
  if (!data)
    return failure ? <PaneFailed description={failure} onRetry={refetch} /> : <PaneLoading label={t('roles.loading')} />
  return (
    <div className="grid gap-4">
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      <ul className="divide-y divide-line rounded-lg border border-line">
        {data.map((role) => (
          <RoleRow
            key={role.id}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            role={role}
            canManage={canManage && !role.isSystem}
            onOpen={(mode) => {
              sent.current = []
              setEditor({ mode, role })
            }}
            onChanged={changed}
          />
        ))}
      </ul>
      {canManage && (
        // At the left: the message about the last one comes up at the right.
        <div>
          <Button onClick={() => setEditor({ mode: 'create', role: null })}>
            <Plus size={14} aria-hidden />
            {t('roles.createButton')}
          </Button>
        </div>
      )}
      {shown && (
        <RoleEditorModal
          draftName={`role.${orgSlug}/${wsSlug}.${shown.role?.id ?? 'new'}`}
          isOpen={editor !== null}
          {...shown}
          isOwner={isOwner}
          // After a failure, too: an earlier try may have made the role that now has its name.
          onSave={(role, begun) => save(role, begun).finally(changed)}
          onClose={() => setEditor(null)}
        />
      )}
    </div>
  )
}
