/*
 * Shows the foldable list of documents that go with the brief and lets the person add, remove or
 * clear them. Dropped or chosen files pass through `add`, which limits their number, has them read
 * and appends the results; a pasted text goes to the parent through `onAddPasted`. The list
 * belongs to the parent, and changes are sent as functions over its current value, because reading
 * is asynchronous. The section's own state is the notice about files left out, while a cache
 * outside the components remembers total sizes.
 */
import { ChevronDown, FileText, X } from 'lucide-react'
import { useEffect, useId, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatFileSize } from '../../../../ui/format/file-size.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import {
  bytesOf,
  CONTEXT_MAX_DOCUMENTS,
  contextDocumentTypeLabel,
  describeEntry,
  readContextFiles,
} from '../logic/context-documents.ts'
import { Unfold } from '../Unfold.tsx'
import { ContextDropZone } from './ContextDropZone.tsx'
import { PastedText } from './PastedText.tsx'

const NOTICE_MS = 5000

/** Reading files takes a while: what comes of it is added to what is there by then. */
export type ChangeDocuments = (change: (documents: readonly string[]) => string[]) => void

/** Documents are megabytes long, and drawn anew while people write beside them. */
const sizes = new WeakMap<readonly string[], number>()
/**
 * Caches by array identity, not content: the same array is summed once, and a changed list must be
 * a new array or it would keep its old total. The weak keys let a sum go together with a list
 * nobody holds any more. A stored 0 counts as known, since `??` passes over just null and
 * undefined.
 */
function sizeOf(documents: readonly string[]) {
  const size = sizes.get(documents) ?? documents.reduce((sum, entry) => sum + bytesOf(entry), 0)
  sizes.set(documents, size)
  return size
}

/**
 * One row of the list. The parent removes by position, so of two equal texts just the chosen one
 * goes.
 */
function Entry({ entry, disabled, onRemove }: { entry: string; disabled: boolean; onRemove(): void }) {
  const t = useText()
  const { label, size, image } = describeEntry(entry)
  // Entries without a label get a translated name, which the remove button also speaks.
  const name = label ?? t('wizard.files.manualText')
  return (
    <li className="flex min-h-9 items-center gap-2.5 rounded-sm px-2 transition hover:bg-hover">
      {image ? (
        <img src={image} alt="" decoding="async" className="size-6 shrink-0 rounded-xs object-cover" />
      ) : (
        <FileText size={16} aria-hidden className="mx-1 shrink-0 text-faint" />
      )}
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <span className="shrink-0 text-xs text-muted tabular-nums">
        {`${contextDocumentTypeLabel(label)} · ${formatFileSize(size)}`}
      </span>
      <IconButton
        size="sm"
        icon={<X />}
        label={t('wizard.files.remove', { name })}
        tooltip={t('common.remove')}
        disabled={disabled}
        onClick={onRemove}
      />
    </li>
  )
}

interface Props {
  contextDocuments: readonly string[]
  onDocumentsChange: ChangeDocuments
  loading: boolean
  showDocs: boolean
  onToggleShowDocs(): void
  /** A text that is being written and no document yet. */
  pasted: string | null
  onPaste(text: string | null): void
  onAddPasted(): void
}

/** Files and texts that the AI reads beside the brief. */
export function WizardContextFiles({ contextDocuments, onDocumentsChange, loading, ...section }: Props) {
  const { showDocs, onToggleShowDocs } = section
  const t = useText()
  const bodyId = useId()
  const [notice, setNotice] = useState<{ text: string; stays?: boolean } | null>(null)
  // Each notice is a new object, so a repeated message starts its time afresh. The cleanup stops
  // the old timer, which would otherwise wipe a newer notice too early.
  useEffect(() => {
    if (!notice || notice.stays) return
    const timer = setTimeout(() => setNotice(null), NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice])

  const count = contextDocuments.length
  // Clears the old notice, cuts the files to the free places, has them read, and then reports what
  // was left out. With 2 places free and 5 files given, the first 2 are read and the notice names
  // 2 and the maximum.
  const add = async (files: readonly File[]) => {
    setNotice(null)
    const max = CONTEXT_MAX_DOCUMENTS
    const room = max - count
    // A full list reads nothing, and this notice stays until the next attempt to add.
    if (room <= 0) return setNotice({ text: t('wizard.files.maxReached', { max }), stays: true })
    const { entries, skipped } = await readContextFiles(files.slice(0, room), contextDocuments)
    // The updater appends to the list of that moment; spreading `contextDocuments` would bring
    // back entries removed during the reading.
    if (entries.length) onDocumentsChange((now) => [...now, ...entries])
    // The reason forms the text key, so each one needs a text under `wizard.files`.
    const reasons = skipped.map(({ name, reason }) => `${name} (${t(`wizard.files.${reason}`)})`)
    // There is one notice at a time, and too many files outrank files that were skipped.
    if (files.length > room) setNotice({ text: t('wizard.files.partialAdd', { count: room, max }) })
    // Names take longer to read than a notice stays.
    else if (reasons.length) setNotice({ text: t('wizard.files.skipped', { files: reasons.join(', ') }), stays: true })
  }
  return (
    <section className="rounded-lg border border-line">
      <button
        type="button"
        aria-expanded={showDocs}
        aria-controls={bodyId}
        onClick={onToggleShowDocs}
        className="flex min-h-11 w-full items-center gap-2 rounded-lg px-3 text-left transition hover:bg-hover"
      >
        <span className="font-semibold">{t('wizard.contextDocumentsLabel')}</span>
        {count > 0 && <span className="text-muted tabular-nums">{`(${count})`}</span>}
        <span className="text-xs text-faint">{t('common.optional')}</span>
        <ChevronDown
          size={14}
          aria-hidden
          className={`ml-auto text-faint transition-transform ${showDocs ? 'rotate-180' : ''}`}
        />
      </button>
      <Unfold id={bodyId} isOpen={showDocs}>
        <div className="grid gap-2.5 px-3 pt-1 pb-3">
          {notice && (
            <p role="status" className="text-xs leading-4 wrap-anywhere text-warning">
              {notice.text}
            </p>
          )}
          {count > 0 && (
            <div>
              <div className="flex min-h-7 items-center justify-between gap-3 text-xs text-muted">
                {t('wizard.files.summary', { count, size: formatFileSize(sizeOf(contextDocuments)) })}
                {count > 1 && (
                  <Button variant="ghost" size="sm" disabled={loading} onClick={() => onDocumentsChange(() => [])}>
                    {t('wizard.files.clearAll')}
                  </Button>
                )}
              </div>
              <ul className="relative max-h-50 overflow-y-auto">
                {contextDocuments.map((entry, at) => (
                  <Entry
                    // oxlint-disable-next-line react/no-array-index-key -- the same text may be there twice
                    key={at}
                    entry={entry}
                    disabled={loading}
                    onRemove={() => onDocumentsChange((now) => now.filter((_, other) => other !== at))}
                  />
                ))}
              </ul>
            </div>
          )}
          <ContextDropZone disabled={loading} onFiles={(files) => void add(files)} />
          <PastedText text={section.pasted} disabled={loading} onChange={section.onPaste} onAdd={section.onAddPasted} />
        </div>
      </Unfold>
    </section>
  )
}
