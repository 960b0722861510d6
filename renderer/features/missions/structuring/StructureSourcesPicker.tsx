/*
 * Sums up in one button which documents feed a proposal, and opens a side panel in which people
 * search them and tick the ones they want. The selection and its preview come in as props. The
 * only state kept here is whether the panel is open and what is searched for. The panel lists the
 * card's own documents and uses the preview to show which are in use and why. A tick or a reset
 * goes out through onSelectionChange as a whole new selection, and what is shown changes once the
 * props do.
 */
import { ChevronRight, FileText, TriangleAlert } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import type { StructureDocumentSelection } from '../../../api/card-structure.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useCardDetail } from '../../cards/public.ts'
import {
  flattenContextDocuments,
  MAX_STRUCTURE_SOURCE_DOCUMENTS,
  selectedSourceIds,
  toggleSource,
  type SourceDocument,
} from './sources.ts'
import type { useSourcesPreview } from './use-sources-preview.ts'

/**
 * The panel gets all of these except the variant, which only changes the words on the button.
 */
interface Props {
  /** Before a proposal, beside the one that came of them, or for the next one. */
  variant: 'context' | 'result' | 'next'
  /**
   * In auto mode the ticks and the titles come from the preview, not from the ids in here.
   */
  selection: StructureDocumentSelection
  sources: ReturnType<typeof useSourcesPreview>
  /**
   * Gets a full replacement, not a change to merge: a tick hands over a custom selection, the
   * reset an auto one without ids.
   */
  onSelectionChange(selection: StructureDocumentSelection): void
}

/**
 * Typed by the variants, so a new variant doesn't compile until it has a heading here.
 */
const HEADINGS: Record<Props['variant'], TextKey> = {
  context: 'cardModal.structureSourcesUsed',
  result: 'cardModal.structureSourcesProposal',
  next: 'cardModal.structureSourcesNextProposal',
}
/**
 * Titles written out in the summary before the rest becomes a number: five documents read as two
 * titles and “+3”.
 */
const SHOWN_TITLES = 2

/**
 * An empty or blank search is trimmed to '', which every text includes, so the full list shows
 * until somebody types.
 */
function matches({ document }: SourceDocument, search: string) {
  const { title, description, tags } = document
  // Title, description and tags become one text joined by spaces, so a search can also match
  // across the end of one and the start of the next.
  return [title, description ?? '', ...(tags ?? [])]
    .join(' ')
    .toLocaleLowerCase()
    .includes(search.trim().toLocaleLowerCase())
}

function SourceList({ selection, sources, onSelectionChange }: Omit<Props, 'variant'>) {
  const t = useText()
  // The rows come from the card's documents, not from the preview, so documents that the AI passed
  // over can be ticked too.
  const { documents } = useCardDetail()
  const [search, setSearch] = useState('')
  // The field follows each key at once, while the filtering may lag behind on long lists. LongRows
  // has this value as its key, so each new search mounts the list afresh instead of keeping the
  // state of the old one.
  const wanted = useDeferredValue(search)
  const { preview, error, retry } = sources
  // In auto mode these are the documents of the preview, so nothing is ticked before the first
  // preview is there. The toggle starts from this list and not from selection.documentIds: with A
  // and B picked by the AI, unticking B gives a custom selection of just A.
  const chosen = selectedSourceIds(selection, preview)
  const found = flattenContextDocuments(documents.byLevel).filter((source) => matches(source, wanted))
  // At the limit only the boxes without a tick are disabled. The ticked ones must stay usable, or
  // nobody could make room for another document.
  const isFull = chosen.length >= MAX_STRUCTURE_SOURCE_DOCUMENTS
  const isAuto = selection.mode === 'auto'
  return (
    <div className="grid gap-4">
      <p className="text-muted">{t('cardModal.structureSourcesPanelDescription')}</p>
      <SearchField
        value={search}
        onChange={setSearch}
        label={t('cardModal.structureSourcesSearch')}
        autoFocus
        className="w-full"
      />
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <p className="min-w-0 flex-1">
          <span className="font-semibold">
            {t('cardModal.structureSourcesSelectionCount', {
              count: chosen.length,
              max: MAX_STRUCTURE_SOURCE_DOCUMENTS,
            })}
          </span>
          <span className="block text-xs text-muted">
            {t(isAuto ? 'cardModal.structureSourcesAutoHint' : 'cardModal.structureSourcesCustomHint')}
          </span>
        </p>
        {!isAuto && (
          <Button variant="ghost" size="sm" onClick={() => onSelectionChange({ mode: 'auto', documentIds: [] })}>
            {t('cardModal.structureSourcesResetAuto')}
          </Button>
        )}
      </div>
      {error && (
        <Callout
          tone="error"
          role="alert"
          action={
            <Button variant="secondary" size="sm" onClick={retry}>
              {t('cardModal.structureSourcesRefresh')}
            </Button>
          }
        >
          {error}
        </Callout>
      )}
      {found.length === 0 && (
        <PaneEmpty
          title={t(wanted.trim() ? 'cardModal.structureSourcesNoResults' : 'cardModal.structureSourcesUnavailable')}
          description={t(
            wanted.trim() ? 'cardModal.structureSourcesNoResultsHint' : 'cardModal.structureSourcesUnavailableHint',
          )}
        />
      )}
      {found.length > 0 && (
        <ul className="divide-y divide-line rounded-lg border border-line">
          <LongRows key={wanted} items={found} idOf={({ document }) => document.id} rowHeight={61}>
            {({ document: { id, title, description }, level }) => {
              // Undefined when the preview doesn't name this document or there is no preview. The
              // row then has no reason and falls back on its own description.
              const used = preview?.documents.find(({ documentId }) => documentId === id)
              const isOn = chosen.includes(id)
              // With || an empty snippet gives way to the description too, which ?? would not do.
              const more = used?.snippet || description
              return (
                <li key={id} className="flex items-start gap-3 px-3 py-2.5">
                  <Checkbox
                    checked={isOn}
                    disabled={!isOn && isFull}
                    ariaLabel={t('cardModal.structureSourcesToggle', { title })}
                    onChange={() => onSelectionChange(toggleSource(chosen, id))}
                    className="mt-0.5"
                  />
                  <div className="min-w-0 flex-1">
                    <p className="flex items-center gap-2">
                      <Tooltip text={title} onlyWhenTruncated className="flex min-w-0 flex-1">
                        <span className="truncate">{title}</span>
                      </Tooltip>
                      <Badge>{t(`cardModal.structureSourcesLevel.${level}`)}</Badge>
                    </p>
                    {used?.reason && (
                      <p className="text-xs text-accent-text">
                        {textFor(
                          `cardModal.structureSourcesReason.${used.reason}`,
                          t('cardModal.structureSourcesReason.other'),
                        )}
                      </p>
                    )}
                    {more && <p className="line-clamp-2 text-xs leading-4 text-muted">{more}</p>}
                  </div>
                </li>
              )
            }}
          </LongRows>
        </ul>
      )}
    </div>
  )
}

/** Says from which documents AI takes what it knows, and lets people choose them. */
export function StructureSourcesPicker({ variant, ...props }: Props) {
  const t = useText()
  // Closing the panel saves nothing by itself, since each tick has already been handed on. Done
  // and the close button therefore do the same.
  const [isOpen, setOpen] = useState(false)
  const { selection, sources } = props
  const { preview, isLoading, error, retry } = sources
  // Empty both without a preview and with one that names no documents. The count below has to tell
  // these two apart.
  const titles = preview?.documents.map(({ title }) => title) ?? []
  // Until there is a preview, the stored ids give the number: a custom selection of three counts
  // 3, an auto one without ids 0. The test is on the preview and not on the titles, so a preview
  // without documents counts 0 whatever is stored.
  const count = preview ? titles.length : selection.documentIds.length
  // Goes below zero for a single title (1 - 2 = -1), so it may only be shown when it is above
  // zero.
  const others = titles.length - SHOWN_TITLES
  // A count of zero gives undefined as well, so the summary doesn't say that nothing was omitted.
  const omitted = preview?.omittedCount
    ? t('cardModal.structureSourcesOmitted', { count: preview.omittedCount })
    : undefined
  // May hold false or undefined, which the filter(Boolean) below takes out before joining. Titles
  // A to E with none omitted become “A, B +3”.
  const shown = [titles.slice(0, SHOWN_TITLES).join(', '), others > 0 && `+${others}`, omitted]
  // Stands in only while there are no titles. When a later preview is loading, the titles already
  // known stay and just the spinner tells of it.
  const none = t(isLoading ? 'cardModal.structureSourcesLoading' : 'cardModal.structureSourcesEmpty')
  return (
    <div className="rounded-lg border border-line-strong">
      <button
        type="button"
        aria-haspopup="dialog"
        onClick={() => setOpen(true)}
        className="flex w-full items-center gap-3 rounded-lg px-3 py-2.5 text-left transition hover:bg-hover"
      >
        <FileText size={16} aria-hidden className="shrink-0 text-faint" />
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-2 font-semibold">
            {t(HEADINGS[variant], { count })}
            <Badge>{t(`cardModal.structureSourcesMode.${selection.mode}`)}</Badge>
          </span>
          <span className="block truncate text-xs text-muted">
            {titles.length ? shown.filter(Boolean).join(' ') : none}
          </span>
          {variant !== 'context' && (
            <span className="block text-xs text-muted">
              {t(variant === 'result' ? 'cardModal.structureSourcesResultHint' : 'cardModal.structureSourcesNextHint')}
            </span>
          )}
        </span>
        {preview?.fallbackUsed && (
          <Tooltip text={t('cardModal.structureSourcesFallbackHint')}>
            <TriangleAlert size={14} aria-hidden className="text-warning" />
          </Tooltip>
        )}
        {isLoading && <Spinner />}
        <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
      </button>
      {error && (
        <div role="alert" className="flex items-center gap-3 border-t border-line px-3 py-2">
          <p className="min-w-0 flex-1 text-xs text-error">{error}</p>
          <Button variant="secondary" size="sm" onClick={retry}>
            {t('common.retry')}
          </Button>
        </div>
      )}
      <SlidePanel
        open={isOpen}
        title={t('cardModal.structureSourcesPanelTitle')}
        onClose={() => setOpen(false)}
        footer={
          <div className="flex items-center justify-between gap-3">
            <p className="text-xs text-muted">{t('cardModal.structureSourcesSavedHint')}</p>
            <Button size="sm" onClick={() => setOpen(false)}>
              {t('common.done')}
            </Button>
          </div>
        }
      >
        <SourceList {...props} />
      </SlidePanel>
    </div>
  )
}
