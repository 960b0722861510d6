/*
 * Turns the open place, the person's rights and the state of the exports into one list of entries,
 * and hands that to a `ContextMenu`. Tools without a button come first, then what concerns the
 * open view or the project, then the archive and the exports. It is mounted only while it is open,
 * so its parent holds whatever must outlast it, such as the view being renamed.
 */
import { Archive, Braces, Pencil, Table, Trash2 } from 'lucide-react'
import { useState, type RefObject } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { useFileTabs } from '../files/file-tabs.ts'
import { useProjectData, useProjectOperations, useProjectPlace, useScopeOperations } from '../page-context.ts'
import { useCsvExport } from './export.ts'
import type { ProjectTool } from './ProjectTools.tsx'

/**
 * In pixels. Must agree with `w-64` on the menu below, which is 16rem, or 256 at the usual root
 * size.
 */
const WIDTH = 256

interface Props {
  button: RefObject<HTMLButtonElement | null>
  /** Those that have no button of their own here. */
  tools: readonly ProjectTool[]
  onClose(): void
  onRename(view: ScopeView): void
  /** Absent while an export runs. */
  onExport: (() => void) | undefined
}

/** Whatever is done to the project or the open view now and then. */
export function ActionsMenu({ button, tools, onClose, onRename, onExport }: Props) {
  const t = useText()
  const { isOwner } = useProjectData()
  const { module, view, views, openPanel } = useProjectPlace()
  const { renameView, deleteView } = useScopeOperations()
  const { deleteProject } = useProjectOperations()
  const { activePath } = useFileTabs()
  const exportCsv = useCsvExport()
  // Measured once, on mounting, when the button is already on the page. The menu's right edge
  // meets the button's: with `right` 1000 and `bottom` 40 it begins at x 744, y 44.
  const [point] = useState(() => {
    const { right, bottom } = button.current!.getBoundingClientRect()
    return { x: right - WIDTH, y: bottom + 4 }
  })

  const items: MenuEntry[] = tools.map(({ id, label, icon, onSelect }) => ({ id, label, icon, onSelect }))
  if (tools.length) items.push({ id: 'tools', type: 'separator' })
  // The place can still name a view while another module or an open file tab is in front. Rename
  // and delete are then left out, so that they never act on a view nobody sees.
  const shown = module === 'tasks' && activePath === null ? view : null
  if (shown && renameView)
    items.push({ id: 'rename', label: t('toolbar.renameView'), icon: <Pencil />, onSelect: () => onRename(shown) })
  // `views` holds those of the open board alone, so its last view gets no such entry.
  if (shown && deleteView && views.length > 1)
    items.push({
      id: 'delete-view',
      label: t('toolbar.deleteView'),
      icon: <Trash2 />,
      danger: true,
      onSelect: () => void deleteView(shown),
    })
  // `deleteProject` only decides here whether the entry stands; picking it opens the panel.
  if (module === 'overview' && isOwner && deleteProject)
    items.push({
      id: 'delete-project',
      label: t('toolbar.deleteProject'),
      icon: <Trash2 />,
      danger: true,
      onSelect: () => openPanel('delete'),
    })
  items.push(
    {
      id: 'archived',
      label: t('toolbar.archivedCards'),
      icon: <Archive />,
      onSelect: () => openPanel('archivedCards'),
    },
    { id: 'exports', type: 'separator' },
    {
      id: 'json',
      label: t('toolbar.exportJson'),
      icon: <Braces className={onExport ? '' : 'animate-pulse-soft'} />,
      disabled: !onExport,
      onSelect: () => onExport?.(),
    },
    {
      id: 'csv',
      label: t('toolbar.exportCsv'),
      icon: <Table />,
      disabled: !exportCsv,
      onSelect: () => exportCsv?.(),
    },
  )
  return (
    <ContextMenu
      open
      point={point}
      items={items}
      onClose={onClose}
      ariaLabel={t('toolbar.moreActions')}
      triggerRef={button}
      toggleRef={button}
      widthClassName="w-64"
      reference={false}
    />
  )
}
