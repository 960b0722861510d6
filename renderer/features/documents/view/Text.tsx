import { Pencil } from 'lucide-react'
import type { MentionSource } from '../../../contexts/mention-data.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { RichTextEditor } from '../../../ui/editor/RichTextEditor.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import type { useWriting } from './useWriting.ts'

interface Props {
  writing: ReturnType<typeof useWriting>
  canEdit: boolean
  mentions: MentionSource | undefined
  orgSlug: string
  wsSlug: string
  onEdit(): void
  onPasteImages(files: readonly File[]): void
  onOpenMediaLibrary(): void
}

/** What a document says, to be read or written. */
export function Text({ writing, canEdit, mentions, orgSlug, wsSlug, onEdit, ...images }: Props) {
  const t = useText()
  const { isEditing, opened, shown, setEditor } = writing
  const common = { workspaceSlugs: { orgSlug, wsSlug }, ...(mentions && { mentions }) }
  if (isEditing)
    return (
      <RichTextEditor
        {...common}
        key={opened.version}
        content={opened.text.content}
        contentFormat={opened.text.contentFormat}
        placeholder={t('docView.editorPlaceholder')}
        allowVoiceDictation
        onChange={writing.change}
        onPasteImageFiles={images.onPasteImages}
        onOpenMediaLibrary={images.onOpenMediaLibrary}
        onEditorReady={(ready) => {
          setEditor(ready)
          ready.commands.focus('start', { scrollIntoView: false })
        }}
      />
    )
  if (!shown.content)
    return (
      <div className="grid justify-items-start gap-3 text-muted">
        <p>{t('documents.noContent')}</p>
        {canEdit && (
          <Button variant="secondary" size="sm" onClick={onEdit}>
            <Pencil size={14} aria-hidden />
            {t('docView.startWriting')}
          </Button>
        )}
      </div>
    )
  if (shown.contentFormat === 'markdown')
    return <MarkdownRenderer {...common} className="text-md leading-[1.7]" headingOffset={2} content={shown.content} />
  return (
    <RichTextEditor
      {...common}
      key={writing.shownKey}
      editable={false}
      content={shown.content}
      contentFormat={shown.contentFormat}
    />
  )
}
