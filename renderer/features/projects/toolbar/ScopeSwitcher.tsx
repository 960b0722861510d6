/*
 * Shows the open board on a button, whose menu lists all boards of the project and, with the right
 * to it, an entry for a new one. Renaming happens inside the menu, in the row concerned. Every
 * other pick leaves the menu first and then changes the board, opens a panel or asks about a
 * deletion. Which board is open comes from the place, so choosing one only asks for another
 * address and keeps no state here.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Scope } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { InlineRenameInput } from '../../../shell/tree/InlineRenameInput.tsx'
import { ScopeIcon } from '../../../shell/views/icons.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { referenceAttributes } from '../../../ui/references/references.ts'
import { useProjectData, useProjectPlace, useScopeOperations } from '../page-context.ts'
import { ScopeEntry } from './ScopeEntry.tsx'

/** What a link to a board says of it. */
const scopeReference = ({ id, name }: Scope): ContextReference => ({
  kind: 'scope',
  id,
  name,
  scope: { id, name },
  query: { scope: id, view: null, card: null, document: null, panel: null, attention: null },
})

/** Shows on which board of the project one is, and leads to the others. */
export function ScopeSwitcher() {
  const t = useText()
  const { scopes } = useProjectData()
  // Null while no board is open: the button then falls back to a fixed icon and name, and carries
  // no reference.
  const { scope: current, showScope, openPanel } = useProjectPlace()
  const { createScope, renameScope, deleteScope } = useScopeOperations()
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // One id for the whole menu, so at most one row has the field. Starting on a second row takes it
  // from the first.
  const [renamingId, setRenamingId] = useState<string | null>(null)
  // The board that the dialog asks about. It is kept outside the menu, which has closed by the
  // time the question shows.
  const [doomed, setDoomed] = useState<Scope | null>(null)
  // Forgets the renaming as well; otherwise the menu would open next time with the field still in
  // its row.
  const close = () => {
    setOpen(false)
    setRenamingId(null)
  }
  /** Where the focus is when a dialog opens, it returns to. */
  const leave = (action: () => void) => {
    // First, while the menu is still there: the trigger stays on the page, but the entry that was
    // picked goes with the menu.
    trigger.current?.focus()
    close()
    // Last, so that a dialog or panel opens with the focus already on the trigger. Deleting a
    // board, for one, focuses the trigger, closes the menu, and only then sets `doomed`. Renaming
    // does not come this way, as its field needs the open menu.
    action()
  }
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        className="flex h-8 min-w-0 items-center gap-2 rounded-md px-2 font-medium text-muted hover:bg-hover hover:text-ink aria-expanded:bg-press aria-expanded:text-ink"
        onClick={() => (isOpen ? close() : setOpen(true))}
        {...(current && referenceAttributes(scopeReference(current)))}
      >
        <ScopeIcon type={current?.type ?? 'kanban'} size={14} aria-hidden className="shrink-0" />
        <span className="max-w-40 truncate">{current?.name ?? 'Principal'}</span>
        <ChevronDown size={14} aria-hidden className="shrink-0 text-faint" />
      </button>
      {isOpen && (
        <AnchoredMenu
          label={t('sidebar.scopes')}
          anchorRef={trigger}
          onClose={close}
          className="w-72"
          {...(createScope && {
            footer: (
              <>
                <hr className="quillon-menu-line" />
                <AnchoredMenuItem
                  icon={<Plus />}
                  label={t('overview.newScope')}
                  onPick={() => leave(() => openPanel('createScope'))}
                />
              </>
            ),
          })}
        >
          {scopes.map((scope) => (
            <ScopeEntry
              key={scope.id}
              scope={scope}
              isCurrent={scope.id === current?.id}
              reference={scopeReference(scope)}
              nameField={
                scope.id === renamingId && (
                  <InlineRenameInput
                    name={scope.name}
                    onCommit={async (name) => Boolean(await renameScope?.(scope.id, name))}
                    onEnd={() => setRenamingId(null)}
                  />
                )
              }
              onPick={() => leave(() => showScope(scope.id))}
              onRename={renameScope && (() => setRenamingId(scope.id))}
              onDelete={deleteScope && !scope.isDefault ? () => leave(() => setDoomed(scope)) : undefined}
            />
          ))}
        </AnchoredMenu>
      )}
      <ConfirmDialog
        isOpen={doomed !== null}
        title={t('common.deleteConfirm')}
        message={t('sidebar.deleteScopeConfirm', { name: doomed?.name ?? '' })}
        confirmLabel={t('common.delete')}
        danger
        onConfirm={() => {
          // Closes the question at once, without waiting for the deletion. `doomed` still holds
          // the board on the next line, because setting state changes the value of the next render
          // and not of this one.
          setDoomed(null)
          // The check satisfies the type, as the dialog is open only while a board is set. The
          // answer is not awaited here.
          if (doomed) void deleteScope?.(doomed.id)
        }}
        onCancel={() => setDoomed(null)}
      />
    </>
  )
}
