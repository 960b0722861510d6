/*
 * Draws the head of a board column: its name, the progress of its status and its number of cards,
 * and with `tools` also the ways to move, rename, edit and delete it. Every change goes out
 * through `tools`; the header itself keeps only whether the name is being edited and which of its
 * two menus is open. The button opens a menu anchored to it, while a right click, or the menu key
 * on the name, opens one at a point. Without `tools` the same facts are shown with nothing to
 * press.
 */
import { Ellipsis, GripVertical, Pencil, SlidersHorizontal, Trash2 } from 'lucide-react'
import { useRef, useState, type ComponentProps } from 'react'
import type { ProgressStatus } from '../../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { InlineRenameInput } from '../../../../shell/tree/InlineRenameInput.tsx'
import { rovingFocus } from '../../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../../ui/menu/AnchoredMenuItem.tsx'
import { ContextMenu } from '../../../../ui/menu/ContextMenu.tsx'
import { isContextMenuKey, keyboardMenuAnchor } from '../../../../ui/menu/keyboard.ts'
import type { ContextReference } from '../../../../ui/menu/reference-menu.ts'
import { isNativeMenuTarget } from '../../../../ui/references/references.ts'
import { useProjectData } from '../../page-context.ts'

interface Props {
  column: ScopeColumn
  /**
   * Gives the percentage beside the name, and the colour when the column has none of its own.
   */
  status: ProgressStatus
  /** How many cards are shown. */
  count: number
  /**
   * Goes to the context menu alone, so it has no effect without `tools`.
   */
  reference: ContextReference
  /** For whoever may change the board. */
  tools?: {
    /** What makes the handle move the column. */
    handle: ComponentProps<'button'>
    isDeleting: boolean
    /**
     * Handed to the name input as it is: the header neither waits for the promise nor reads its
     * answer.
     */
    rename(name: string): Promise<boolean>
    openProperties(): void
    askToDelete(): void
  }
}

export function ColumnHeader({ column, status, count, reference, tools }: Props) {
  const t = useText()
  // While the data is partial, an ellipsis stands in place of `count`, which would otherwise pass
  // for the full number.
  const { isPartial } = useProjectData()
  // Counts only together with `tools`: if they go away in the middle of renaming, the plain name
  // is drawn instead of the input.
  const [isRenaming, setRenaming] = useState(false)
  const [isMenuOpen, setMenuOpen] = useState(false)
  // Holds both the place of the context menu and whether it is open: null means closed.
  const [menuAt, setMenuAt] = useState<{ x: number; y: number } | null>(null)
  const menuButton = useRef<HTMLButtonElement>(null)
  // Falls back on null and undefined only. The result paints the dot and, mixed down to 45 %, the
  // line under the header.
  const color = column.color ?? status.color
  const closeMenu = () => setMenuOpen(false)
  // Closes the anchored menu first, so that it doesn't stay open beside the one that appears at
  // the point.
  const openMenuAt = (point: { x: number; y: number }) => {
    closeMenu()
    setMenuAt(point)
  }
  // Wraps an action of the anchored menu, whose entries have to close it themselves here. React
  // takes both state changes into one render, so with renaming the menu goes as the input comes.
  // The context menu gets its actions unwrapped and is closed through `onClose`.
  const picked = (act: () => void) => () => {
    closeMenu()
    act()
  }
  // Built once for two places: with `tools` it lies in the handle and gives way to the grip on
  // hover or focus, without them it stands alone.
  const dot = <i aria-hidden className="block size-2 shrink-0 rounded-full" style={{ background: color }} />
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- its buttons open the same menu
    <header
      {...rovingFocus}
      className="group flex h-8 shrink-0 items-center gap-1.5 border-b px-1 font-semibold"
      style={{ borderColor: `color-mix(in srgb, ${color} 45%, transparent)` }}
      onContextMenu={(event) => {
        const target = event.target as Element
        // React also passes up events from portals, whose elements lie outside this header in the
        // DOM; `contains` leaves those out. Targets that need the browser's own menu keep it, and
        // so does the whole header without `tools`.
        if (!tools || !event.currentTarget.contains(target) || isNativeMenuTarget(target)) return
        event.preventDefault()
        openMenuAt({ x: event.clientX, y: event.clientY })
      }}
    >
      {tools ? (
        <button
          type="button"
          {...tools.handle}
          tabIndex={-1}
          aria-label={t('project.moveStatus', { name: column.name })}
          className="-ml-1 grid size-5 shrink-0 cursor-grab place-items-center rounded-xs text-muted *:[grid-area:1/1] hover:bg-hover"
        >
          <span className="group-focus-within:opacity-0 group-hover:opacity-0">{dot}</span>
          <GripVertical
            size={14}
            aria-hidden
            className="opacity-0 group-focus-within:opacity-100 group-hover:opacity-100"
          />
        </button>
      ) : (
        dot
      )}
      {isRenaming && tools ? (
        <InlineRenameInput name={column.name} onCommit={tools.rename} onEnd={() => setRenaming(false)} />
      ) : (
        <>
          <h2 className="flex min-w-0">
            {tools ? (
              <button
                type="button"
                className="min-w-0 truncate rounded-xs text-left"
                onClick={() => setRenaming(true)}
                onKeyDown={(event) => {
                  // Works only while the name button has the focus, since the listener sits on it
                  // and not on the header.
                  if (event.key === 'F2') setRenaming(true)
                  if (!isContextMenuKey(event)) return
                  event.preventDefault()
                  // A key press has no pointer position, so the point is worked out from the name
                  // button.
                  openMenuAt(keyboardMenuAnchor(event.currentTarget))
                }}
              >
                {column.name || t('common.untitled')}
              </button>
            ) : (
              <span className="min-w-0 truncate">{column.name || t('common.untitled')}</span>
            )}
          </h2>
          <span className="shrink-0 text-2xs font-normal text-faint tabular-nums">
            {t('boardColumn.progress', { percent: status.progress })}
          </span>
        </>
      )}
      <span className="ml-auto shrink-0 pl-1 font-normal text-muted tabular-nums">{isPartial ? '…' : count}</span>
      {tools && (
        <IconButton
          ref={menuButton}
          size="sm"
          className="-mr-1"
          icon={<Ellipsis />}
          label={t('toolbar.moreActions')}
          about={column.name}
          tabIndex={-1}
          aria-haspopup="menu"
          aria-expanded={isMenuOpen}
          disabled={tools.isDeleting}
          onClick={() => setMenuOpen(!isMenuOpen)}
        />
      )}
      {tools && isMenuOpen && (
        <AnchoredMenu label={t('toolbar.moreActions')} anchorRef={menuButton} onClose={closeMenu} className="w-52">
          <AnchoredMenuItem
            icon={<SlidersHorizontal />}
            label={t('column.properties')}
            onPick={picked(tools.openProperties)}
          />
          <AnchoredMenuItem icon={<Pencil />} label={t('common.edit')} onPick={picked(() => setRenaming(true))} />
          <AnchoredMenuItem danger icon={<Trash2 />} label={t('common.delete')} onPick={picked(tools.askToDelete)} />
        </AnchoredMenu>
      )}
      {tools && menuAt && (
        <ContextMenu
          open
          point={menuAt}
          ariaLabel={t('toolbar.moreActions')}
          reference={reference}
          onClose={() => setMenuAt(null)}
          items={[
            {
              id: 'properties',
              label: t('column.properties'),
              icon: <SlidersHorizontal />,
              onSelect: tools.openProperties,
            },
            {
              id: 'rename',
              label: t('common.rename'),
              icon: <Pencil />,
              shortcut: 'F2',
              // Leads to the same state as a click on the name; the input's `onEnd` brings the
              // name back.
              onSelect: () => setRenaming(true),
            },
            { id: 'line', type: 'separator' },
            { id: 'delete', label: t('common.delete'), icon: <Trash2 />, danger: true, onSelect: tools.askToDelete },
          ]}
        />
      )}
    </header>
  )
}
