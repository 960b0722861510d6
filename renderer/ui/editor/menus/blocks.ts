/*
 * Holds the blocks the slash menu offers and finds those that fit a query. Every entry goes
 * through one builder, which derives its text keys from the name; the picture's entry is built on
 * demand, because it needs a callback that opens the place where pictures are kept. The commands
 * of the fixed list edit the document at the cursor, through a chain that first focuses the text.
 */
import type { Editor } from '@tiptap/core'
import {
  Code,
  Heading1,
  Heading2,
  Heading3,
  Image,
  List,
  ListChecks,
  ListOrdered,
  Minus,
  Quote,
  Table,
  TableOfContents,
  type LucideIcon,
} from 'lucide-react'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../format/hues.ts'

export interface SlashCommand {
  titleKey: TextKey
  descriptionKey: TextKey
  icon: LucideIcon
  /** Of the icon, where the command is highlighted. */
  color: Hue
  /** In small letters, in both languages. */
  keywords: string[]
  command(editor: Editor): void
}

/**
 * Each name needs a title and a description among the texts, as the keys built from it must be a
 * `TextKey`.
 */
type Name =
  | 'heading1'
  | 'heading2'
  | 'heading3'
  | 'bulletList'
  | 'orderedList'
  | 'checklist'
  | 'blockquote'
  | 'code'
  | 'divider'
  | 'table'
  | 'toc'
  | 'image'

/**
 * Takes the keywords as one string and parts them at comma and space, so a keyword may itself hold
 * spaces: `table des matières` stays whole.
 */
const command = (
  name: Name,
  icon: LucideIcon,
  color: Hue,
  keywords: string,
  run: SlashCommand['command'],
): SlashCommand => ({
  titleKey: `slashCommand.${name}.title`,
  descriptionKey: `slashCommand.${name}.description`,
  icon,
  color,
  keywords: keywords.split(', '),
  command: run,
})

/**
 * Filtering keeps this order, so it is also the order in the menu.
 */
export const SLASH_COMMANDS: SlashCommand[] = [
  command('heading1', Heading1, 'blue', 'h1, heading, titre', (editor) =>
    editor.chain().focus().toggleHeading({ level: 1 }).run(),
  ),
  command('heading2', Heading2, 'blue', 'h2, heading, sous-titre', (editor) =>
    editor.chain().focus().toggleHeading({ level: 2 }).run(),
  ),
  command('heading3', Heading3, 'blue', 'h3, heading, section', (editor) =>
    editor.chain().focus().toggleHeading({ level: 3 }).run(),
  ),
  command('bulletList', List, 'teal', 'bullet, ul, puces, liste', (editor) =>
    editor.chain().focus().toggleBulletList().run(),
  ),
  command('orderedList', ListOrdered, 'teal', 'number, ol, ordered, numérotée', (editor) =>
    editor.chain().focus().toggleOrderedList().run(),
  ),
  command('checklist', ListChecks, 'emerald', 'todo, task, check, tâche', (editor) =>
    editor.chain().focus().toggleTaskList().run(),
  ),
  command('blockquote', Quote, 'amber', 'quote, blockquote, citation', (editor) =>
    editor.chain().focus().toggleBlockquote().run(),
  ),
  command('code', Code, 'pink', 'code, codeblock, pre', (editor) => editor.chain().focus().toggleCodeBlock().run()),
  command('divider', Minus, 'slate', 'hr, divider, séparateur, ligne', (editor) =>
    editor.chain().focus().setHorizontalRule().run(),
  ),
  command('table', Table, 'cyan', 'table, tableau, grid, grille', (editor) =>
    editor.chain().focus().insertTable({ rows: 3, cols: 3, withHeaderRow: true }).run(),
  ),
  command('toc', TableOfContents, 'indigo', 'toc, sommaire, contents, table des matières, navigation', (editor) =>
    editor
      .chain()
      .focus()
      .insertContent({ type: 'tableOfContents', attrs: { maxLevel: 3 } })
      .run(),
  ),
]

/** Inserts a picture from where the screen keeps them. */
export const imageCommand = (open: () => void) =>
  command('image', Image, 'violet', 'image, media, illustration, visuel', (editor) => {
    editor.commands.focus()
    open()
  })

/**
 * Looks for the query anywhere in title, description or keywords: `TAB` becomes `tab` and fits
 * `tableau` as well as `table des matières`. Keywords are compared as they stand, so a capital
 * letter in one could never match. An empty query fits everything, which gives the full list right
 * after the sign.
 */
export function matchingCommands(commands: SlashCommand[], query: string, t: Translate) {
  const wanted = query.toLowerCase()
  return commands.filter(
    ({ titleKey, descriptionKey, keywords }) =>
      [t(titleKey), t(descriptionKey)].some((text) => text.toLowerCase().includes(wanted)) ||
      keywords.some((word) => word.includes(wanted)),
  )
}
