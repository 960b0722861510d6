import { Check, CopyX, LayoutGrid, Pencil, Trash2, X } from 'lucide-react'
import type { ScopeView } from '../../../api/scopes.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { useText } from '../../../core/i18n.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { useArranging } from '../data/arranging.ts'
import { useProjectPlace } from '../page-context.ts'
import type { MenuPlace } from './ViewTab.tsx'

/** What a link to a view says of it. */
export const viewReference = ({ id, name, scopeId }: ScopeView): ContextReference => ({
  kind: 'view',
  id,
  name,
  scope: { id: scopeId },
  view: { id, name },
  query: { scope: scopeId, view: id, card: null, document: null, panel: null, attention: null },
})

/** The widgets of a statistics view can be arranged from its tab, by whoever may do so in the view itself. */
function useArrangeEntry({ id, type }: ScopeView, showView: (() => void) | undefined): MenuEntry | undefined {
  const t = useText()
  const { can } = usePermissions()
  const isLookingOn = Boolean(useSupportAccess()?.currentSupportAccess)
  const { isArranging, arrange } = useArranging(id)
  if (type !== 'stats' || isLookingOn || !can('cockpit.view.edit_shared')) return
  return {
    id: 'personalize',
    label: t(isArranging ? 'cockpit.views.doneEditing' : 'cockpit.views.editLayout'),
    icon: isArranging ? <Check /> : <LayoutGrid />,
    onSelect() {
      arrange(!isArranging)
      showView?.()
    },
  }
}

interface Props extends MenuPlace {
  view: ScopeView
  onClose(): void
  /** Absent while the view is in front. */
  onShow: (() => void) | undefined
  onRename: (() => void) | undefined
  onCloseTab(): void
  onCloseOthers: (() => void) | undefined
  onDelete: (() => void) | undefined
}

export function ViewMenu({ view, point, trigger, onClose, onShow, onRename, ...on }: Props) {
  const { onCloseTab, onCloseOthers, onDelete } = on
  const t = useText()
  const arrangeEntry = useArrangeEntry(view, onShow)
  const { views } = useProjectPlace()
  const items: MenuEntry[] = [{ id: 'close', label: t('toolbar.closeTab'), icon: <X />, onSelect: onCloseTab }]
  if (onRename) items.unshift({ id: 'rename', label: t('common.rename'), icon: <Pencil />, onSelect: onRename })
  if (arrangeEntry) items.unshift(arrangeEntry)
  if (onCloseOthers)
    items.push({ id: 'close-others', label: t('toolbar.closeOthers'), icon: <CopyX />, onSelect: onCloseOthers })
  if (onDelete && views.length > 1)
    items.push(
      { id: 'delete-divider', type: 'separator' },
      { id: 'delete', label: t('toolbar.deleteView'), icon: <Trash2 />, danger: true, onSelect: onDelete },
    )
  return (
    <ContextMenu
      open
      point={point}
      items={items}
      onClose={onClose}
      ariaLabel={t('toolbar.moreActions')}
      triggerRef={{ current: trigger }}
      reference={viewReference(view)}
    />
  )
}
