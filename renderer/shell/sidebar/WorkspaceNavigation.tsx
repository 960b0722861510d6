/*
 * Puts a button that opens the palette above the project tree. The button resembles a search field
 * but takes no typing, and it shows the shortcut in the form of the current platform. The tree is
 * handed onCreateOpen only if project.create is allowed and the createProject slot is filled, and
 * undefined otherwise.
 */
import { Search } from 'lucide-react'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { useText } from '../../core/i18n.ts'
import type { ProjectKind } from '../frame/slots.ts'
import { openPalette } from '../palette/open-palette.ts'
import { isFilled } from '../Slot.tsx'
import { SidebarProjectTree } from '../tree/SidebarProjectTree.tsx'
import { paletteShortcutLabel } from './shortcut-labels.ts'

/** Everything in the workspace that somebody may want to go to. The search stays while the rest scrolls. */
export function WorkspaceNavigation({ onCreateOpen }: { onCreateOpen(kind: ProjectKind): void }) {
  const t = useText()
  // The permission is checked together with the slot, since being allowed to create is no use
  // without something to create with.
  const { can } = useWorkspaceUiPreferences()
  return (
    <>
      <button
        type="button"
        className="mx-2 mb-1 flex h-8 shrink-0 items-center gap-2 rounded-lg border border-line bg-surface px-2.5 text-faint transition hover:border-line-strong hover:text-muted"
        onClick={openPalette}
      >
        <Search size={14} aria-hidden className="shrink-0" />
        <span className="min-w-0 flex-1 truncate text-left">{t('sidebar.jumpTo')}</span>
        <kbd className="rounded-xs border border-line px-1 font-sans text-2xs">{paletteShortcutLabel()}</kbd>
      </button>
      <SidebarProjectTree onCreate={can('project.create') && isFilled('createProject') ? onCreateOpen : undefined} />
    </>
  )
}
