/*
 * Draws the line above the cards of a status: dot, name, count, progress and a menu. Renaming
 * stays inside, as the menu switches the name to an input whose commit calls updateColumn.
 * Deleting is only handed up through onDelete. Without updateColumn there is neither menu nor
 * input, and the line is read-only.
 */
import { Ellipsis, Pencil, SlidersHorizontal, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { InlineRenameInput } from '../../../../shell/tree/InlineRenameInput.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../../ui/menu/AnchoredMenuItem.tsx'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { useColumnOperations, useProjectData, useProjectPlace } from '../../page-context.ts'

interface Props {
  column: ScopeColumn
  colour: string
  /** How many cards are shown, and how many of them are done. */
  count: number
  done: number
  /**
   * A folded group with nothing done has its count written out in words. An open one shows the
   * bare number, and so does a folded one with 2 of 5 done, next to its bar.
   */
  isOpen: boolean
  /** Asks first. */
  onDelete(column: ScopeColumn): void
}

function GroupMenu({ column, onDelete, onRename }: Pick<Props, 'column' | 'onDelete'> & { onRename(): void }) {
  const t = useText()
  const { openPanel } = useProjectPlace()
  const button = useRef<HTMLButtonElement>(null)
  // Also feeds aria-expanded, which keeps the otherwise transparent button visible for as long as
  // its menu is open.
  const [isOpen, setOpen] = useState(false)
  // Wraps an action into a handler that closes the menu first and then acts. It returns a
  // function, so nothing runs while the items are being rendered.
  const picked = (act: () => void) => () => {
    setOpen(false)
    act()
  }
  return (
    <>
      <IconButton
        ref={button}
        size="sm"
        icon={<Ellipsis />}
        label={t('toolbar.moreActions')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        className="opacity-0 in-data-tools:opacity-100 aria-expanded:opacity-100 pointer-coarse:opacity-100"
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu
          label={t('toolbar.moreActions')}
          anchorRef={button}
          onClose={() => setOpen(false)}
          className="w-52"
        >
          <AnchoredMenuItem
            icon={<SlidersHorizontal />}
            label={t('column.properties')}
            onPick={picked(() => openPanel(`column:${column.id}`))}
          />
          <AnchoredMenuItem icon={<Pencil />} label={t('common.edit')} onPick={picked(onRename)} />
          <AnchoredMenuItem
            danger
            icon={<Trash2 />}
            label={t('common.delete')}
            onPick={picked(() => onDelete(column))}
          />
        </AnchoredMenu>
      )}
    </>
  )
}

/** Names a status above its cards, and says how far they are. */
export function StatusGroupHeader({ column, colour, count, done, isOpen, onDelete }: Props) {
  const t = useText()
  const { updateColumn } = useColumnOperations()
  // While only part of the data is there, an ellipsis stands for the count and the bar is left
  // out, since figures from some of the cards would mislead.
  const { isPartial } = useProjectData()
  // Takes effect only together with updateColumn; if that goes away during a renaming, the plain
  // name comes back.
  const [isRenaming, setRenaming] = useState(false)
  return (
    <>
      <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: colour }} />
      {isRenaming && updateColumn ? (
        <span className="w-60">
          <InlineRenameInput
            name={column.name}
            onCommit={(name) => updateColumn(column.id, { name })}
            onEnd={() => setRenaming(false)}
          />
        </span>
      ) : (
        <span className="truncate font-semibold">{column.name}</span>
      )}
      <span className="text-faint tabular-nums">
        {isPartial ? '…' : isOpen || done ? count : t('listView.taskCount', { count })}
      </span>
      {done > 0 && !isPartial && <ProgressBar done={done} total={count} className="ml-2 w-28!" animate={false} />}
      <span className="flex-1" />
      {updateColumn && <GroupMenu column={column} onDelete={onDelete} onRename={() => setRenaming(true)} />}
    </>
  )
}
