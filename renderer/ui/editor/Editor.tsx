import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { Callout } from '../layout/Callout.tsx'
import { MarkdownRenderer } from '../markdown/MarkdownRenderer.tsx'
import { LiveEditor } from './LiveEditor.tsx'
import { prepare } from './prepare.ts'
import { SourceEditor } from './SourceEditor.tsx'
import type { RichTextEditorProps } from './types.ts'

export default function Editor(props: RichTextEditorProps) {
  const t = useText()
  const { content, contentFormat, editable = true } = props
  const [opened, setOpened] = useState(() => prepare(content, contentFormat, !editable))
  switch (opened.kind) {
    case 'open':
      return <LiveEditor {...props} opened={opened} />
    case 'long':
      return <SourceEditor {...props} onFormat={(text) => setOpened(prepare(text, contentFormat, true))} />
    case 'unknown':
      return (
        <div className="flex flex-col gap-3">
          {editable && <Callout tone="warning">{t('editor.unknownPart')}</Callout>}
          <MarkdownRenderer content={opened.markdown} />
        </div>
      )
  }
}
