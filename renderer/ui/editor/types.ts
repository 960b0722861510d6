import type { Editor } from '@tiptap/core'
import type { MentionSource } from '../../contexts/mention-data.ts'

/** The text after a change. Each form is made when it is asked for, and then costs little. */
export interface EditedText {
  /** Blocks that nobody touched stay to the letter. */
  markdown(): string
  /** The editor's own document, stored as `tiptap_json`. */
  json(): string
}

export interface RichTextEditorProps {
  /** Read once: whoever wants to show another text gives the editor another `key`. */
  content: string
  /** `markdown`, `tiptap_json`, or anything else for HTML. */
  contentFormat: string
  /** After every change that a person makes, never for opening a text. */
  onChange?(text: EditedText): void
  /** False shows the text read-only, with links that can be followed. */
  editable?: boolean
  placeholder?: string
  /** What a screen reader calls the field. */
  label?: string
  /** For the `@` and `#` menus and the links they insert. */
  mentions?: MentionSource
  workspaceSlugs?: { orgSlug: string; wsSlug: string }
  /** Takes over the toolbar: the screen shows `EditorToolbar` with this editor. */
  onEditorReady?(editor: Editor): void
  /** Opens the screen's choice of pictures. */
  onOpenMediaLibrary?(): void
  /** Gets pasted pictures, uploads them and inserts them with `editor.commands.setImage`. */
  onPasteImageFiles?(files: File[]): void
  allowVoiceDictation?: boolean
}

export interface EditorToolbarProps {
  editor: Editor | null
  onOpenMediaLibrary?(): void
  /** At the end of the toolbar, such as what became of the last save. */
  rightSlot?: React.ReactNode
}
