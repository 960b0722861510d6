/*
 * Draws one board as a row of the menu: a radio item that leads to it, with small buttons for
 * renaming and deleting laid over its right end. While the caller passes a `nameField`, that field
 * replaces the whole row, and the keys typed in it are kept from the menu. When the field goes,
 * the row returns and takes the focus back if nothing else has it. What the row does is left to
 * the callbacks, and an absent one takes its button away.
 */
import { Check, Pencil, Trash2 } from 'lucide-react'
import { useEffect, useRef, type ReactElement, type ReactNode } from 'react'
import type { Scope } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { referenceAttributes } from '../../../ui/references/references.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface ActionProps {
  icon: ReactElement
  /** Names the board too, for those who don't see the row. */
  label: string
  tip: string
  onPick(): void
}

/**
 * Out of the tab order like the row itself, yet still able to take the focus from code.
 */
const Action = ({ icon, label, tip, onPick }: ActionProps) => (
  <Tooltip text={tip}>
    <button
      type="button"
      role="menuitem"
      aria-label={label}
      tabIndex={-1}
      className="grid size-7 place-items-center rounded-sm text-muted -outline-offset-2 hover:text-ink focus:bg-press focus:text-ink [&_svg]:size-3.5"
      onClick={onPick}
    >
      {icon}
    </button>
  </Tooltip>
)

interface Props {
  scope: Scope
  isCurrent: boolean
  reference: ContextReference
  /** Takes the place of the name. */
  nameField?: ReactNode
  onPick(): void
  onRename: (() => void) | undefined
  onDelete: (() => void) | undefined
}

/** A board in the menu of boards; what can be done to it shows when it is pointed at. */
export function ScopeEntry({ scope, isCurrent, reference, nameField, onPick, onRename, onDelete }: Props) {
  const t = useText()
  const name = scope.name || t('common.untitled')
  const entry = useRef<HTMLButtonElement>(null)
  // Whether the field stood here after the last run of the effect. A ref, as changing it need not
  // draw anything.
  const wasNamed = useRef(false)
  // When the field is removed with the focus in it, the browser leaves the focus on the body, and
  // the row's button takes it. If the person has clicked elsewhere meanwhile, another element is
  // active and keeps it. The effect runs after the row is back on the page, so `entry` is set by
  // then.
  useEffect(() => {
    // The menu goes on by keyboard where its field was.
    if (wasNamed.current && !nameField && document.activeElement === document.body) entry.current?.focus()
    // Has to come after the check, which needs the earlier value. On the first run that is false,
    // so a menu that has just opened loses no focus to its rows.
    wasNamed.current = Boolean(nameField)
  }, [nameField])
  // Below the hooks, since these must run in both forms of the row.
  if (nameField)
    return (
      // The menu has the keys of its entries alone.
      <div
        role="presentation"
        className="flex h-9 items-center gap-2.5 px-2.5"
        onKeyDown={(event) => event.stopPropagation()}
      >
        <ScopeIcon type={scope.type} size={16} aria-hidden className="shrink-0 text-muted" />
        {nameField}
      </div>
    )
  // The buttons stand beside the row's own button, as a button may not contain others. They are
  // hidden by opacity alone, so they can still be focused, and the focus then makes them visible.
  return (
    <div role="presentation" className="group relative" {...referenceAttributes(reference)}>
      <button
        ref={entry}
        type="button"
        role="menuitemradio"
        aria-checked={isCurrent}
        tabIndex={-1}
        className="quillon-menu-item aria-checked:font-medium"
        onClick={onPick}
      >
        <ScopeIcon type={scope.type} size={16} aria-hidden className="shrink-0 text-muted" />
        <span className="min-w-0 truncate">{name}</span>
        {scope.isDefault && <span className="shrink-0 text-2xs text-muted">{t('sidebar.default')}</span>}
        <Check
          size={14}
          aria-hidden
          className={`ml-auto shrink-0 text-accent-text group-focus-within:invisible group-hover:invisible ${isCurrent ? '' : 'invisible'}`}
        />
      </button>
      <div
        role="presentation"
        className="absolute inset-y-0 right-1 flex items-center opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100"
      >
        {onRename && (
          <Action
            icon={<Pencil />}
            label={t('overview.renameScopeNamed', { name })}
            tip={t('common.rename')}
            onPick={onRename}
          />
        )}
        {onDelete && (
          <Action
            icon={<Trash2 />}
            label={t('overview.deleteScopeNamed', { name })}
            tip={t('common.delete')}
            onPick={onDelete}
          />
        )}
      </div>
    </div>
  )
}
