/*
 * Lets somebody choose a kind of relation, search the project's cards and pick one, which goes to
 * onPick together with the kind. The candidates are worked out on each render from the open card,
 * the kind and the existing relations, and then narrowed by the search words. Storing the relation
 * is left to the owner, and a pick alone does not call onClose.
 */
import { useEffect, useRef, useState, type KeyboardEvent } from 'react'
import type { CardRelationType } from '../../../api/card-relations.ts'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { RELATION_KIND_LABEL_KEYS, relationCandidates, type SeenRelation } from '../logic/relations.ts'

/**
 * CardRelationType also knows duplicates and parent_of, which RelationRow can draw but which are
 * not offered here.
 */
const KINDS = ['blocked_by', 'blocks', 'related_to'] as const
/**
 * Limits the rows, not the search: with 14 matches, 10 are listed and the line below them counts
 * the other 4.
 */
const MOST_SHOWN = 10

interface Props {
  relations: readonly SeenRelation[]
  /**
   * Turns off the found cards, while the kinds, the search and the cancel button stay usable.
   */
  isBusy: boolean
  /**
   * Has to deal with its own failures, as the form discards the promise.
   */
  onPick(cardId: string, kind: CardRelationType): Promise<void>
  onClose(): void
}

/** Finds another card of the project and ties it to the open one. */
export function RelationForm({ relations, isBusy, onPick, onClose }: Props) {
  const t = useText()
  const { card, project } = useCardDetail()
  const [kind, setKind] = useState<CardRelationType>('blocked_by')
  const [search, setSearch] = useState('')
  // Holds the wrapper, in which the input of the search field is looked up when it needs the
  // focus.
  const place = useRef<HTMLDivElement>(null)
  const focusSearch = () => place.current?.querySelector('input')?.focus()
  // Runs once, when the form appears. Without the empty list of dependencies each render would
  // pull the focus back into the search, even while a kind is being chosen.
  useEffect(() => place.current?.querySelector('input')?.focus(), [])

  // The kind is part of the question, so switching it can change the cards on offer while the
  // search text stays.
  const candidates = relationCandidates(card.id, kind, relations, project.cards)
  // Also picks the message when nothing is found: with words it reports no match and offers to
  // clear the search, while blanks alone count as no search and it says that no card is available.
  const words = search.trim().toLowerCase()
  const found = candidates.filter(({ title }) => includesWords(title, words))
  const onKeyDown = (event: KeyboardEvent) => {
    // The search takes the key first, while something stands in it.
    if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
    // Marks the key as used and stops it here, so that handlers further out do not act on the same
    // Escape.
    event.preventDefault()
    event.stopPropagation()
    onClose()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- Escape closes the form, wherever the focus is in it
    <div ref={place} className="grid gap-3 rounded-lg border border-line bg-surface p-3" onKeyDown={onKeyDown}>
      <div role="group" aria-label={t('relation.kind')} className="flex flex-wrap gap-1.5">
        {KINDS.map((name) => (
          <FilterChip key={name} isOn={kind === name} onChange={() => setKind(name)}>
            {t(RELATION_KIND_LABEL_KEYS[name])}
          </FilterChip>
        ))}
      </div>
      <SearchField className="w-full" label={t('relation.searchCardPlaceholder')} value={search} onChange={setSearch} />
      {found.length > 0 && (
        <ul className="-mx-1">
          {found.slice(0, MOST_SHOWN).map(({ id, number, title }) => (
            <li key={id}>
              <button
                type="button"
                disabled={isBusy}
                className="flex min-h-8 w-full items-center gap-2 rounded-sm px-2 py-1 text-left transition hover:bg-hover disabled:opacity-40"
                onClick={() => void onPick(id, kind)}
              >
                {number !== null && <span className="min-w-7 shrink-0 text-faint tabular-nums">#{number}</span>}
                <span className="min-w-0 truncate">{title || t('common.untitled')}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
      <div className="flex min-h-7 items-center gap-2 text-xs text-muted">
        {found.length > MOST_SHOWN && t('common.moreItems', { count: found.length - MOST_SHOWN })}
        {found.length === 0 && t(words ? 'relation.noMatch' : 'relation.noCardAvailable')}
        {found.length === 0 && words && (
          <Button
            size="sm"
            variant="ghost"
            onClick={() => {
              setSearch('')
              // This button disappears once the search is empty, so the focus moves to the field
              // instead of getting lost with it.
              focusSearch()
            }}
          >
            {t('docSidebar.clearSearch')}
          </Button>
        )}
        <Button size="sm" variant="ghost" className="ml-auto" onClick={onClose}>
          {t('common.cancel')}
        </Button>
      </div>
    </div>
  )
}
