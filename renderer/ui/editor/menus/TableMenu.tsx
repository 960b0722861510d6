/*
 * Keeps a bar of table commands above the table that holds the cursor. Selection, transactions and
 * scrolling all measure the table again, and the bar disappears once the cursor leaves it. The
 * actions are data in a fixed list; the bar drops those the storage format cannot hold, disables
 * merging and splitting while the editor cannot do them, and runs a pressed one in a chain that
 * first returns the focus to the text.
 */
import type { ChainedCommands, Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import {
  BetweenHorizontalEnd,
  BetweenHorizontalStart,
  BetweenVerticalEnd,
  BetweenVerticalStart,
  Columns3,
  PanelTop,
  Plus,
  Rows3,
  TableCellsMerge,
  TableCellsSplit,
  Trash2,
  type LucideIcon,
} from 'lucide-react'
import { Fragment, useEffect, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { scrollerOf } from '../../behaviour/scroller.ts'
import { BubbleMenuButton, Separator } from '../toolbar/ToolbarButton.tsx'
import { FloatingBar, type BarPlace } from './FloatingBar.tsx'

interface Action {
  label: TextKey
  icon: LucideIcon
  run(chain: ChainedCommands): ChainedCommands
  isDanger?: true
  /**
   * Names the check that must hold before the button can be pressed; an action without it is
   * always enabled.
   */
  needs?: 'merge' | 'split'
  /** Markdown has no way to store what it does. */
  isRich?: true
}

/**
 * A label also serves as React key, and the first one left in a group as the key of that group, so
 * labels must not repeat.
 */
const GROUPS: Action[][] = [
  [
    { label: 'table.columnBefore', icon: BetweenVerticalStart, run: (chain) => chain.addColumnBefore() },
    { label: 'table.columnAfter', icon: BetweenVerticalEnd, run: (chain) => chain.addColumnAfter() },
    { label: 'table.deleteColumn', icon: Columns3, run: (chain) => chain.deleteColumn(), isDanger: true },
  ],
  [
    { label: 'table.rowAbove', icon: BetweenHorizontalStart, run: (chain) => chain.addRowBefore() },
    { label: 'table.rowBelow', icon: BetweenHorizontalEnd, run: (chain) => chain.addRowAfter() },
    { label: 'table.deleteRow', icon: Rows3, run: (chain) => chain.deleteRow(), isDanger: true },
  ],
  [
    { label: 'table.toggleHeader', icon: PanelTop, run: (chain) => chain.toggleHeaderRow(), isRich: true },
    {
      label: 'table.mergeCells',
      icon: TableCellsMerge,
      run: (chain) => chain.mergeCells(),
      needs: 'merge',
      isRich: true,
    },
    {
      label: 'table.splitCell',
      icon: TableCellsSplit,
      run: (chain) => chain.splitCell(),
      needs: 'split',
      isRich: true,
    },
  ],
  [
    { label: 'table.addRow', icon: Plus, run: (chain) => chain.addRowAfter() },
    { label: 'table.deleteTable', icon: Trash2, run: (chain) => chain.deleteTable(), isDanger: true },
  ],
]

const ABOVE = 40

/**
 * Finds the table's element from the cursor, as the editor knows positions and not boxes. A table
 * at top 30 gives 30 - 40 = -10, raised to 4; one scrolled further up keeps its bar at 4 too.
 */
function placeOver(editor: Editor): BarPlace | null {
  if (!editor.isActive('table')) return null
  try {
    const { node } = editor.view.domAtPos(editor.state.selection.from)
    // A cursor in words lands on a text node, which has no `closest`.
    const element = node instanceof Element ? node : node.parentElement
    const box = element?.closest('table')?.getBoundingClientRect()
    return box ? { top: Math.max(4, box.top - ABOVE), left: box.left } : null
  } catch {
    return null
  }
}

/**
 * Two nulls are the same, as both sides read undefined; null and a place differ.
 */
const isSame = (a: BarPlace | null, b: BarPlace | null) => a?.top === b?.top && a?.left === b?.left

function Buttons({ editor, isPlain }: Props) {
  const t = useText()
  const can = useEditorState({
    editor,
    selector: ({ editor: at }) => ({ merge: at.can().mergeCells(), split: at.can().splitCell() }),
  })
  // For markdown the third group loses all its actions; the empty group is then skipped together
  // with its separator.
  const groups = GROUPS.map((group) => group.filter((action) => !isPlain || !action.isRich))
  return groups.map(
    (group, at) =>
      group.length > 0 && (
        <Fragment key={group[0]!.label}>
          {at > 0 && <Separator />}
          {group.map(({ label, icon, run, isDanger, needs }) => (
            <BubbleMenuButton
              key={label}
              icon={icon}
              label={t(label)}
              className={isDanger ? 'text-error!' : ''}
              disabled={needs ? !can[needs] : false}
              onClick={() => run(editor.chain().focus()).run()}
            />
          ))}
        </Fragment>
      ),
  )
}

interface Props {
  editor: Editor
  /** The text is stored as markdown, whose tables have a row of headers and no merged cells. */
  isPlain: boolean
}

/** What can be done to the table in which the cursor stands, just above it. */
export function TableMenu(props: Props) {
  const { editor } = props
  const t = useText()
  const [place, setPlace] = useState(() => placeOver(editor))
  useEffect(() => {
    const update = () =>
      setPlace((before) => {
        const now = placeOver(editor)
        // Giving back the old object lets React skip the work of a new render, which matters as
        // this runs on every transaction and scroll.
        return isSame(before, now) ? before : now
      })
    const scroller = scrollerOf(editor.view.dom) ?? window
    editor.on('selectionUpdate', update)
    // A transaction can move or reshape the table while the selection stays the same.
    editor.on('transaction', update)
    scroller.addEventListener('scroll', update, { passive: true })
    return () => {
      editor.off('selectionUpdate', update)
      editor.off('transaction', update)
      scroller.removeEventListener('scroll', update)
    }
  }, [editor])
  return (
    place && (
      <FloatingBar editor={editor} label={t('table.label')} place={place}>
        <Buttons {...props} />
      </FloatingBar>
    )
  )
}
