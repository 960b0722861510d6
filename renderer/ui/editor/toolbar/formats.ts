/*
 * Defines the formats that buttons can switch, each with its label, its icon, a test for the
 * selection and a command. The table is the one source: `FormatName` is derived from its keys, and
 * `formatsAt` runs every test in it to get a record of flags. `convertToParagraph` stands apart,
 * as it takes formats away instead of toggling one.
 */
import type { ChainedCommands, Editor } from '@tiptap/core'
import {
  Bold,
  Code,
  Heading1,
  Heading2,
  Heading3,
  Italic,
  List,
  ListChecks,
  ListOrdered,
  Quote,
  Strikethrough,
  type LucideIcon,
} from 'lucide-react'
import type { TextKey } from '../../../core/texts.ts'

/** What can be switched on and off where the selection is. */
export interface Format {
  label: TextKey
  icon: LucideIcon
  isOn(editor: Editor): boolean
  /**
   * Only adds its command to the chain. The caller starts the chain, usually with the focus, and
   * has to call `run()`, or nothing happens.
   */
  toggle(chain: ChainedCommands): ChainedCommands
}

/**
 * The level is part of the test too, so in a second-level heading only `heading2` is on. Toggling
 * another level there changes the heading; toggling the same one makes it a paragraph.
 */
const heading = (level: 1 | 2 | 3, icon: LucideIcon): Format => ({
  label: `editorToolbar.heading${level}`,
  icon,
  isOn: (editor) => editor.isActive('heading', { level }),
  toggle: (chain) => chain.toggleHeading({ level }),
})

/**
 * `satisfies` checks the entries but keeps their exact keys. An annotation as `Record<string,
 * Format>` would widen `FormatName` to any string.
 */
export const FORMATS = {
  bold: {
    label: 'editorToolbar.bold',
    icon: Bold,
    isOn: (editor) => editor.isActive('bold'),
    toggle: (chain) => chain.toggleBold(),
  },
  italic: {
    label: 'editorToolbar.italic',
    icon: Italic,
    isOn: (editor) => editor.isActive('italic'),
    toggle: (chain) => chain.toggleItalic(),
  },
  strike: {
    label: 'editorToolbar.strike',
    icon: Strikethrough,
    isOn: (editor) => editor.isActive('strike'),
    toggle: (chain) => chain.toggleStrike(),
  },
  code: {
    label: 'editorToolbar.inlineCode',
    icon: Code,
    isOn: (editor) => editor.isActive('code'),
    toggle: (chain) => chain.toggleCode(),
  },
  heading1: heading(1, Heading1),
  heading2: heading(2, Heading2),
  heading3: heading(3, Heading3),
  bulletList: {
    label: 'editorToolbar.bulletList',
    icon: List,
    isOn: (editor) => editor.isActive('bulletList'),
    toggle: (chain) => chain.toggleBulletList(),
  },
  orderedList: {
    label: 'editorToolbar.orderedList',
    icon: ListOrdered,
    isOn: (editor) => editor.isActive('orderedList'),
    toggle: (chain) => chain.toggleOrderedList(),
  },
  checklist: {
    label: 'editorToolbar.checklist',
    icon: ListChecks,
    // The key here and the editor's own name differ: `isActive` needs the name of the node.
    isOn: (editor) => editor.isActive('taskList'),
    toggle: (chain) => chain.toggleTaskList(),
  },
  quote: {
    label: 'editorToolbar.quote',
    icon: Quote,
    isOn: (editor) => editor.isActive('blockquote'),
    toggle: (chain) => chain.toggleBlockquote(),
  },
} satisfies Record<string, Format>

export type FormatName = keyof typeof FORMATS

/** Which formats hold at the selection; for `useEditorState`. */
export const formatsAt = (editor: Editor) =>
  Object.fromEntries(Object.entries(FORMATS).map(([name, format]) => [name, format.isOn(editor)])) as Record<
    FormatName,
    boolean
  >

/** Headings, quotes and code become paragraphs without any format. Where nothing is selected, the whole block does. */
export const convertToParagraph = (editor: Editor) =>
  editor
    .chain()
    .focus()
    .command(({ tr }) => {
      // In a block whose content runs from 10 to 25, a cursor at 14 clears 10 to 25, while a
      // selection from 12 to 18 clears just that. Both ends are resolved on the chain's own
      // transaction, so that this and `clearNodes` are one change, undone in one step.
      const { $from, $to, empty } = tr.selection
      tr.removeMark(empty ? $from.start() : $from.pos, empty ? $to.end() : $to.pos)
      // A command has to report success; a falsy result would make the whole chain's `run()`
      // return false.
      return true
    })
    .clearNodes()
    .run()
