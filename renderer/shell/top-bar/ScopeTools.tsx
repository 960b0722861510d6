/*
 * Offers the search and the column filter for the board. The query and the chosen columns live in
 * the filter passed in, while only the popover's open state is kept here. On a phone the search is
 * a button that hands over to onSearch; otherwise it is a field that writes each keystroke
 * straight to the filter.
 */
import { ListFilter, Search } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ScopeFilterState } from '../../contexts/scope-filter.tsx'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../ui/behaviour/useMediaQuery.ts'
import { ColumnFilterPopover } from './ColumnFilterPopover.tsx'

interface Props {
  filter: ScopeFilterState
  /** Opens the search over the whole window, where there is no room for a field. */
  onSearch(): void
}

/** Searches and filters the board below. */
export function ScopeTools({ filter, onSearch }: Props) {
  const t = useText()
  // Serves as the anchor from which the popover measures its place.
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // As the query is not held in the field, it survives a switch between the phone and the wide
  // layout. On a phone the highlighted search button is the sign that a query is set.
  const { searchQuery, setSearchQuery, hasActiveFilters } = filter
  // Below 1400 pixels the field shrinks to its icon only while it is unfocused and its placeholder
  // shows, that is, while it is empty. A field with text keeps its width, so an active search
  // stays visible.
  return (
    <div className="flex items-center gap-1">
      {isPhone ? (
        <IconButton
          icon={<Search />}
          label={t('sidebar.search')}
          tooltipPosition="bottom"
          variant={searchQuery ? 'primary' : 'ghost'}
          onClick={onSearch}
        />
      ) : (
        // Where the bar is short, the names of the place have the room until somebody searches.
        <div className="relative min-w-11 min-[1400px]:min-w-24">
          <Search size={14} aria-hidden className="pointer-events-none absolute top-2.25 left-2.25 text-faint" />
          <input
            type="search"
            aria-label={t('common.searchPlaceholder')}
            placeholder={t('common.searchPlaceholder')}
            data-voice-dictation-exclude="true"
            value={searchQuery}
            className="quillon-input quillon-input-compact w-40 max-w-full pl-8! text-ellipsis transition-[width] max-[1400px]:not-focus:placeholder-shown:w-8 max-[1400px]:not-focus:placeholder-shown:cursor-pointer max-[1400px]:not-focus:placeholder-shown:border-transparent max-[1400px]:not-focus:placeholder-shown:bg-transparent min-[1400px]:w-full min-[1400px]:max-w-56"
            onChange={(event) => setSearchQuery(event.target.value)}
          />
        </div>
      )}
      <IconButton
        ref={button}
        icon={<ListFilter />}
        label={t('sidebar.filters')}
        tooltipPosition="bottom"
        variant={hasActiveFilters ? 'primary' : 'ghost'}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && <ColumnFilterPopover filter={filter} anchorRef={button} onClose={() => setOpen(false)} />}
    </div>
  )
}
