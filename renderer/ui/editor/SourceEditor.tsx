import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'
import { openMarkdown } from '../markdown/document/stored-markdown.ts'
import type { RichTextEditorProps } from './types.ts'

interface Props extends Pick<RichTextEditorProps, 'content' | 'onChange' | 'label'> {
  /** Gets the text as it stands. */
  onFormat(text: string): void
}

/** A text that is too long to be typed into with its formats: people change its source. */
export function SourceEditor({ content, onChange, label, onFormat }: Props) {
  const t = useText()
  const [source, setSource] = useState(content)
  const change = (markdown: string) => {
    setSource(markdown)
    onChange?.({
      markdown: () => markdown,
      json: () => JSON.stringify({ type: 'doc', content: openMarkdown(markdown).nodes }),
    })
  }
  return (
    <div className="flex flex-col gap-2">
      <Callout
        action={
          <Button size="sm" variant="secondary" onClick={() => onFormat(source)}>
            {t('editor.source.open')}
          </Button>
        }
      >
        {t('editor.source.long')}
      </Callout>
      <textarea
        aria-label={label ?? t('editor.source.label')}
        spellCheck={false}
        className="quillon-input h-96 resize-y font-mono"
        value={source}
        onChange={(event) => change(event.target.value)}
      />
    </div>
  )
}
