/*
 * Filters labels by typed words and toggles them by pointer or keyboard. The words go through
 * `find`, which stores them with the selection of that moment; `findLabels` makes the list from
 * both, and `place` says which row is active. The focus stays in the search field while the keys
 * move that row, and its id tells the field which one it is. The selection itself belongs to the
 * owner, who hears of each toggle.
 */
import { Check } from 'lucide-react'
import { useId, useState, type KeyboardEvent } from 'react'
import type { ProjectLabel } from '../../api/project-settings.ts'
import { useText } from '../../core/i18n.ts'
import { compareNames, includesWords } from '../../core/names.ts'
import { ListSearch } from '../menu/ListSearch.tsx'
import { wrappedTarget } from '../menu/wrap.ts'

interface Props {
  labels: readonly ProjectLabel[]
  selectedIds: readonly string[]
  onToggle(labelId: string): void
  onClear?(): void
}

/** The labels whose name has the words of a search: the chosen ones first, then by name. */
function findLabels(labels: readonly ProjectLabel[], chosenIds: readonly string[], search: string) {
  const words = search.trim().toLowerCase()
  // Chosen labels give 0 and the others 1, so the chosen sort first and names decide only within
  // each group.
  const isOther = ({ id }: ProjectLabel) => Number(!chosenIds.includes(id))
  return labels
    .filter(({ name }) => includesWords(name, words))
    .toSorted((a, b) => isOther(a) - isOther(b) || compareNames(a.name, b.name))
}

/** Chooses a card's labels, for a submenu. */
export function LabelPickerMenu({ labels, selectedIds, onToggle, onClear }: Props) {
  const t = useText()
  const listId = useId()
  /** With what was chosen when it began: no label jumps away from under the pointer at a click. */
  const [search, setSearch] = useState({ words: '', chosenIds: selectedIds })
  const [place, setPlace] = useState(0)
  const listed = findLabels(labels, search.chosenIds, search.words)
  // The place can outlast a list that has become shorter. With no match it is 0, and `activeId` is
  // undefined.
  const active = Math.min(place, Math.max(0, listed.length - 1))
  const activeId = listed[active]?.id

  const find = (words: string) => {
    // Takes over the present selection, so labels chosen since the last search move to the top
    // now, with the list changing anyway.
    setSearch({ words, chosenIds: selectedIds })
    setPlace(0)
  }

  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method composes, Enter and the arrows belong to it.
    if (event.nativeEvent.isComposing) return
    const next = wrappedTarget(event.key, active, listed.length - 1)
    // With no match the last index handed over is -1, so the result is kept from going below 0.
    if (next !== undefined) setPlace(Math.max(0, next))
    else if (event.key === 'Escape' && search.words) find('')
    else if (event.key === 'Enter' && !(event.target instanceof HTMLButtonElement)) {
      // Enter without a match toggles nothing, but is still kept from the menu around.
      if (activeId) onToggle(activeId)
    } else return
    // Reached only by keys that were used here. Escape with an empty search has returned above, so
    // the menu around can act on it.
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the search and its list
    <div data-menu-isolated className="flex min-h-0 flex-col gap-1 p-1" onKeyDown={onKeyDown}>
      <ListSearch
        takesFocus
        label={t('card.labelSearchPlaceholder')}
        listId={listId}
        activeId={activeId}
        value={search.words}
        onChange={find}
      />
      {selectedIds.length > 0 && onClear && (
        <button
          type="button"
          className="ml-auto rounded-xs px-1.5 text-xs leading-6 font-medium text-accent-text"
          onClick={onClear}
        >
          {t('common.clear')}
        </button>
      )}
      <div
        id={listId}
        role="listbox"
        aria-multiselectable
        aria-label={t('taskCard.labels')}
        tabIndex={-1}
        className="max-h-64 overflow-y-auto overscroll-contain"
      >
        {listed.map(({ id, name, color }, index) => (
          <button
            key={id}
            type="button"
            id={`${listId}-${id}`}
            role="option"
            aria-selected={selectedIds.includes(id)}
            tabIndex={-1}
            className={`quillon-option ${index === active ? 'bg-press' : ''}`}
            onMouseDown={(event) => event.preventDefault()}
            onPointerMove={() => {
              // The pointer moves many times within one row; only a change of row needs a render.
              if (index !== active) setPlace(index)
            }}
            onClick={() => onToggle(id)}
          >
            <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: color }} />
            <span className="min-w-0 flex-1 truncate">{name}</span>
            {selectedIds.includes(id) && <Check size={14} aria-hidden className="shrink-0 text-accent-text" />}
          </button>
        ))}
      </div>
      {listed.length === 0 && (
        <p role="status" className="px-2 pb-2 text-center text-xs text-muted">
          {t('card.assigneeNoMatch')}
        </p>
      )}
    </div>
  )
}
