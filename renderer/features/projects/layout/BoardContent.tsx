import { Columns3, FilterX } from 'lucide-react'
import { lazy, useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { loadOnce } from '../../../core/loaded.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import { loadCardTile } from '../../cards/public.ts'
import {
  useColumnOperations,
  useProjectData,
  useProjectOperations,
  useProjectPlace,
  useScopeData,
} from '../page-context.ts'
import { useProjectSurroundings } from './NotBuilt.tsx'

const loadBoard = loadOnce(() => import('../views/board/BoardView.tsx'))
const BoardView = lazy(loadBoard)

export const preloadBoard = () => Promise.allSettled([loadBoard(), loadCardTile()])

/** A board without any status: nothing can stand on it yet. */
function NoStatus() {
  const t = useText()
  const { addColumn } = useColumnOperations()
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <PaneEmpty
        icon={<Columns3 aria-hidden />}
        title={t('project.noStatus')}
        description={t('project.noStatusDescription')}
        action={addColumn && <Button onClick={() => setAsking(true)}>{t('project.addStatus')}</Button>}
      />
      {addColumn && (
        <PromptDialog
          isOpen={isAsking}
          title={t('project.statusNamePrompt')}
          confirmLabel={t('common.create')}
          onConfirm={async (name) => {
            await addColumn(name)
            setAsking(false)
          }}
          onCancel={() => setAsking(false)}
        />
      )}
    </>
  )
}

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
  const t = useText()
  const { scope } = useProjectPlace()
  const { isPartial } = useProjectData()
  const { columns, placedCards, shownCards, hasActiveFilters, clearFilters } = useScopeData()
  const surroundings = useProjectSurroundings()
  if (!columns.length)
    return scope?.isDefault && isFilled('projectStart') ? <Slot name="projectStart" {...surroundings} /> : <NoStatus />
  if (!shownCards.length && hasActiveFilters)
    return (
      <PaneEmpty
        icon={<FilterX aria-hidden />}
        title={t('project.noResults')}
        description={t('project.noResultsDescription')}
        action={
          <Button variant="secondary" onClick={clearFilters}>
            {t('project.resetFilters')}
          </Button>
        }
      />
    )
  return (
    <>
      {!placedCards.length && !isPartial && <EmptyBoardNote />}
      <BoardView />
    </>
  )
}
