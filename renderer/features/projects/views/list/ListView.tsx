import { NoColumn, NoMatch } from '../../layout/EmptyBoard.tsx'
import { useScopeData } from '../../page-context.ts'
import { CardTable } from './CardTable.tsx'

/** The cards of the open board as a table, status by status. */
export default function ListView() {
  const { columns, placedCards, shownCards, hasActiveFilters } = useScopeData()
  if (!columns.length && !placedCards.length) return <NoColumn />
  return (
    // Its order and what is folded outlive a search without a match.
    <CardTable>{hasActiveFilters && placedCards.length > 0 && shownCards.length === 0 && <NoMatch />}</CardTable>
  )
}
