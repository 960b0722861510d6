import { lazy, useEffect, useEffectEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { loadOnce } from '../../../core/loaded.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { loadCardTile } from '../../cards/public.ts'
import {
  useProjectData,
  useProjectOperations,
  useProjectPlace,
  useProjectSurroundings,
  useScopeData,
} from '../page-context.ts'
import { OthersMoves } from '../views/board/OthersMoves.tsx'
import { NoColumn, NoMatch } from '../views/EmptyBoard.tsx'

const loadBoard = loadOnce(() => import('../views/board/BoardView.tsx'))
const BoardView = lazy(loadBoard)

export const preloadBoard = () => Promise.allSettled([loadBoard(), loadCardTile()])

/** What was just set up elsewhere may have come without a word. */
function EmptyBoardNote() {
  const t = useText()
  const { refresh, planWithAi } = useProjectOperations()
  const look = useEffectEvent(refresh)
  useEffect(() => look(), [])
  return (
    <Callout
      className="mx-4 mt-3 shrink-0"
      action={
        planWithAi && (
          <Button variant="secondary" size="sm" onClick={planWithAi}>
            {t('project.emptyBoardAiAction')}
          </Button>
        )
      }
    >
      <p className="font-medium">{t('project.emptyBoardTitle')}</p>
      <p className="text-muted">{t('project.emptyBoardDescription')}</p>
    </Callout>
  )
}

/** The board, or what there is to say where it has nothing to show. */
export function BoardContent() {
  const { scope } = useProjectPlace()
  const { isPartial } = useProjectData()
  const { columns, placedCards, shownCards, hasActiveFilters } = useScopeData()
  const surroundings = useProjectSurroundings()
  if (!columns.length) return scope?.isDefault ? <Slot name="projectStart" {...surroundings} /> : <NoColumn />
  if (!shownCards.length && hasActiveFilters) return <NoMatch />
  return (
    <>
      {!placedCards.length && !isPartial && <EmptyBoardNote />}
      <BoardView />
      <OthersMoves />
    </>
  )
}
