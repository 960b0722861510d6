import { useState } from 'react'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { PlacedCard } from '../../page-context.ts'
import { groupByColumn, type Lanes } from './lanes.ts'

const NO_LANES: Lanes = new Map()

/** The cards of each column. A change in one column leaves the lists of the others as they are: they draw nothing. */
export function useLanes(columns: readonly ScopeColumn[], cards: readonly PlacedCard[]): Lanes {
  const [known, setKnown] = useState({ columns, cards, lanes: NO_LANES })
  if (known.lanes !== NO_LANES && known.columns === columns && known.cards === cards) return known.lanes
  const lanes = groupByColumn(columns, cards, known.lanes)
  setKnown({ columns, cards, lanes })
  return lanes
}
