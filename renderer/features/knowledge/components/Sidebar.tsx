/*
 * Draws the pane in which a document list is searched, filtered and sorted, with the rows and a
 * footer of counts. Filter and sort belong to the parent: a change goes out through `onNarrow` and
 * comes back as a prop, and only the open state of the filter panel is kept here. While rendering,
 * the documents are sorted, then filtered, and handed to `children`, which draws the rows.
 */
import { RefreshCw, SlidersHorizontal } from 'lucide-react'
import { useDeferredValue, useState, type ReactNode } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import type { DocumentLibrary } from '../../documents/public.ts'
import { filterDocuments, isFiltering, sortDocuments, type DocumentFilter, type DocumentSort } from '../logic/listed.ts'
import { ActiveFilters, FilterPanel } from './Filters.tsx'

export interface Narrowing {
  filter: DocumentFilter
  sort: DocumentSort
}

interface Props {
  library: DocumentLibrary
  narrowing: Narrowing
  /**
   * Gets the whole pair, not just the part that changed, so a new filter carries the current sort
   * along and a new sort the current filter.
   */
  onNarrow(narrowing: Narrowing): void
  /** What stands in place of the rows while there is no document. */
  empty: ReactNode
  /** Draws the rows. `place` names what they are narrowed down to. */
  children(shown: readonly Document[], place: string): ReactNode
}

/** The documents of the workspace, with all that narrows them down. */
export function Sidebar({ library, narrowing, onNarrow, empty, children }: Props) {
  const t = useText()
  const [isPanelOpen, setPanelOpen] = useState(false)
  const { documents, isLoading, error, reload } = library
  const { filter, sort } = narrowing
  const narrow = (next: DocumentFilter) => onNarrow({ filter: next, sort })
  // `useLanguage()` is a hook called among the arguments, so no early return may come before this
  // line. Sorting first is fine because filtering keeps the order.
  const sorted = sortDocuments(documents, sort, useLanguage(), t('knowledge.untitled'))
  /** The letters come first, then the list that they lead to. */
  const listed = useDeferredValue(filter)
  // `place` below is built from the same deferred filter, so it fits the rows that are drawn.
  // Sorted by 'title', with the search 'plan', any context and the type 'spec', it reads 'title
  // plan all spec'.
  const shown = filterDocuments(sorted, listed)
  // Counted before filtering, which tells an empty library from a filter without hits.
  const total = documents.length

  let rows: ReactNode
  // Loading and failure take the place of the rows only while there are no documents. If a reload
  // fails with 12 documents listed, the rows stay and the footer shows the error as a button to
  // retry.
  if (isLoading && !total) rows = <PaneLoading rows={5} />
  else if (!total) rows = error ? <PaneFailed description={error} onRetry={reload} /> : empty
  else if (!shown.length) rows = <PaneEmpty title={t('knowledge.empty.noResults')} />
  else rows = children(shown, [sort, ...Object.values(listed)].join(' '))
  return (
    <div
      role="presentation"
      className="flex min-h-0 flex-1 flex-col"
      onKeyDown={(event) => {
        // Escape closes the panel unless something inside has already handled the key. With the
        // panel closed it passes on untouched.
        if (event.key !== 'Escape' || event.defaultPrevented || !isPanelOpen) return
        event.preventDefault()
        setPanelOpen(false)
      }}
    >
      <div className="flex min-h-12 shrink-0 items-center gap-1 border-b border-line px-3">
        <SearchField
          className="min-w-0 flex-1"
          label={t('knowledge.searchPlaceholder')}
          value={filter.search}
          onChange={(search) => narrow({ ...filter, search })}
        />
        <IconButton
          icon={<SlidersHorizontal />}
          label={t('knowledge.filter')}
          tooltip={t(isPanelOpen ? 'knowledge.toggleFilters' : 'knowledge.filter')}
          tooltipPosition="bottom"
          selected={isPanelOpen || isFiltering(filter)}
          aria-expanded={isPanelOpen}
          onClick={() => setPanelOpen(!isPanelOpen)}
        />
      </div>
      {isPanelOpen ? (
        <FilterPanel filter={filter} onChange={narrow} />
      ) : (
        <ActiveFilters filter={filter} onChange={narrow} />
      )}
      {total > 0 && (
        <div className="shrink-0 px-3 pt-2">
          <Segments<DocumentSort>
            size="sm"
            isWide
            label={t('knowledge.sortLabel')}
            tabs={[
              { id: 'updated', label: t('knowledge.sortUpdated') },
              { id: 'title', label: t('knowledge.sortTitle') },
              { id: 'type', label: t('knowledge.sortType') },
            ]}
            current={sort}
            onChange={(next) => onNarrow({ filter, sort: next })}
          />
        </div>
      )}
      {rows}
      {total > 0 && (
        <footer className="shrink-0 border-t border-line px-4 py-2 text-xs text-muted">
          {error && (
            <button
              type="button"
              className="mb-1 flex items-center gap-1.5 rounded-xs text-left text-error hover:underline"
              onClick={() => void reload()}
            >
              <RefreshCw size={12} aria-hidden className="shrink-0" />
              {`${error} ${t('common.retry')}`}
            </button>
          )}
          <p role="status">
            {t('knowledge.docCount', { count: shown.length })}
            {shown.length !== total && ` ${t('knowledge.docCountOf', { total })}`}
          </p>
        </footer>
      )}
    </div>
  )
}
