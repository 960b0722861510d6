/*
 * Builds the list of Tiptap extensions that decides which blocks, marks and keys a text can have.
 * The starter kit leaves out its own link and code, because both are added below with other
 * settings. The markdown tests turn this same list into a schema, so a change here also changes
 * which documents they can build.
 */
import Code from '@tiptap/extension-code'
import Link from '@tiptap/extension-link'
import { TaskItem, TaskList } from '@tiptap/extension-list'
import { TableKit } from '@tiptap/extension-table'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'
import { text } from '../../core/i18n.ts'
import { Keys } from './keys.ts'
import { Contents } from './nodes/contents.ts'
import { ApiImage } from './nodes/image.ts'
import { SourceBlock, SourceInline } from './nodes/source.ts'

interface Options {
  /**
   * Also settles images: base64 sources are allowed just where the text cannot be edited.
   */
  editable: boolean
  /**
   * A function goes to Placeholder as it is, which can then ask for the words again.
   */
  placeholder: string | (() => string)
}

export const editorExtensions = ({ editable, placeholder }: Options) => [
  StarterKit.configure({
    link: false,
    code: false,
    // Below the heading of the screen, whatever size people choose: its next heading may stand right behind the text.
    heading: { HTMLAttributes: { 'aria-level': '3' } },
    codeBlock: {
      exitOnTripleEnter: true,
      exitOnArrowDown: true,
      HTMLAttributes: {
        spellcheck: 'false',
        class: 'whitespace-pre-wrap! wrap-anywhere [&_code]:whitespace-pre-wrap!',
      },
    },
  }),
  // Code may be a link or bold, as in markdown.
  Code.extend({ excludes: '' }),
  Link.configure({ openOnClick: false, autolink: true }),
  ApiImage.configure({ allowBase64: !editable }),
  TableKit.configure({ table: { resizable: true } }),
  TaskList,
  TaskItem.configure({
    nested: true,
    a11y: { checkboxLabel: ({ firstChild }) => text('markdown.done', { task: firstChild?.textContent ?? '' }) },
  }),
  Contents,
  Keys,
  SourceBlock,
  SourceInline,
  Placeholder.configure({ placeholder }),
]
