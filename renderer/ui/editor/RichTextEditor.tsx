import { Suspense } from 'react'
import { lend } from '../../core/lend.ts'
import { MarkdownRenderer } from '../markdown/MarkdownRenderer.tsx'
import { Skeleton } from '../Skeleton.tsx'
import type { EditorToolbarProps, RichTextEditorProps } from './types.ts'

const Editor = lend<RichTextEditorProps>('editor', () => import('./Editor.tsx'))
const Toolbar = lend<EditorToolbarProps>('editor', () => import('./toolbar/Toolbar.tsx'))

/** The one editor for formatted texts. Its code loads with the first one on the screen. */
export function RichTextEditor(props: RichTextEditorProps) {
  const { content, contentFormat, editable = true, mentions, workspaceSlugs } = props
  // Shown by the same rules as every other text, and without the editor.
  if (!editable && contentFormat === 'markdown')
    return <MarkdownRenderer content={content} mentions={mentions} workspaceSlugs={workspaceSlugs} />
  return (
    <Suspense fallback={<Skeleton className="h-20 w-full" />}>
      <Editor {...props} />
    </Suspense>
  )
}

/** The formatting controls, for a screen that took the editor with `onEditorReady`. */
export const EditorToolbar = (props: EditorToolbarProps) => (
  <Suspense fallback={null}>
    <Toolbar {...props} />
  </Suspense>
)
