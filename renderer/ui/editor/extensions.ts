import Image from '@tiptap/extension-image'
import Link from '@tiptap/extension-link'
import { TaskItem, TaskList } from '@tiptap/extension-list'
import { TableKit } from '@tiptap/extension-table'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'

interface Options {
  editable: boolean
  placeholder: string
}

export const editorExtensions = ({ editable, placeholder }: Options) => [
  StarterKit.configure({
    link: false,
    underline: false,
    codeBlock: { exitOnTripleEnter: true, exitOnArrowDown: true, HTMLAttributes: { spellcheck: 'false' } },
  }),
  Link.configure({ openOnClick: false, autolink: true }),
  Image.configure({ allowBase64: !editable }),
  TableKit.configure({ table: { resizable: true } }),
  TaskList,
  TaskItem.configure({ nested: true }),
  Placeholder.configure({ placeholder }),
]
