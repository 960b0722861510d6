/*
 * Builds the menu of one project at the point where it was asked for. The boards come first, in
 * whatever state their loading is, and then the actions that the person's rights allow. Choosing
 * an action only calls back; renaming, duplicating and deleting are the caller's work.
 */
import { Copy, Pencil, Trash2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { ContextMenu } from '../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../ui/menu/entries.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { scopeHref, useCurrentScope, useProjectScopes } from '../projects/project-scopes.ts'
import { ScopeIcon } from '../views/icons.tsx'
import { useProjectRights } from './project-rights.ts'
import { projectReference } from './references.ts'

export interface MenuTarget {
  project: Project
  point: { x: number; y: number }
  /** Gets the focus back. */
  trigger: HTMLElement | null
  /** The trigger is the button that opens and closes the menu. */
  toggle: boolean
}

/** The boards of the project, when there is a choice, or why they aren't there. */
function useScopeEntries(project: Project): MenuEntry[] {
  const t = useText()
  const navigate = useNavigate()
  const { wsBase } = useFramePlace()
  const { scopes, error, retry } = useProjectScopes(project.id)
  const current = useCurrentScope(scopes, project.id)
  // Divides the boards from the actions. It goes along with every answer but the empty one.
  const end: MenuEntry = { id: 'scopes-end', type: 'separator' }
  // Looked at first, so an error shows even if there are boards as well. `keepOpen` on the retry
  // leaves the menu standing to show what comes of it.
  if (error)
    return [
      {
        id: 'scopes-error',
        type: 'panel',
        grow: false,
        content: (
          <div role="alert" className="px-2.5 py-1.5 text-xs text-muted">
            {error}
          </div>
        ),
      },
      { id: 'scopes-retry', label: t('common.retry'), keepOpen: true, onSelect: retry },
      end,
    ]
  if (!scopes) return [{ id: 'scopes', label: t('sidebar.scopesLoading'), disabled: true, onSelect() {} }, end]
  // A single board is no choice, so there is no heading and no line either; with two, the menu
  // gets a heading, both boards and a line.
  if (scopes.length < 2) return []
  return [
    { id: 'scopes', type: 'label', label: t('sidebar.scopes') },
    ...scopes.map((scope): MenuEntry => ({
      id: `scope-${scope.id}`,
      label: scope.name,
      icon: <ScopeIcon type={scope.type} aria-hidden />,
      current: scope.id === current,
      onSelect: () => void navigate(scopeHref(wsBase, scope)),
    })),
    end,
  ]
}

interface Props {
  target: MenuTarget
  onClose(): void
  onRename(): void
  onDuplicate(): void
  onDelete(): void
}

export function ProjectMenu({ target, onClose, onRename, onDuplicate, onDelete }: Props) {
  const t = useText()
  const { wsBase } = useFramePlace()
  const { project, point, trigger, toggle } = target
  // An action without its right is left out, not greyed.
  const { canRename, canDuplicate, canDelete } = useProjectRights()(project)
  const items = useScopeEntries(project)
  // F2 here and Del below are also what `onKeyDown` in ProjectRow.tsx answers to, under its own
  // `canRename` and `canDelete`. Labels and handlers have to change together.
  if (canRename)
    items.push({ id: 'rename', label: t('common.rename'), icon: <Pencil />, shortcut: 'F2', onSelect: onRename })
  if (canDuplicate) items.push({ id: 'duplicate', label: t('common.duplicate'), icon: <Copy />, onSelect: onDuplicate })
  if (canDelete)
    items.push(
      { id: 'delete-line', type: 'separator' },
      { id: 'delete', label: t('common.delete'), icon: <Trash2 />, shortcut: 'Del', danger: true, onSelect: onDelete },
    )
  // The menu expects refs, but the target carries a plain element, so it is wrapped. `toggleRef`
  // is set only if the trigger is the menu button; a menu opened by a right click or a key has
  // none.
  return (
    <ContextMenu
      open
      point={point}
      items={items}
      onClose={onClose}
      ariaLabel={t('sidebar.projectActions', { name: project.name })}
      triggerRef={{ current: trigger }}
      toggleRef={toggle ? { current: trigger } : undefined}
      reference={projectReference(wsBase, project)}
    />
  )
}
