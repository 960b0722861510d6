/*
 * Turns the status groups into what the table draws, each with a head, an open state and, where
 * there is something to put in it, a foot. The foot holds the line for adding a card, a note that
 * the status is empty, or both.
 */
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import type { Group } from '../../../../ui/rows/lines.ts'
import { useCardOperations } from '../../page-context.ts'
import { AddRow } from './AddRow.tsx'
import { StatusGroupHeader } from './StatusGroupHeader.tsx'
import type { StatusColours } from '../looks.ts'
import type { StatusGroup } from './useListed.ts'

/** How the table divides the cards by status: a head above each, and below it a line for one more. */
export function useGroups(
  groups: readonly StatusGroup[] | null,
  colours: StatusColours,
  onDelete: (column: ScopeColumn) => void,
) {
  const t = useText()
  const { addCard } = useCardOperations()
  // Without grouping `groups` is null and the result is undefined, but the hooks above have run
  // all the same.
  return groups?.map(({ column, cards, isOpen }): Group => {
    const { id } = column
    // Counts the cards of a folded group too, so folding doesn't make a status look empty.
    const isEmpty = cards.length === 0
    // The data-foot attribute carries the column id, by which a dragged row recognises the status
    // when it is over the foot.
    return {
      id,
      isOpen,
      head: (
        <StatusGroupHeader
          column={column}
          colour={colours.get(id)!}
          count={cards.length}
          done={cards.filter(({ status }) => status === 'done').length}
          isOpen={isOpen}
          onDelete={onDelete}
        />
      ),
      foot: (addCard || isEmpty) && (
        <div data-foot={id} className="flex h-full min-w-0 flex-1 items-center gap-4 pl-8">
          {addCard && <AddRow draftKey={id} columnId={id} columnName={column.name} addCard={addCard} />}
          {isEmpty && <span className="shrink-0 text-xs text-faint">{t('listView.noTaskInStatus')}</span>}
        </div>
      ),
    }
  })
}
