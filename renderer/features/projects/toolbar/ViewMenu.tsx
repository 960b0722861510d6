import { CopyX, Pencil, Trash2, X } from 'lucide-react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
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

interface Props extends MenuPlace {
  view: ScopeView
  onClose(): void
  onRename: (() => void) | undefined
  onCloseTab(): void
  onCloseOthers: (() => void) | undefined
  onDelete: (() => void) | undefined
}

export function ViewMenu({ view, point, trigger, onClose, onRename, onCloseTab, onCloseOthers, onDelete }: Props) {
  const t = useText()
  const { views } = useProjectPlace()
  const items: MenuEntry[] = [{ id: 'close', label: t('toolbar.closeTab'), icon: <X />, onSelect: onCloseTab }]
  if (onRename) items.unshift({ id: 'rename', label: t('common.rename'), icon: <Pencil />, onSelect: onRename })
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
