/*
 * Shows one group of permissions as a foldable block with a checkbox for each and a button for the
 * whole group. It keeps only whether it is folded; the permissions themselves belong to the
 * caller. Each click works out a complete new set with the functions of permission-set.ts and
 * hands it to onChange, and the boxes and the count follow once the caller passes that set back as
 * held.
 */
import { KeyRound } from 'lucide-react'
import { useId, useState } from 'react'
import type { WorkspacePermission } from '../../../api/permissions.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import {
  isSensitive,
  toggleGroup,
  withImpliedPermissions,
  withoutPermission,
  type Permissions,
} from './permission-set.ts'

interface Props {
  group: string
  /**
   * The permissions of this group alone, in the order in which they are shown.
   */
  permissions: readonly WorkspacePermission[]
  /** All that the role has, of this group and the others. */
  held: Permissions
  /**
   * Opens the sensitive permissions, both for the single boxes and for the button that gives the
   * whole group.
   */
  isOwner: boolean
  isReadOnly: boolean
  /**
   * Gets the whole set that takes the place of held, not just the difference, so the caller must
   * not add it to the old one.
   */
  onChange(held: Permissions): void
}

/** The permissions of one part of the program, to be given one by one or all at once. */
export function PermissionGroupBlock({ group, permissions, held, isOwner, isReadOnly, onChange }: Props) {
  const t = useText()
  // Ties the fold button to its list through aria-controls. Several of these blocks stand in one
  // form, so a fixed id would occur more than once.
  const id = useId()
  const [isOpen, setOpen] = useState(true)
  // Counts only what is held of this group, since held has the other groups too. The button's
  // label compares it with the group's length, which is the same test that toggleGroup makes: 4 of
  // 4 takes all out, 3 of 4 adds. Without ownership a sensitive permission that is not held keeps
  // the count below the full number, so the label stays on selecting.
  const count = permissions.filter((permission) => held.has(permission)).length
  return (
    <section className="rounded-lg border border-line">
      <div className="flex min-h-10 items-center gap-2 pr-1.5">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={id}
          onClick={() => setOpen(!isOpen)}
          className="flex min-h-10 min-w-0 flex-1 items-center gap-2 rounded-lg px-3 text-left font-semibold -outline-offset-2 transition hover:bg-hover"
        >
          <FoldMark isOpen={isOpen} />
          <span className="truncate">{textFor(`roleEditor.category.${group}`, group)}</span>
          <span className="text-xs font-normal text-faint tabular-nums">
            {count}/{permissions.length}
          </span>
        </button>
        {!isReadOnly && (
          <Button variant="ghost" size="sm" onClick={() => onChange(toggleGroup(permissions, held, isOwner))}>
            {t(count === permissions.length ? 'roleEditor.deselectAll' : 'roleEditor.selectAll')}
          </Button>
        )}
      </div>
      <ul id={id} hidden={!isOpen} className="grid gap-x-4 border-t border-line px-3 py-1.5 sm:grid-cols-2">
        {permissions.map((permission) => {
          // A locked box still shows whether the role has the permission. Somebody who is not an
          // owner sees a sensitive one ticked or not, but cannot change it here.
          const isLocked = isReadOnly || (isSensitive(permission) && !isOwner)
          const isHeld = held.has(permission)
          const label = textFor(`roleEditor.permission.${permission}`, permission)
          return (
            <li key={permission} className="py-1.5">
              <span className="flex items-center gap-1.5">
                <label
                  className={`flex items-center gap-2.5 leading-4.5 ${isLocked ? 'text-muted' : 'cursor-pointer'}`}
                >
                  <Checkbox
                    checked={isHeld}
                    ariaLabel={label}
                    disabled={isLocked}
                    onChange={(next) =>
                      onChange(next ? withImpliedPermissions(permission, held) : withoutPermission(permission, held))
                    }
                  />
                  {label}
                </label>
                {isSensitive(permission) && (
                  <Tooltip text={t('roleEditor.sensitive')}>
                    <KeyRound
                      size={12}
                      role="img"
                      aria-label={t('roleEditor.sensitive')}
                      className="shrink-0 text-warning"
                    />
                  </Tooltip>
                )}
              </span>
              <code className="block pl-6.5 font-mono text-2xs leading-4 break-all text-muted">{permission}</code>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
