/*
 * Shows the documents and files of a delivery behind tabs. Both are turned into one list of id,
 * name and view, documents first, and the selected id picks the view that is mounted. Documents
 * are converted to Markdown, while a file gets a function that fetches its bytes from the
 * delivery.
 */
import { useId, useState } from 'react'
import { fetchDeliveryFile, type DelegationDelivery, type DeliveryDocument } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { editorJsonToMarkdown } from '../../../ui/markdown/editor-json.ts'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { FilePreview } from '../../../ui/preview/FilePreview.tsx'
import type { Place } from '../data/place.ts'

/** Null for a text that is no document of the editor. */
function markdownOf({ content, contentFormat }: DeliveryDocument): string | null {
  // Other formats are passed on unchanged, as they are taken for text that the renderer can show.
  if (contentFormat !== 'tiptap_json') return content
  // The conversion is inside the try as well, so broken JSON, a parsed null and a converter that
  // throws all end as null.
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
  // Compared with null and not tested for truth, so an empty document shows as empty and not as an
  // error.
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

/** Everything that was delivered, one thing at a time. */
export function Artifacts({ delivery, place }: { delivery: DelegationDelivery; place: Place }) {
  const t = useText()
  const panelId = useId()
  const { documents, files } = delivery.snapshot
  // Making these elements does not mount them; that happens just for the view returned below. The
  // keys keep two views of the same component from sharing state when the tab changes.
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
  // If the delivery changes and the selected id is no longer in it, the first artifact is shown.
  // An empty list leaves this undefined.
  const current = artifacts.find(({ id }) => id === selected) ?? artifacts[0]
  if (!current) return <p className="text-sm text-muted">{t('delegation.noArtifact')}</p>
  if (artifacts.length === 1) return current.view
  return (
    <section className="grid min-w-0 gap-3 text-sm">
      <Tabs
        label={t('delegation.artifacts')}
        tabs={artifacts.map(({ id, name }) => ({ id, label: name }))}
        current={current.id}
        onChange={setSelected}
        panelId={panelId}
        className=""
      />
      <TabPanel id={panelId} current={current.id} className="text-md">
        {current.view}
      </TabPanel>
    </section>
  )
}
