/*
 * Draws a structured preview of a tool proposal, choosing the layout by its kind. Each layout
 * starts with a bold name or header, and the parts below it appear only if they have content.
 */
import type { ReactNode } from 'react'
import { useText } from '../../../../core/i18n.ts'
import type { ToolProposalPreview } from '../../../../ui/approval/preview.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'

/**
 * A boxed text for longer content; line breaks in it are kept and long words wrap.
 */
const Framed = ({ children }: { children: ReactNode }) => (
  <p className="rounded-md border border-line bg-surface px-3 py-2 text-xs leading-4.5 wrap-anywhere whitespace-pre-line text-muted select-text">
    {children}
  </p>
)
const Name = ({ children }: { children: ReactNode }) => (
  <p className="font-semibold wrap-anywhere select-text">{children}</p>
)

/** In short what was asked for. */
export function ToolProposalPreviewBody({ preview }: { preview: ToolProposalPreview }) {
  const t = useText()
  // There is no default, so a new kind of preview needs a case here or nothing is drawn for it.
  switch (preview.kind) {
    case 'plain':
      return <Name>{preview.text}</Name>
    case 'mission_document':
      return (
        <>
          <Name>{preview.title}</Name>
          {preview.docType && (
            <p className="flex items-center gap-2 text-xs text-muted">
              {t('appChat.proposalDocumentType')} <Tag>{preview.docType}</Tag>
            </p>
          )}
          {preview.preview && <Framed>{preview.preview}</Framed>}
        </>
      )
    // A leading "• " is swapped for "· ", so "• Fix login" and "Fix login" both come out as "· Fix
    // login".
    case 'bulk_cards':
      return (
        <>
          <Name>{preview.header}</Name>
          {preview.lines.length > 0 && (
            <ul className="grid gap-0.5 wrap-anywhere select-text">
              {preview.lines.map((line, at) => (
                // oxlint-disable-next-line react/no-array-index-key -- two cards may have one title
                <li key={at}>{`· ${line.replace(/^• /, '')}`}</li>
              ))}
            </ul>
          )}
        </>
      )
    case 'skill':
    case 'agent': {
      // Skills and agents share one layout and differ only in the second tag: the category for a
      // skill, the autonomy mode for an agent. Without slug and kind the whole row of tags is left
      // out.
      const kind = preview.kind === 'skill' ? preview.category : preview.autonomyMode
      return (
        <>
          <Name>{preview.name}</Name>
          {(preview.slug || kind) && (
            <p className="flex flex-wrap gap-1.5">
              {preview.slug && <Tag className="font-mono">{preview.slug}</Tag>}
              {kind && <Tag>{kind}</Tag>}
            </p>
          )}
          {preview.description && <Framed>{preview.description}</Framed>}
        </>
      )
    }
  }
}
