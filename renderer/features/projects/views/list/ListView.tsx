import { useWidth } from '../../../../ui/behaviour/useWidth.ts'
import { NoColumn, NoMatch } from '../EmptyBoard.tsx'
import { useScopeData } from '../../page-context.ts'
import { CardTable } from './CardTable.tsx'

/** The cards of the open board as a table, status by status. */
export default function ListView() {
  const { columns, placedCards, shownCards, hasActiveFilters } = useScopeData()
  const [element, width] = useWidth<HTMLDivElement>()
  return (
    <div ref={element} className="flex min-h-0 flex-1 flex-col">
      {!columns.length && !placedCards.length ? (
        <NoColumn />
      ) : (
        // Its order and what is folded outlive a search without a match.
        <CardTable width={width}>
          {hasActiveFilters && placedCards.length > 0 && shownCards.length === 0 && <NoMatch />}
        </CardTable>
      )}
    </div>
  )
}
