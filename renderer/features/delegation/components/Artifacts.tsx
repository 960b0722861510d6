import { useId, useState, type KeyboardEvent } from 'react'
import { fetchDeliveryFile, type DelegationDelivery, type DeliveryDocument } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { editorJsonToMarkdown } from '../../../ui/markdown/editor-json.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { FilePreview } from '../../../ui/preview/FilePreview.tsx'
import type { Place } from '../data/place.ts'

/** Null for a text that is no document of the editor. */
function markdownOf({ content, contentFormat }: DeliveryDocument): string | null {
  if (contentFormat !== 'tiptap_json') return content
  try {
    const { type } = JSON.parse(content) as { type?: unknown }
    return type === 'doc' ? editorJsonToMarkdown(content) : null
  } catch {
    return null
  }
}

function DocumentView({ document }: { document: DeliveryDocument }) {
  const t = useText()
  const markdown = markdownOf(document)
  return (
    <div className="rounded-lg border border-line bg-surface px-5 py-4">
      {markdown === null ? (
        <p className="text-sm text-muted">{t('delegation.documentError')}</p>
      ) : (
        <MarkdownRenderer content={markdown} headingOffset={2} />
      )}
    </div>
  )
}

const STEPS: Record<string, (at: number, count: number) => number> = {
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowLeft: (at, count) => (at + count - 1) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/** Everything that was delivered, one thing at a time. */
export function Artifacts({ delivery, place }: { delivery: DelegationDelivery; place: Place }) {
  const t = useText()
  const panelId = useId()
  const { documents, files } = delivery.snapshot
  const artifacts = [
    ...documents.map((document) => ({
      id: document.id,
      name: document.title,
      view: <DocumentView key={document.id} document={document} />,
    })),
    ...files.map((file) => ({
      id: file.id,
      name: file.name,
      view: (
        <FilePreview
          key={file.id}
          name={file.name}
          type={file.mimeType}
          size={file.size}
          read={(signal) => fetchDeliveryFile(place, delivery.id, file.id, signal)}
        />
      ),
    })),
  ]
  const [selected, setSelected] = useState(artifacts[0]?.id)
  const at = Math.max(
    0,
    artifacts.findIndex(({ id }) => id === selected),
  )
  const current = artifacts[at]
  if (!current) return <p className="text-sm text-muted">{t('delegation.noArtifact')}</p>

  const move = (event: KeyboardEvent<HTMLElement>) => {
    const next = STEPS[event.key]?.(at, artifacts.length)
    if (next === undefined) return
    event.preventDefault()
    setSelected(artifacts[next]!.id)
    event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')[next]!.focus()
  }
  return (
    <section className="grid min-w-0 gap-3">
      {artifacts.length > 1 && (
        // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tabs inside have the focus
        <div role="tablist" aria-label={t('delegation.artifacts')} className="flex flex-wrap gap-1" onKeyDown={move}>
          {artifacts.map(({ id, name }) => (
            <button
              key={id}
              type="button"
              role="tab"
              aria-selected={id === current.id}
              aria-controls={panelId}
              tabIndex={id === current.id ? 0 : -1}
              onClick={() => setSelected(id)}
              className="max-w-56 truncate rounded-md border border-transparent px-2.5 py-1 text-xs leading-4 font-medium text-muted transition hover:bg-hover hover:text-ink aria-selected:border-line aria-selected:bg-elevated aria-selected:text-ink"
            >
              {name}
            </button>
          ))}
        </div>
      )}
      <div
        id={panelId}
        role={artifacts.length > 1 ? 'tabpanel' : undefined}
        aria-label={current.name}
        className="min-w-0"
      >
        {current.view}
      </div>
    </section>
  )
}
