/*
 * Draws one role of the list with its name, its counts and what can be done with it. RoleRow
 * offers viewing alone, or hands over to RoleActions for editing, copying and deleting. Copying
 * and deleting both run through attempt, which turns the outcome into a notification and calls
 * onChanged after a success. Both also wrap their request in a helper that is told how to
 * recognise, from the list of roles, that the work is done.
 */
import { Copy, Eye, Lock, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { deleteRole, duplicateRole, listRoles, type WorkspaceRole } from '../../../api/roles.ts'
import { nameOfRole, rolesKey } from '../../../contexts/member-rights.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce, newestIn } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  role: WorkspaceRole
  /**
   * The section passes false for system roles, whatever the person may do, so these rows only
   * offer viewing.
   */
  canManage: boolean
  onOpen(mode: 'edit' | 'view'): void
  /**
   * Called after a copy or a deletion that succeeded; the editor reports its own changes to the
   * section.
   */
  onChanged(): void
}

/**
 * A component of its own, so that the live list and the dialog exist only in rows that can be
 * managed.
 */
function RoleActions({ orgSlug, wsSlug, role, onOpen, onChanged }: Omit<Props, 'canManage'>) {
  const t = useText()
  const { addNotification } = useNotifications()
  // Used by the deletion to see whether the role is still there.
  const read = newestIn(useLiveList<WorkspaceRole[]>(rolesKey(orgSlug, wsSlug)), () => listRoles(orgSlug, wsSlug))
  const [isAsking, setAsking] = useState(false)
  const [isCopying, setCopying] = useState(false)
  const { id, name, memberCount } = role
  // Resolves to true or false and does not pass on a failure of the work: it shows the message
  // instead. The callers rely on this, as copy has no finally and remove reads the answer.
  const attempt = async (work: () => Promise<unknown>, done: string) => {
    try {
      await work()
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('common.error')) })
      return false
    }
    addNotification({ type: 'success', message: done })
    onChanged()
    return true
  }
  const copy = async () => {
    // The button is only marked as busy, not disabled, so a press during a copy arrives here and
    // has to be ignored.
    if (isCopying) return
    setCopying(true)
    // Worked out once, because the name that is sent must be the very one by which isIt finds the
    // copy in the list.
    const copyName = t('roles.duplicateSuffix', { name })
    const make = () =>
      makeOnce(['copy of a role', orgSlug, wsSlug, id], () => duplicateRole(orgSlug, wsSlug, id, copyName), {
        list: () => listRoles(orgSlug, wsSlug),
        isIt: (one) => one.name === copyName,
      })
    // The answer is not needed: a failure has been shown by then, and the button must become free
    // either way.
    await attempt(make, t('roles.notification.duplicated'))
    setCopying(false)
  }
  const remove = async () => {
    const work = () =>
      changeOnce(() => deleteRole(orgSlug, wsSlug, id), {
        read,
        // The role counts as deleted when no entry of the list has its id; its name would not do,
        // as another role might share it.
        isDone: (all) => !all.some((one) => one.id === id),
      })
    // Only a success closes the question. After a failure it stays open, and the person can
    // confirm again or cancel.
    if (await attempt(work, t('roles.notification.deleted'))) setAsking(false)
  }
  // With 3 members the text speaks of reassigning those 3, and the dialog's confirm button is
  // disabled; with none it says that this cannot be undone, and the button works.
  const warning = memberCount > 0 ? t('roles.deleteReassignWarning', { count: memberCount }) : t('common.irreversible')
  return (
    <>
      <IconButton
        icon={<Pencil />}
        label={t('roles.aria.edit', { name })}
        tooltip={t('roles.tooltip.edit')}
        onClick={() => onOpen('edit')}
      />
      <IconButton
        icon={<Copy />}
        label={t('roles.aria.duplicate', { name })}
        tooltip={t('roles.tooltip.duplicate')}
        aria-busy={isCopying}
        onClick={() => {
          // A copy is there at once, and the next press would make another one.
          dropSecondClick()
          // Nothing waits for this promise, which is fine since attempt has already dealt with a
          // failure of the copy.
          void copy()
        }}
      />
      <IconButton
        icon={<Trash2 />}
        label={t('roles.aria.delete', { name })}
        tooltip={t('roles.tooltip.delete')}
        className="hover:text-error"
        onClick={() => setAsking(true)}
      />
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('roles.deleteTitle')}
        message={t('roles.deleteConfirm', { name, reassignWarning: warning })}
        confirmLabel={t('common.delete')}
        // The cloud keeps a role for as long as somebody has it.
        confirmDisabled={memberCount > 0}
        onConfirm={remove}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/**
 * Takes canManage out of the props, as it only chooses between the two sets of buttons.
 */
export function RoleRow({ canManage, ...props }: Props) {
  const t = useText()
  const { role, onOpen } = props
  const name = nameOfRole(role)
  return (
    <li className="flex min-h-13 flex-wrap items-center gap-x-3 gap-y-1 py-2 pr-2.5 pl-3.5">
      <div className="grid min-w-[min(100%,12rem)] flex-1 justify-items-start gap-1">
        <span className="flex items-center gap-1.5">
          {role.isSystem ? (
            <>
              <RoleBadge slug={role.slug}>{name}</RoleBadge>
              <Tooltip text={t('roles.systemRole')}>
                <Lock size={12} role="img" aria-label={t('roles.systemRole')} className="text-faint" />
              </Tooltip>
            </>
          ) : (
            <Tag hue="indigo">{name}</Tag>
          )}
        </span>
        <span className="text-xs leading-4 text-muted">
          {t('roles.permCount', { count: role.permissions.length })}
          {' · '}
          {t('roles.memberCount', { count: role.memberCount })}
        </span>
      </div>
      <div className="flex items-center gap-0.5">
        {canManage ? (
          <RoleActions {...props} />
        ) : (
          <IconButton
            icon={<Eye />}
            label={t('roles.aria.view', { name })}
            tooltip={t('roles.tooltip.view')}
            onClick={() => onOpen('view')}
          />
        )}
      </div>
    </li>
  )
}
